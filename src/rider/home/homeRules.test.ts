import * as v from 'valibot';
import { type Job, jobSchema } from '../../core/records/trip';
import type { RideTier, RideTierCode } from '../../trip/rideCatalogue';
import type { RiderSecurity } from '../security/riderEligibility';
import { homeSecurityNotice } from './homeSecurityNotice';
import { completedHomeTrips, serviceAvailable, serviceCards } from './homeServices';
import { homeStops, moveHome, snapHome } from './homeSheet';

const open = (...codes: RideTierCode[]): RideTier[] =>
  codes.map((code) => ({ code, name: code, service_code: 'RIDE', max_passengers: 2, bookable: true }));
const policy = { enabled: true, minimum_lead_minutes: 30, maximum_advance_days: 30 };

test.each<[RideTierCode[], string[]]>([
  [['BAKKIE'], []],
  [
    ['XL_LUXURY', 'BAKKIE'],
    ['luxury', 'together', 'assisted'],
  ],
  [['XL'], ['together', 'share', 'assisted']],
  [['COMFORT'], ['women', 'comfort', 'share', 'assisted']],
])('with %j open, the home opens %j', (codes, services) => {
  const ids = serviceCards.map(({ id }) => id);
  expect(ids.filter((id) => serviceAvailable(id, open(...codes), null))).toEqual(services);
  const closed = open(...codes).map((tier) => ({ ...tier, bookable: false }));
  expect(ids.filter((id) => serviceAvailable(id, closed, null))).toEqual([]);
});

test('parcels and later pickups follow their own rules', () => {
  expect(serviceAvailable('send', open('XL'), policy)).toBe(false);
  expect(serviceAvailable('send', [], null, true)).toBe(true);
  expect(serviceAvailable('schedule', [], policy)).toBe(true);
  expect(serviceAvailable('schedule', [], { ...policy, enabled: false })).toBe(false);
});

test('the home offers the three latest rides again, to each place once', () => {
  const job = (id: string, change: Partial<Job>) =>
    v.parse(jobSchema, { id, job_status: 'COMPLETED', service_code: 'RIDE', ...change });
  const jobs = [
    job('timeless', {}),
    job('old', { created_at: '2027-01-01T08:00:00Z' }),
    job('parcel', { service_code: 'SEND', completed_at: '2027-01-09T08:00:00Z' }),
    job('cancelled', { job_status: 'CANCELLED', created_at: '2027-01-09T08:00:00Z' }),
    job('new', { created_at: '2027-01-01T07:00:00Z', completed_at: '2027-01-03T08:00:00Z' }),
  ];
  const ids = (list: Job[]) => completedHomeTrips(list).map(({ id }) => id);
  expect(ids(jobs)).toEqual(['new', 'old', 'timeless']);
  const newest = job('newest', { job_status: 'PAYMENT_CAPTURED', completed_at: '2027-01-04T08:00:00Z' });
  expect(ids([...jobs, newest])).toEqual(['newest', 'new', 'old']);
  const toWork = jobs.map((past) => ({ ...past, dropoff_address: 'Rosebank Mall' }));
  expect(ids([...toWork, newest])).toEqual(['newest', 'new']);
});

test('the home’s sheet has room for large text and comes to rest where it was thrown', () => {
  const stops = homeStops(800, 120);
  expect(stops).toEqual({ map: 44, home: 236, explore: 680 });
  expect(homeStops(800, 120, 2).home).toBeCloseTo(389.6);
  expect(homeStops(200, 120)).toEqual(homeStops(240, 120));
  expect(homeStops(800, 120, 1, { notice: 40 }).home).toBe(276);
  expect(homeStops(800, 120, 1, { notice: 900 }).home).toBeCloseTo(476);
  expect([snapHome(300, 2, stops), snapHome(300, 0, stops), snapHome(118, 0, stops)]).toEqual([
    'map',
    'home',
    'map',
  ]);
  expect([moveHome('map', 'up'), moveHome('home', 'up'), moveHome('home', 'down')]).toEqual([
    'home',
    'explore',
    'map',
  ]);
});

test.each([
  ['NOT_SUBMITTED', /^Please verify/],
  ['PENDING', /under review/],
  ['REJECTED', /sent back/],
] as const)('whose document is %s reads so', (id_review_status, says) => {
  const security = { verified_identity: false, id_review_status } as RiderSecurity;
  expect(homeSecurityNotice(security)?.body).toMatch(says);
});
