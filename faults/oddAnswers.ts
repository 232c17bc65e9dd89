import fc from 'fast-check';
import type { ApiClient } from '../src/core/apiClient.ts';
import {
  isWhole,
  lostItems,
  makeOdd,
  type Oddity,
  oddities,
  type Path,
  partAt,
  placeOf,
  placesIn,
  type Told,
  withPart,
  wrongIn,
} from './odd.ts';
import { openReaders, type Reader } from './readers.ts';

/** What the reader makes of a record of its own, in place of the service and of the phone's store. */
async function readFrom({ phone, read }: Reader, told: Told) {
  const { session, epoch } = phone.api;
  const request = async (path: string) => structuredClone(told[path]);
  const api = { session, epoch, request } as unknown as ApiClient;
  const saved = async (key: string) => (told[key] === undefined ? null : JSON.stringify(told[key]));
  return read({ api, store: { read: saved, write: async () => {} } });
}

/** The real answers and saved records that the reader asks for. */
async function listen({ phone, read }: Reader): Promise<Told> {
  const told: Record<string, unknown> = {};
  const keep = async <T>(name: string, value: T) => {
    told[name] = typeof value === 'string' ? JSON.parse(value) : structuredClone(value);
    return value;
  };
  const api = Object.create(phone.api, {
    request: {
      value: async (...call: Parameters<ApiClient['request']>) =>
        keep(call[0], await phone.api.request(...call)),
    },
  });
  await read({ api, store: { ...phone.store, read: async (key) => keep(key, await phone.store.read(key)) } });
  return told;
}

async function prepare([name, reader]: [string, Reader]) {
  const told = await listen(reader);
  const real = await readFrom(reader, told);
  // Where a reader passes on whatever it is told, the screens have to check that themselves. Such places are left out.
  const mark = 'anything at all';
  const unread: Path[] = [];
  const places: Path[] = [];
  for (const path of placesIn(told)) {
    const isPartOf = (whole: Path) => whole.every((key, at) => path[at] === key);
    if (path.length < 2 || unread.some(isPartOf)) continue;
    const shown = await readFrom(
      reader,
      withPart(told, path, isWhole(partAt(told, path)) ? mark : { [mark]: 0 }),
    ).catch(() => null);
    (JSON.stringify(shown)?.includes(mark) ? unread : places).push(path);
  }
  return { name, reader, told, real, places };
}
type Prepared = Awaited<ReturnType<typeof prepare>>;

/** Gives odd answers to the readers, and fails with what none of them may make of one. */
export async function oddAnswers() {
  const all = new Map<string, Prepared>();
  for (const each of Object.entries(await openReaders())) all.set(each[0], await prepare(each));
  return fc.asyncProperty(fc.constantFrom(...all.keys()), oddities, async (name, odd) => {
    const prepared = all.get(name) as Prepared;
    const wrong = await faultsWith(prepared, odd);
    if (!wrong.length) return;
    const what = odd.map((each) => `${placeOf(each, prepared.places).slice(1).join('.')} ${each.way}`);
    throw new Error(`${name}, with ${what.join(', ')}: ${wrong.slice(0, 3).join('; ')}`);
  });
}

async function faultsWith({ reader, told, real, places }: Prepared, odd: Oddity[]): Promise<string[]> {
  let shown: unknown;
  try {
    shown = await readFrom(reader, makeOdd(told, places, odd));
  } catch (error) {
    const isOwn = error instanceof Error && !/^(Type|Range|Reference|Syntax)Error$/.test(error.name);
    if (!isOwn || !error.message) return [`it broke with ${error}`];
  }
  // One odd trip may be missing from the list of trips, but no other.
  const lost = (reader.lists ?? [])
    .filter((list) => odd.every((each) => placeOf(each, places).slice(0, -1).includes(list)))
    .filter((list) => lostItems(shown, real, list).length > odd.length);
  return [...wrongIn(shown, real), ...lost.map((list) => `other ${list} are lost, too`)];
}
