import type { Job } from '../../core/trip';
import type { Looks } from '../../ui/look/Stage';
import { RiderActivity } from './RiderActivity';

const press = () => undefined;
const job = (id: string, job_status: string, dropoff_address: string, more = {}) =>
  ({
    id,
    job_status,
    dropoff_address,
    service_code: 'RIDE',
    quoted_total_cents: 7540,
    created_at: '2027-01-01T08:10:00Z',
    ...more,
  }) as Job;
const view = (more = {}) => (
  <RiderActivity
    jobs={[]}
    hasLoaded
    error=""
    busy={false}
    more={false}
    restricted={false}
    onOpen={press}
    onRebook={press}
    onSchedule={press}
    onHome={press}
    onRefresh={press}
    onMore={press}
    {...more}
  />
);
const jobs = [
  job('a', 'DRIVER_EN_ROUTE', 'Rosebank Mall, Rosebank'),
  job('b', 'COMPLETED', 'O. R. Tambo International Airport, Kempton Park', { final_total_cents: 41250 }),
  job('c', 'CANCELLED', 'Menlyn Park, Atterbury Road'),
];

export default {
  trips: view({ jobs, more: true }),
  'an error': view({ jobs, error: 'Could not refresh your trips. Your loaded trips are kept.' }),
  empty: view(),
  loading: view({ hasLoaded: false }),
} satisfies Looks;
