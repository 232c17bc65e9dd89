import * as v from 'valibot';
import { itemsOf } from '../../../core/answers';
import { readLocalValue, writeLocalValue } from '../../../core/localStore';

const most = 10;
const schema = v.pipe(v.array(v.unknown()), itemsOf(v.string()));
const keyOf = (userId: string) => `vuro-driver-guides-history:${userId}`;

/** What was opened last comes first, once. */
export const withGuide = (id: string, recent: readonly string[]) =>
  [id, ...recent.filter((each) => each !== id)].slice(0, most);

/** The entries that this driver opened last on this phone. It does no harm to lose them. */
export async function readGuideHistory(userId: string): Promise<string[]> {
  try {
    return v.parse(schema, JSON.parse((await readLocalValue(keyOf(userId))) ?? '[]')).slice(0, most);
  } catch {
    return [];
  }
}

export const saveGuideHistory = (userId: string, recent: readonly string[]) =>
  void writeLocalValue(keyOf(userId), JSON.stringify(recent)).catch(() => undefined);
