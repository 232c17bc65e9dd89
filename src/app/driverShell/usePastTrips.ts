import { useState } from 'react';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { eachOnce, type JobPage, jobPageSchema } from '../../core/records/jobPage';
import { useAction } from '../../core/useAction';
import { dutyCalls } from '../../driver/duty/dutyCalls';
import { withLatest } from './shellTrips';

const none: JobPage = { jobs: [], next_offset: null };

/** The driver's trips: the latest as the last poll found them, then the older ones that were loaded. */
export function usePastTrips(api: ApiClient, latest: JobPage = none) {
  const [seen, setSeen] = useState(latest);
  const [jobs, setJobs] = useState(latest.jobs);
  const [next, setNext] = useState<number | null>();
  // Not the action with which drivers accept offers: older trips may be slow to come, and nobody misses a ride for them.
  const { busy, error, run } = useAction();
  if (seen !== latest) {
    setSeen(latest);
    setJobs(withLatest(latest.jobs, jobs));
  }

  const offset = next === undefined ? latest.next_offset : next;
  return {
    jobs,
    busy,
    error,
    /** Loads the next older ones; absent when there are none. */
    loadMore:
      offset === null
        ? undefined
        : () =>
            void run(async () => {
              const page = readAnswer(
                jobPageSchema,
                await api.request(`${dutyCalls.recent}&offset=${offset}`),
              );
              setJobs((known) => eachOnce([...known, ...page.jobs]));
              setNext(page.next_offset);
            }),
  };
}
