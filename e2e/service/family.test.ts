/*
 * Takes a family ride from the booking request to the monthly report. A rider books with a quote
 * on behalf of a family that somebody else owns, and the quote's id serves as the identity of the
 * request: it decides whether a repeat, a lookup or a closing concerns the same ride. The last
 * test feeds the service's report to the reader used by the app, so both sides must agree on its
 * form, and then falsifies the answer to see that the reader notices.
 */
import './inMemory.ts';
import { randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import {
  bookForFamily,
  closeFamilyRequest,
  familyRequest,
  fundingReview,
} from '../../service/family/bookings.ts';
import { familyOptions } from '../../service/family/families.ts';
import { makeFamily } from '../../service/family/locals.ts';
import { rideReport } from '../../service/family/report.ts';
import { balanceOf, walletOf } from '../../service/money/ledger.ts';
import { cancelByRider } from '../../service/trip/ending.ts';
import { makeQuote } from '../../service/trip/quotes.ts';
import { isActive, type User, users } from '../../service/world.ts';
import { readFamilyRideReport } from '../../src/rider/family/familyReport.ts';
import { cancelling, driverAt, goOn, person, refusal, way } from './rideCourse.ts';

/**
 * Sets up a rider, a family owned by another person with the given money in its wallet, and a
 * quote. The booking and the closing are made to describe the same wish, since both carry payment
 * method and queue mode. A driver stands in the same random area, so the ride can be driven and
 * other tests cannot take it.
 */
function traveller(walletCents = 0) {
  const area = randomUUID();
  driverAt(area, 1);
  const rider = person('RIDER', area);
  const family = makeFamily(person('RIDER', area), 'Mokoena', [rider], walletCents);
  const quote = makeQuote(rider, way);
  const body = {
    quote_id: quote.id,
    family_id: family.id,
    family_consent_version: 'VURO_FAMILY_HISTORY_1',
    family_sharing_confirmed: true,
    payment_method: 'CASH',
    queue_mode: 'STANDARD',
  };
  const close = {
    family_id: family.id,
    intent: { payment_method: 'CASH', queue_mode: 'STANDARD', scheduled_pickup_at: null },
    confirmed: true,
  };
  return { rider, family, quote, body, close };
}

test('a request sent twice is one ride, paid by who agreed to its price, and closing only finds it', () => {
  const { rider, family, quote, body, close } = traveller(50_000);
  const [first, second] = [bookForFamily(rider, body), bookForFamily(rider, body)];
  // The very same job object, not merely an equal one: the repeat created nothing.
  expect(second.job).toBe(first.job);
  expect(first.job).toMatchObject({
    rider_user_id: rider.id,
    payment_method: 'CASH',
    quoted_total_cents: quote.standard_total_cents,
  });
  // The ride is paid in cash, so the family's wallet keeps all it had.
  expect(balanceOf(walletOf({ id: family.owner }))).toBe(50_000);
  const found = { found: true, closed: false, job_id: first.job.id, family_id: family.id };
  expect(familyRequest(rider, 'cash', quote.id)).toMatchObject(found);
  // A closing that comes after the booking reports the ride and leaves it alone; closed stays
  // false.
  expect(closeFamilyRequest(rider, 'cash', quote.id, close)).toMatchObject(found);
  // The same quote with another queue mode is a different wish under a known identity, so it is
  // refused rather than answered with the earlier ride.
  expect(refusal(() => bookForFamily(rider, { ...body, queue_mode: 'PRIORITY' }))).toBe(
    'FAMILY_REQUEST_CHANGED',
  );
});

test('a request that was closed before it arrived never becomes a ride', () => {
  const { rider, quote, body, close } = traveller();
  expect(familyRequest(rider, 'cash', quote.id)).toMatchObject({ found: false, closed: false, intent: null });
  // Closing leaves a mark although no ride was found. That mark is what turns away the booking
  // below when it arrives late.
  expect(closeFamilyRequest(rider, 'cash', quote.id, close)).toMatchObject({ closed: true, job_id: null });
  expect(refusal(() => bookForFamily(rider, body))).toBe('FAMILY_REQUEST_CLOSED');
});

test('only members book for a family, and only what its wallet holds is approved', () => {
  const { rider, family, quote, body } = traveller(50_000);
  const stranger = traveller();
  // The family does exist, but the answer to somebody outside it is the same as if it did not.
  expect(refusal(() => bookForFamily(rider, { ...body, family_id: stranger.family.id }))).toBe(
    'FAMILY_NOT_FOUND',
  );
  expect(familyOptions(rider).families).toEqual([{ id: family.id, label: 'Mokoena', role: 'MEMBER' }]);

  const review = ({ rider, family, quote }: ReturnType<typeof traveller>) =>
    fundingReview(rider, family.id, new URLSearchParams({ quote_id: quote.id, queue_mode: 'STANDARD' }));
  expect(review({ ...stranger, rider, family, quote })).toMatchObject({
    amount_cents: quote.standard_total_cents,
    reservation_eligible: true,
    approval_revision: 1,
  });
  // This family's wallet is empty, so there is nothing to reserve and no revision to approve.
  expect(review(stranger)).toMatchObject({ reservation_eligible: false, approval_revision: null });
});

/** The app as this person uses it, with an answer that may be changed on its way. */
const appOf = (user: User, familyId: string, change: object = {}) => ({
  epoch: 1,
  session: { user: { id: user.id }, access_token: 'a', refresh_token: 'r', expires_at: 0 },
  // The host is needed only to parse the relative path. The change is spread last, so it overrides
  // what the service reported.
  request: async (path: string) => {
    const { searchParams } = new URL(path, 'https://vuro.test');
    return { ok: true, ...rideReport(user, familyId, searchParams), ...change };
  },
});

test('a family’s month shows its owner all rides, page by page, and members their own', async () => {
  const { rider, family, body } = traveller();
  const owner = users.get(family.owner) as User;
  const { job } = bookForFamily(rider, body);
  while (isActive(job)) goOn(job);
  // Each booking needs a quote of its own, because a repeated one would find the ride before.
  // Together with the completed ride they make 26, one more than fits on a page.
  for (let count = 0; count < 25; count += 1) {
    const other = bookForFamily(owner, { ...body, quote_id: makeQuote(owner, way).id }).job;
    cancelByRider(owner, other, cancelling(other));
  }
  const read = (user: User, offset = 0, change = {}) =>
    readFamilyRideReport(appOf(user, family.id, change), user.id, family.id, '2027-03', offset);

  // The cancelled rides count as trips but add nothing to the fare, so the sum is that of the one
  // completed ride. The totals cover the whole month and are the same on both pages.
  const all = { tripCount: 26, knownCount: 26, fareCents: job.final_total_cents };
  expect(await read(owner)).toMatchObject({ ...all, role: 'OWNER', nextOffset: 25 });
  const last = await read(owner, 25);
  expect(last).toMatchObject({ ...all, nextOffset: null });
  expect(last.trips).toHaveLength(1);
  const own = await read(rider);
  expect(own).toMatchObject({ tripCount: 1, trips: [{ job_id: job.id, status: 'COMPLETED' }] });

  // Each change makes the answer contradict itself or the question: a sum one cent off, a trip
  // counted but not listed, details of members shown to a member, another month, or another scope.
  // The trip at 22:30Z on 31 March falls on 1 April in South Africa and so outside the month.
  for (const change of [
    { fare_cents: own.fareCents + 1 },
    { trips: [] },
    { members: (await read(owner)).members },
    { month: '2027-04' },
    { trips: own.trips.map((trip) => ({ ...trip, trip_at: '2027-03-31T22:30:00Z' })) },
    { scope: 'CURRENT_SHARED_TRIPS' },
  ])
    await expect(read(rider, 0, change)).rejects.toThrow('FAMILY_RIDE_RESPONSE_INVALID');
  await expect(read(owner, 0, { user_id: rider.id })).rejects.toThrow('FAMILY_RIDE_RESPONSE_INVALID');
});
