import { useEffect, useState } from 'react';
import * as v from 'valibot';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { createQueue } from '../../core/queue';

const place = 'vuro.driver.riders';
const schema = v.pipe(v.string(), v.parseJson(), v.array(v.tuple([v.string(), v.string()])));
const inTurn = createQueue();

const read = async () => {
  const saved = v.safeParse(schema, await readLocalValue(place));
  return saved.success ? saved.output : [];
};
const keep = async (ride: string, name: string) => {
  const others = (await read()).filter(([id]) => id !== ride);
  await writeLocalValue(place, JSON.stringify([[ride, name], ...others].slice(0, 3)));
};

/**
 * The rider's name, kept on the phone. The backend doesn't tell it after the ride, but a driver who has the cash of two
 * rides to collect has to know who owes which.
 */
export function useRiderName(ride: string, told: string | null | undefined): string | null | undefined {
  const [kept, setKept] = useState<string>();
  useEffect(() => {
    inTurn(async () => {
      if (told) await keep(ride, told);
      else setKept((await read()).find(([id]) => id === ride)?.[1]);
    }).catch(() => undefined);
  }, [ride, told]);
  return told || kept;
}
