import { readSecure, writeSecure } from '../platform/secureStore';

/** What a phone says about its own store is for nobody who uses the app. */
const unread = 'Your phone could not read what is saved on it. Restart the app and try again.';
const unsaved = 'Your phone could not save this. Make sure that it has free space, then try again.';

/** The way into the phone's secure store for every saved record; writing null deletes one. */
export const readLocalValue: typeof readSecure = (key) => readSecure(key).catch(() => fail(unread));
export const writeLocalValue: typeof writeSecure = (...record) =>
  writeSecure(...record).catch(() => fail(unsaved));

function fail(text: string): never {
  throw new Error(text);
}

/** The same as one thing, for rules that are also played with a store of their own. */
export type LocalStore = { read: typeof readLocalValue; write: typeof writeLocalValue };
export const localStore: LocalStore = { read: readLocalValue, write: writeLocalValue };
