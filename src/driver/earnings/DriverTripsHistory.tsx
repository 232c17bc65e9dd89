import { type ReactNode, useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { createShared } from '../../core/bus';
import type { Job } from '../../core/records/trip';
import { useNewest } from '../../core/useNewest';
import { DriverCalendarSheet } from '../../ui/kits/DriverCalendarSheet';
import { TripsView } from './TripsView';
import { takeDriverHistoryRange } from './tripRange';
import {
  loadRecordedEarnings,
  mayHoldMore,
  oldestRecorded,
  type RecordedEarnings,
  type TripFilter,
  tripsByDay,
} from './tripsByDay';

type Props = {
  api: Pick<ApiClient, 'request' | 'session'>;
  header?: ReactNode;
  /** The latest first. */
  jobs: readonly Job[];
  loading: boolean;
  /** Why no older ones came. */
  error?: string;
  /** It is what the driver sees. */
  visible: boolean;
  onOpen: (jobId: string) => void;
  /** Absent when there are no older ones. */
  onMore?: () => void;
};

/** The driver's past rides with what each has brought. It keeps what was chosen while another tab is in front. */
export function DriverTripsHistory({ api, jobs, visible, loading, error = '', onMore, ...view }: Props) {
  const [chosen] = useState(() => createShared<TripFilter>({ chip: 'All', range: null }));
  const filter = useSyncExternalStore(chosen.subscribe, chosen.get);
  const [choosing, setChoosing] = useState(false);
  const [earned, setEarned] = useState<RecordedEarnings>(new Map());
  const user = api.session?.user.id ?? '';
  const newest = useNewest();

  const takeRange = useEffectEvent(() => {
    const range = takeDriverHistoryRange(user);
    if (range) chosen.set({ chip: 'All', range });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: what waits belongs to one driver.
  useEffect(() => {
    if (visible) takeRange();
  }, [visible, user]);

  // When a trip ends while the driver looks at the list, its amount is read, too.
  const latest = `${jobs[0]?.id} ${jobs[0]?.job_status}`;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another latest trip has another settlement.
  useEffect(() => {
    if (!visible) return undefined;
    const still = newest.begin();
    loadRecordedEarnings(api).then(
      (amounts) => still() && setEarned(amounts),
      () => undefined,
    );
    return newest.drop;
  }, [api, newest, visible, latest]);

  const older = onMore !== undefined && mayHoldMore(jobs, filter.range);
  // Days that lie further back than what was loaded are looked for at once.
  const seeks = visible && older && filter.range !== null && !loading && !error;
  const seek = useEffectEvent(() => onMore?.());
  // biome-ignore lint/correctness/useExhaustiveDependencies: each page that came may ask for the next.
  useEffect(() => {
    if (seeks) seek();
  }, [seeks, jobs.length]);

  return (
    <>
      <TripsView
        {...view}
        {...{ filter, earned, loading, error }}
        recordedSince={oldestRecorded(jobs, earned)}
        // A hidden list has no height. It would think that its end is in sight, and load page after page.
        onMore={visible ? onMore : undefined}
        days={tripsByDay(jobs, filter)}
        older={older}
        onChip={(chip) => chosen.set({ ...filter, chip })}
        onAllDates={() => chosen.set({ ...filter, range: null })}
        onChooseDates={() => setChoosing(true)}
      />
      <DriverCalendarSheet
        visible={choosing && visible}
        title="Trip date range"
        value={filter.range}
        onClose={() => setChoosing(false)}
        onApply={(range) => {
          chosen.set({ ...filter, range });
          setChoosing(false);
        }}
      />
    </>
  );
}
