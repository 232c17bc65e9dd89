import { readSecure, writeSecure } from '../platform/secureStore';

/** The way into the phone's secure store for every saved record; writing null deletes one. */
export const readLocalValue = readSecure;
export const writeLocalValue = writeSecure;

/** The same as one thing, for rules that are also played with a store of their own. */
export type LocalStore = { read: typeof readLocalValue; write: typeof writeLocalValue };
export const localStore: LocalStore = { read: readLocalValue, write: writeLocalValue };
