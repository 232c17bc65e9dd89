import { useState } from 'react';
import * as v from 'valibot';
import { listOf, readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { isActive, type Job } from '../../core/records/trip';
import { usePolling } from '../../core/usePolling';
import { Txt } from '../../ui/base/Txt';
import { Layer } from '../../ui/layers/Layer';
import { useBack } from '../../ui/layers/useBack';
import { hideKeyboard } from '../../ui/page/keyboard';
import { ActivityView, type ActivityViewProps } from './ActivityView';
import { Assignment } from './Assignment';
import {
  type ActivityFilters,
  type ActivityJob,
  type ActivityTab,
  activityFilterScope,
  activityScheduled,
  emptyActivityFilters,
  matchesActivity,
} from './activityRules';
import { FilterSheet } from './FilterSheet';
import { useOwnTrips } from './useOwnTrips';
import { useRiderActivityContext } from './useRiderActivityContext';

type Props = Pick<
  ActivityViewProps,
  | 'hasLoaded'
  | 'refusal'
  | 'busy'
  | 'more'
  | 'restricted'
  | 'onMore'
  | 'onDismiss'
  | 'onSchedule'
  | 'onOpen'
  | 'onManage'
  | 'onRebook'
> & {
  api: ApiClient;
  owner: string;
  /** It is the tab in front. */
  active: boolean;
  /** Running trips first; the same one may come more than once. */
  jobs: readonly Job[];
  error: string;
  onRefresh: () => void;
  onHome: () => void;
};

const seatsSchema = v.looseObject({
  ok: v.literal(true),
  tiers: listOf(
    v.looseObject({ code: v.string(), max_passengers: v.pipe(v.number(), v.safeInteger(), v.minValue(1)) }),
  ),
});

/** The rider's trips, to come and past. It keeps what was searched and chosen while another tab is in front. */
export function RiderActivity({ api, owner, active, jobs, error, onRefresh, onHome, ...shell }: Props) {
  const [tab, setTab] = useState<ActivityTab>('upcoming');
  const [query, setQuery] = useState('');
  const [filters, setFilters] = useState(emptyActivityFilters);
  const [filtering, setFiltering] = useState(false);
  if (filtering && !active) setFiltering(false);

  const own = useOwnTrips(jobs, owner);
  const categories = useRiderActivityContext(
    api,
    owner,
    // The service has no category for a shared ride that still runs.
    jobs.map(({ id }) => id),
    active,
  );
  const catalogue = usePolling(
    async () => (active ? readAnswer(seatsSchema, await api.request('/v1/ride-catalogue')) : undefined),
    owner,
    60_000,
  );
  const seats = new Map(catalogue.data?.tiers.map((tier) => [tier.code, tier.max_passengers]));

  const close = () => setFiltering(false);
  useBack(() => {
    if (!hideKeyboard()) onHome();
  });

  const choose = (next: ActivityFilters, from: ActivityTab) => {
    setFilters(next);
    setTab(activityFilterScope(next, from));
    close();
  };
  // Apart from the search, so that typing a letter doesn't make every trip anew.
  const labelled = own.map(
    (job): ActivityJob => ({ ...job, order_category: categories.data?.[job.id.toLowerCase()] }),
  );
  const listed = labelled.filter((job) => matchesActivity(job, query, tab, filters));

  return (
    <>
      <ActivityView
        {...shell}
        {...{ tab, query, filters, categories }}
        jobs={listed}
        failed={error !== ''}
        capacityOf={(job) => seats.get(job.vehicle_tier_code ?? '')}
        assignmentOf={(job) =>
          job.driver_user_id && isActive(job) && active ? (
            <Assignment api={api} job={job} />
          ) : activityScheduled(job) ? (
            <Txt as="small">Driver details after assignment</Txt>
          ) : null
        }
        onTab={(next) => {
          setTab(next);
          // A status that can't stand there would leave the list empty.
          if (activityFilterScope(filters, next) !== next) setFilters({ ...filters, status: 'ALL' });
        }}
        onQuery={setQuery}
        onFilter={() => {
          hideKeyboard();
          setFiltering(true);
        }}
        onRemove={(field) => setFilters({ ...filters, [field]: 'ALL' })}
        onClear={() => {
          setFilters(emptyActivityFilters);
          setQuery('');
        }}
        onRefresh={() => {
          onRefresh();
          categories.refresh();
        }}
      />
      <Layer kind="sheet" open={filtering} label="Filter activity" onClose={close}>
        <FilterSheet applied={filters} onApply={(next) => choose(next, tab)} onClose={close} />
      </Layer>
    </>
  );
}
