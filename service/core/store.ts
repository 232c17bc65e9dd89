import { randomUUID } from 'node:crypto';
import { mkdirSync, renameSync, rmSync } from 'node:fs';
import { dirname, join } from 'node:path';
// biome-ignore lint/correctness/noUnresolvedImports: Biome doesn't know this part of Node yet.
import { DatabaseSync } from 'node:sqlite';
import { deserialize, serialize } from 'node:v8';

/**
 * All state in one file, `.local/state.db` unless STATE names another; `--fresh` throws it away.
 * Areas work on plain maps. What changed in them is written a moment after each write call, all in one step.
 */
const path = process.env.STATE ?? join(import.meta.dirname, '../../.local/state.db');
if (process.argv.includes('--fresh')) rmSync(path, { force: true });
/** What whoever started the service should know about the state. */
export const remarks: string[] = [];
const database = open(path);

/** Records of one area by user or by id; anything that can be cloned may stand in them. */
export class Table<Item> extends Map<string, Item> {
  /** The record under this key, made and kept at its first use. */
  of(key: string, make: () => Item): Item {
    const item = this.get(key) ?? make();
    this.set(key, item);
    return item;
  }
}

const tables = new Map<string, { table: Table<unknown>; saved?: Buffer }>();
let timer: NodeJS.Timeout | undefined;

export function table<Item>(name: string): Table<Item> {
  if (tables.has(name)) throw new Error(`Two areas keep a table "${name}".`);
  const row = database.prepare('SELECT bytes FROM tables WHERE name = ?').get(name);
  const saved = row && Buffer.from(row.bytes as Uint8Array);
  const made = new Table<Item>(saved && deserialize(saved));
  tables.set(name, { table: made as Table<unknown>, saved });
  return made;
}

export function saveSoon() {
  timer ??= setTimeout(save, 100);
}

function save() {
  clearTimeout(timer);
  timer = undefined;
  database.exec('BEGIN');
  for (const [name, each] of tables) {
    const bytes = serialize(new Map(each.table));
    if (each.saved?.equals(bytes)) continue;
    database.prepare('INSERT OR REPLACE INTO tables VALUES (?, ?)').run(name, bytes);
    each.saved = bytes;
  }
  database.exec('COMMIT');
}

/** Empties every table and forgets every file. */
export function forgetAll() {
  for (const { table } of tables.values()) table.clear();
  database.exec('DELETE FROM files');
  save();
}

export type StoredFile = { type: string; bytes: Buffer };

export function keepFile(file: StoredFile): string {
  const id = randomUUID();
  database.prepare('INSERT INTO files VALUES (?, ?, ?)').run(id, file.type, file.bytes);
  return id;
}

export function readFile(id: string): StoredFile | undefined {
  const row = database.prepare('SELECT type, bytes FROM files WHERE id = ?').get(id);
  return row && { type: String(row.type), bytes: Buffer.from(row.bytes as Uint8Array) };
}

export function dropFile(id: string) {
  database.prepare('DELETE FROM files WHERE id = ?').run(id);
}

process.on('exit', () => {
  save();
  database.close();
});
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => process.exit(0));

function open(file: string): DatabaseSync {
  mkdirSync(dirname(file), { recursive: true, mode: 0o700 });
  try {
    return prepare(new DatabaseSync(file));
  } catch (error) {
    if (/locked/.test(String(error))) {
      remarks.push('Another service keeps its state here; this one forgets everything when it ends.');
      return prepare(new DatabaseSync(':memory:'));
    }
    const aside = `${file}.unreadable`;
    renameSync(file, aside);
    remarks.push(`The saved state could not be read and now lies in ${aside}: ${error}`);
    return prepare(new DatabaseSync(file));
  }
}

function prepare(opened: DatabaseSync): DatabaseSync {
  // One process at a time: two would overwrite each other's tables.
  opened.exec(`PRAGMA locking_mode = EXCLUSIVE;
    BEGIN EXCLUSIVE;
    CREATE TABLE IF NOT EXISTS tables (name TEXT PRIMARY KEY, bytes BLOB) STRICT;
    CREATE TABLE IF NOT EXISTS files (id TEXT PRIMARY KEY, type TEXT, bytes BLOB) STRICT;
    COMMIT;`);
  return opened;
}
