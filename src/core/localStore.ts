import { type Access, readSecure, writeSecure } from '../platform/secureStore';

/** The way into the phone's secure store for every saved record. */
export const readLocalValue = (key: string): Promise<string | null> => readSecure(key);

/** Writing null deletes the record. */
export const writeLocalValue = (key: string, value: string | null, access?: Access): Promise<void> =>
  writeSecure(key, value, access);
