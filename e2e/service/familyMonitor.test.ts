/*
 * Checks what an owner and a traveller each see of a ride booked for their family while consent is
 * given, paused, withdrawn or runs out. journey sets up one such ride with people of its own and
 * returns two helpers for it: trips reads the monitor as that person's phone would, and say grants
 * or revokes the sharing. Whoever calls say has to keep count of the revision, which is 0 before
 * the first grant and 1 after it.
 */
import './inMemory.ts';
import { randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import { bookForFamily } from '../../service/family/bookings.ts';
import { familyOf, placeFor } from '../../service/family/families.ts';
import { makeFamily } from '../../service/family/locals.ts';
import { changeMembership } from '../../service/family/membership.ts';
import { changeSharing, pauseSharing, rideMonitor } from '../../service/family/monitor.ts';
import { makeQuote } from '../../service/trip/quotes.ts';
import { isActive, type Job, type User } from '../../service/world.ts';
import { readFamilyMonitor } from '../../src/rider/family/monitor/monitor.ts';
import { driverAt, goOn, order, person, wait, way } from './rideCourse.ts';

/** A daughter on a ride that she booked for her mother's family. */
function journey() {
  // Every journey gets an area of its own, as one test has three of them under way at once.
  const area = randomUUID();
  driverAt(area, 1);
  const [owner, rider] = [person('RIDER', area), person('RIDER', area)];
  const family = makeFamily(owner, 'Mokoena', [rider], 0);
  const { job } = bookForFamily(rider, {
    quote_id: makeQuote(rider, way).id,
    family_id: family.id,
    family_consent_version: 'VURO_FAMILY_HISTORY_1',
    family_sharing_confirmed: true,
    payment_method: 'CASH',
    queue_mode: 'STANDARD',
  });
  /** What the person's phone shows. */
  const trips = async (user: User) => {
    const session = { user: { id: user.id }, access_token: 'a', refresh_token: 'r', expires_at: 0 };
    // Takes the place of the network. The answer is worked out anew at each call, so a read after
    // goOn or wait shows the state of that moment.
    const request = async () => ({
      ok: true,
      ...rideMonitor(user, family.id, new URLSearchParams('offset=0')),
    });
    return (await readFamilyMonitor({ epoch: 1, session, request }, user.id, family.id)).trips;
  };
  // Only a GRANT names a consent version. A REVOKE sends null and is taken all the same.
  const say = (action: 'GRANT' | 'REVOKE', expected_revision: number, user = rider) =>
    changeSharing(user, {
      request_id: randomUUID(),
      ...{ family_id: family.id, job_id: job.id, action, expected_revision, confirmed: true },
      consent_version: action === 'GRANT' ? 'VURO_FAMILY_LIVE_1' : null,
    }).status;
  return { owner, rider, family, job, trips, say };
}

test('an owner follows a ride from its traveller’s yes until their no, and no other', async () => {
  const { owner, rider, job, trips, say } = journey();
  // The owner's own ride is there to be left out: it is active, and one trip too many in their
  // list would fail the comparisons of whole arrays below.
  const personal: Job = order(owner);
  expect(isActive(personal)).toBe(true);
  expect(await trips(owner)).toEqual([]);
  expect(await trips(rider)).toMatchObject([{ job_id: job.id, permission: 'NOT_SHARED', can_share: true }]);
  expect(say('GRANT', 0, owner)).toBe('NOT_AVAILABLE');
  expect(say('GRANT', 0)).toBe('SHARED');
  // The grant moved the revision from 0 to 1, so a REVOKE that still names 0 is turned down and
  // the sharing goes on.
  expect(say('REVOKE', 0)).toBe('REVISION_CHANGED');
  goOn(job);
  expect(await trips(owner)).toMatchObject([{ job_id: job.id, traveller_label: 'RIDER', is_yours: false }]);

  // The pause names no family, so it has to be lifted again before anything else is read. It hides
  // the ride from the owner but leaves the grant and its revision alone: the REVOKE with 1 still
  // fits afterwards.
  pauseSharing(true);
  expect(await trips(owner)).toEqual([]);
  expect(await trips(rider)).toMatchObject([{ permission: 'PAUSED', location: null, can_stop: true }]);
  pauseSharing(false);
  expect(say('REVOKE', 1)).toBe('STOPPED');
  expect(await trips(owner)).toEqual([]);
});

test('sharing ends with the ride, after half a day, and with the place in the family', async () => {
  const [ended, old, left] = [journey(), journey(), journey()];
  for (const { say } of [ended, old, left]) expect(say('GRANT', 0)).toBe('SHARED');
  while (isActive(ended.job)) goOn(ended.job);
  expect(await ended.trips(ended.owner)).toEqual([]);

  const { owner, rider, family } = left;
  const place = family.members[0]?.id;
  const payload = { family_id: family.id, member_id: place, confirmed: true };
  expect(changeMembership(owner, { action: 'REMOVE', payload }).status).toBe('APPLIED');
  expect(await left.trips(owner)).toEqual([]);
  expect(() => familyOf(rider, family.id)).toThrow();
  // The revision is the right one here. What is gone is the rider's place in the family, and with
  // it their say.
  expect(left.say('REVOKE', 1)).toBe('NOT_AVAILABLE');
  // The daughter is back in the family, and hasn't shared anything since.
  family.members.push({ ...placeFor(rider.email, 'Lebo'), user: rider.id });
  // The place is a new one, so the earlier grant doesn't come back with it, although person,
  // family and ride are the same.
  expect(await left.trips(rider)).toMatchObject([{ permission: 'NOT_SHARED' }]);

  goOn(old.job);
  // Twelve hours in seconds, 43,200. The traveller then reads EXPIRED and not NOT_SHARED, which
  // tells a grant that ran out from one that was never given.
  wait(12 * 3600);
  expect(await old.trips(old.rider)).toMatchObject([{ permission: 'EXPIRED' }]);
});
