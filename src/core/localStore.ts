import { readSecure, writeSecure } from '../platform/secureStore';

/** The way into the phone's secure store for every saved record; writing null deletes one. */
export const readLocalValue = readSecure;
export const writeLocalValue = writeSecure;
