import './inMemory.ts';
import { randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import {
  bookForFamily,
  closeFamilyRequest,
  familyRequest,
  fundingReview,
} from '../service/family/bookings.ts';
import { familyOptions, familyWallet, makeFamily } from '../service/family/families.ts';
import { balanceOf } from '../service/money/ledger.ts';
import { makeQuote } from '../service/trip/quotes.ts';
import { driverAt, person, refusal, way } from './rideCourse.ts';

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
  expect(second.job).toBe(first.job);
  expect(first.job).toMatchObject({
    rider_user_id: rider.id,
    payment_method: 'CASH',
    quoted_total_cents: quote.standard_total_cents,
  });
  expect(balanceOf(familyWallet(family))).toBe(50_000);
  const found = { found: true, closed: false, job_id: first.job.id, family_id: family.id };
  expect(familyRequest(rider, 'cash', quote.id)).toMatchObject(found);
  expect(closeFamilyRequest(rider, 'cash', quote.id, close)).toMatchObject(found);
  expect(refusal(() => bookForFamily(rider, { ...body, queue_mode: 'PRIORITY' }))).toBe(
    'FAMILY_REQUEST_CHANGED',
  );
});

test('a request that was closed before it arrived never becomes a ride', () => {
  const { rider, quote, body, close } = traveller();
  expect(familyRequest(rider, 'cash', quote.id)).toMatchObject({ found: false, closed: false, intent: null });
  expect(closeFamilyRequest(rider, 'cash', quote.id, close)).toMatchObject({ closed: true, job_id: null });
  expect(refusal(() => bookForFamily(rider, body))).toBe('FAMILY_REQUEST_CLOSED');
});

test('only members book for a family, and only what its wallet holds is approved', () => {
  const { rider, family, quote, body } = traveller(50_000);
  const stranger = traveller();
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
  expect(review(stranger)).toMatchObject({ reservation_eligible: false, approval_revision: null });
});
