import { readSecure, writeSecure } from '../platform/secureStore';

/** People read these in place of the phone's own errors. */
const unread = 'Your phone could not read what is saved on it. Restart the app and try again.';
const unsaved = 'Your phone could not save this. Make sure that it has free space, then try again.';

/** The way into the phone's secure store for every saved record; writing null deletes one. */
export const readLocalValue: typeof readSecure = (key) => readSecure(key).catch(() => fail(unread));
export const writeLocalValue: typeof writeSecure = (...record) =>
  writeSecure(...record).catch(() => fail(unsaved));

function fail(text: string): never {
  throw new Error(text);
}

/** Both as one object, in whose place tests put a phone that is full, or that fails. */
export type LocalStore = { read: typeof readLocalValue; write: typeof writeLocalValue };
export const localStore: LocalStore = { read: readLocalValue, write: writeLocalValue };
