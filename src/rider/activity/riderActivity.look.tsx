import { hasDriver, type Job, type JobStatus } from '../../core/records/trip';
import { Txt } from '../../ui/base/Txt';
import { Layer } from '../../ui/layers/Layer';
import type { Looks } from '../../ui/look/Stage';
import { ActivityView, type ActivityViewProps } from './ActivityView';
import { type ActivityJob, emptyActivityFilters } from './activityRules';
import { FilterSheet } from './FilterSheet';

const press = () => undefined;
const job = (id: string, job_status: JobStatus, more: Partial<ActivityJob> = {}): ActivityJob => ({
  id,
  job_status,
  service_code: 'RIDE',
  vehicle_tier_code: 'ECONOMY',
  pickup_address: 'Rose Street, Bo-Kaap, Cape Town',
  dropoff_address: 'O. R. Tambo International Airport, Kempton Park',
  quoted_total_cents: 7540,
  created_at: '2027-01-01T08:10:00Z',
  stops: [],
  ...more,
});
const ready = { status: 'ready' as const, loading: false, refresh: press };

const view = (more: Partial<ActivityViewProps> = {}) => (
  <ActivityView
    tab="past"
    query=""
    filters={emptyActivityFilters}
    jobs={[]}
    categories={ready}
    hasLoaded
    failed={false}
    refusal=""
    busy={false}
    more={false}
    restricted={false}
    capacityOf={() => 2}
    assignmentOf={(job) => (
      <Txt as="small">
        {hasDriver(job) ? 'Naledi\u00A0· V-Class\u00A0· CA\u00A0123-456' : 'Driver details after assignment'}
      </Txt>
    )}
    onTab={press}
    onQuery={press}
    onFilter={press}
    onRemove={press}
    onClear={press}
    onRefresh={press}
    onMore={press}
    onDismiss={press}
    onSchedule={press}
    onOpen={press}
    onManage={press}
    onRebook={press}
    {...more}
  />
);
const past: Job[] = [
  job('b', 'COMPLETED', { final_total_cents: 41250, passenger_count: 2, order_category: 'FAMILY' }),
  job('c', 'CANCELLED', { cancellation_fee_cents: 0, created_at: '2026-03-01T08:10:00Z' }),
  job('d', 'COMPLETED', { service_code: 'SEND', vehicle_tier_code: 'COURIER' }),
  job('e', 'ENDED_EARLY', { ending_disposition: 'REVIEW_PENDING' }),
];
const upcoming: Job[] = [
  job('a', 'DRIVER_EN_ROUTE', { order_category: 'BUSINESS' }),
  job('s', 'SEARCHING', { booking_mode: 'SCHEDULED', scheduled_pickup_at: '2027-03-01T06:00:00Z' }),
];

export default {
  past: view({ jobs: past, more: true }),
  refused: view({ jobs: past, refusal: 'Check your unpaid balance before booking.' }),
  upcoming: view({ tab: 'upcoming', jobs: upcoming }),
  interrupted: view({
    jobs: past,
    failed: true,
    filters: { order: 'ALL', service: 'ALL', status: 'COMPLETED' },
    categories: { ...ready, status: 'error' },
  }),
  'nothing found': view({ query: 'Durban', filters: { order: 'FAMILY', service: 'RIDE', status: 'ALL' } }),
  'nothing to come': view({ tab: 'upcoming' }),
  loading: view({ hasLoaded: false }),
  filters: (
    <Layer kind="sheet" label="Filter activity" onClose={press}>
      <FilterSheet
        applied={{ order: 'ALL', service: 'RIDE', status: 'SCHEDULED' }}
        onApply={press}
        onClose={press}
      />
    </Layer>
  ),
} satisfies Looks;
