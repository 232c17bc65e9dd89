import { useEffect, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import type { JobPage } from '../../core/records/jobPage';
import type { Job } from '../../core/records/trip';
import { useNewest } from '../../core/useNewest';
import { olderTripsPath, pageKey, readOlderTrips } from './riderRides';

const none = { after: '', jobs: [] as Job[], next: undefined as number | null | undefined };

/** The pages of past trips after the first. When that one changes, they no longer follow on it and are dropped. */
export function useOlderTrips(api: ApiClient, owner: string, first: JobPage | undefined) {
  const after = first ? pageKey(first) : '';
  const [loaded, setLoaded] = useState(none);
  const newest = useNewest();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a page that is on its way then comes too late.
  useEffect(() => newest.drop(), [newest, after]);

  const { jobs, next } = loaded.after === after ? loaded : none;
  const offset = next === undefined ? (first?.next_offset ?? null) : next;
  return {
    jobs,
    more: offset !== null,
    drop: () => setLoaded(none),
    async load() {
      if (offset === null) return;
      const still = newest.begin();
      const answer = await api.request(olderTripsPath(offset));
      if (!still()) {
        throw new Error('Your recent trips changed. Load older trips again from the updated list.');
      }
      const page = readOlderTrips(answer, owner, offset);
      setLoaded({ after, jobs: [...jobs, ...page.jobs], next: page.next_offset });
    },
  };
}
