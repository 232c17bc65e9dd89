import { useEffect, useEffectEvent, useState } from 'react';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { useForeground } from '../../core/useForeground';
import { type DrivenPages, pageOf } from './shellTrips';

const place = (driver: string) => `vuro.driver.trip-page.${driver}`;

/** The trips that still had a page when the app was last closed. */
export const recallTrips = async (driver: string): Promise<string[]> =>
  (await readLocalValue(place(driver)))?.split(' ') ?? [];

/** The open trips' pages, which outlast the app: a phone may end it while its driver follows the way in a map app. */
export function useKeptPages(driver: string) {
  const [pages, setPages] = useState<DrivenPages>([]);
  const [recalled, setRecalled] = useState<'no' | 'failed' | 'yes'>('no');
  const recall = useEffectEvent(() => {
    recallTrips(driver).then(
      (ids) => {
        setPages((now) => [...now, ...ids.filter((id) => now.every((page) => page.id !== id)).map(pageOf)]);
        setRecalled('yes');
      },
      () => setRecalled('failed'),
    );
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each driver has their own
  useEffect(() => recall(), [driver]);
  // While the phone was locked, nothing could be read.
  useForeground(() => {
    if (recalled === 'failed') recall();
  });
  const ids = pages.map(({ id }) => id).join(' ');
  useEffect(() => {
    if (recalled === 'yes') writeLocalValue(place(driver), ids || null).catch(() => undefined);
  }, [recalled, driver, ids]);
  return { pages, setPages, recalled: recalled !== 'no' };
}
