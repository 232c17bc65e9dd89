import { useEffect, useState } from 'react';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { type DrivenPages, pageOf } from './shellTrips';

const place = (driver: string) => `vuro.driver.trip-page.${driver}`;

/** The trips that this phone knew as running, and whose end their driver hasn't left yet. */
export const recallTrips = async (driver: string): Promise<string[]> =>
  (await readLocalValue(place(driver)))?.split(' ') ?? [];

/** Their pages. Phones end the app while its driver follows the way in another one. */
export function useKeptPages(driver: string) {
  const [pages, setPages] = useState<DrivenPages>([]);
  const [recalled, setRecalled] = useState(false);
  useEffect(() => {
    const begin = (ids: string[]) => {
      setPages(ids.map(pageOf));
      setRecalled(true);
    };
    recallTrips(driver).then(begin, () => begin([]));
  }, [driver]);
  const ids = pages.map(({ id }) => id).join(' ');
  useEffect(() => {
    if (recalled) writeLocalValue(place(driver), ids || null).catch(() => undefined);
  }, [recalled, driver, ids]);
  return { pages, setPages, recalled };
}
