/*
 * Walks through the consents by which a family's owner lets others spend from the wallet: the
 * wallet is chosen, then spending rules, reservations and fares are approved, each on top of the
 * one before. As on a phone, a step first reads the present state, derives an intent from it and
 * sends that with the revision it saw. If the state allows no intent, nothing is sent and null
 * comes back. Changes in the family or an outdated revision must then put these approvals in
 * question.
 */
import './inMemory.ts';
import { randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import { fareReview } from '../../service/family/bookings.ts';
import { changePeople, type Family, placeFor } from '../../service/family/families.ts';
import { makeFamily } from '../../service/family/locals.ts';
import { makeQuote } from '../../service/trip/quotes.ts';
import { approvalIntent } from '../../src/rider/family/payments/approvals.ts';
import {
  fareChanges,
  fareIntents,
  readFarePermission,
} from '../../src/rider/family/payments/farePermission.ts';
import { paymentChanges, readFamilyPayment } from '../../src/rider/family/payments/paymentChoice.ts';
import {
  readReservations,
  reservationChanges,
  reservationIntents,
} from '../../src/rider/family/payments/reservations.ts';
import { readFamilyRules, ruleChanges, ruleIntents } from '../../src/rider/family/payments/spendingRules.ts';
import { familyApp } from './familyApp.ts';
import { person, way } from './rideCourse.ts';

/**
 * Owner and member each get an app and session of their own. The wallet is empty, which does not
 * hinder the consents, as they concern permission and not money.
 */
function household() {
  const [owner, member] = [familyApp(), familyApp()];
  const family = makeFamily(owner.user, 'Mokoena', [member.user], 0);
  return { owner, member, family };
}
type App = ReturnType<typeof familyApp>;

/** The owner decides on what their phone shows. */
const phoneOf = ({ user, api, send }: App, { id: familyId }: Family) => {
  // A function, so that each change gets a new request id; with a shared one, a later change would
  // count as the first sent again.
  const change = () => ({ owner: user.id, requestId: randomUUID(), familyId });
  const fare = () => readFarePermission(api, user.id, familyId);
  const reservations = () => readReservations(api, user.id, familyId);
  const rules = () => readFamilyRules(api, user.id, familyId);
  return {
    ...{ fare, reservations, rules },
    choice: () => readFamilyPayment(api, user.id, familyId),
    async choose(action: 'SET_WALLET' | 'CLEAR') {
      // Read through this, so choose has to be called on the returned object and cannot be taken
      // out of it like the plain arrow functions.
      const { revision: expectedRevision, wallet_collection } = await this.choice();
      const walletId = action === 'CLEAR' ? null : (wallet_collection?.wallet_id ?? null);
      return send(paymentChanges, { ...change(), action, expectedRevision, walletId });
    },
    async save(memberIds: string[]) {
      const details = (await rules()).owner_details;
      // Before a wallet is chosen the details offer nothing to build on; no intent results, and
      // save returns null without sending.
      const intent = ruleIntents.give({
        ...{ ...details, expected_revision: details?.revision },
        ...{ include_owner: false, member_ids: memberIds, shortfall_policy: 'OWNER_FULL' },
        terms_version: 'VURO_FAMILY_SPENDING_RULES_1',
      });
      return intent && send(ruleChanges, { ...change(), action: 'SAVE', intent });
    },
    async reserve() {
      const details = (await reservations()).owner_details;
      const intent = details && approvalIntent(reservationIntents, details);
      return intent && send(reservationChanges, { ...change(), action: 'APPROVE', intent });
    },
    async permit() {
      const details = (await fare()).owner_details;
      // Null at either step, for want of details or of an approvable state, means that the consent
      // before this one is still missing.
      const intent = details && approvalIntent(fareIntents, details);
      return intent && send(fareChanges, { ...change(), action: 'APPROVE', intent });
    },
    // The revision comes from the caller instead of being read, so that a test can send an
    // outdated one.
    stop: (revision: number) =>
      send(fareChanges, { ...change(), action: 'REVOKE', intent: fareIntents.take(revision) }),
  };
};

test('each consent rests on those before it, and who joins or leaves asks for all anew, but no invitation', async () => {
  const { owner, member, family } = household();
  const phone = phoneOf(owner, family);
  const place = family.members[0]?.id ?? '';
  // The steps run one after the other, and none gets as far as sending, since no wallet has been
  // chosen.
  expect([await phone.save([place]), await phone.reserve(), await phone.permit()]).toEqual([
    null,
    null,
    null,
  ]);
  expect(await phone.choose('SET_WALLET')).toEqual({ status: 'SAVED', revision: 1 });
  // Choosing the same wallet again leaves the revision at 1, so nothing that rests on it is
  // disturbed.
  expect(await phone.choose('SET_WALLET')).toEqual({ status: 'NO_CHANGE', revision: 1 });
  expect(await phone.save([randomUUID()])).toMatchObject({ status: 'MEMBER_UNAVAILABLE' });
  expect(await phone.save([place])).toMatchObject({ status: 'SAVED' });
  // Saved rules alone are not enough; a fare can be permitted only after the reservations below
  // are approved.
  expect(await phone.permit()).toBeNull();
  expect(await phone.reserve()).toMatchObject({ status: 'APPROVED' });
  expect(await phone.permit()).toMatchObject({ status: 'APPROVED' });
  const states = async () => [
    (await phone.rules()).owner_details?.state,
    (await phone.reservations()).approval_status,
    (await phone.fare()).approval_status,
  ];
  expect(await states()).toEqual(['SAVED', 'APPROVED', 'APPROVED']);

  // An invited person who has not joined is no member yet, so all three consents stay as they are.
  changePeople(family, [...family.members, placeFor('naledi@example.com', 'Naledi')]);
  expect(await states()).toEqual(['SAVED', 'APPROVED', 'APPROVED']);

  // What the other phone of the owner still shows.
  expect(await phone.stop(0)).toEqual({ status: 'REVISION_CHANGED', revision: 1 });
  changePeople(family, []);
  expect(await states()).toEqual(['REVIEW_REQUIRED', 'REVIEW_REQUIRED', 'REVIEW_REQUIRED']);
  // One and not two: only the member named in the rules is missed, not the person who was merely
  // invited.
  expect((await phone.rules()).owner_details?.saved_rules).toMatchObject({ unavailable_member_count: 1 });
  // Revoking remains possible while a review is due, provided the revision is the current one.
  expect(await phone.stop(1)).toEqual({ status: 'REVOKED', revision: 2 });
  expect(await phone.choose('CLEAR')).toEqual({ status: 'REMOVED', revision: 2 });
  // Removing the wallet does not cover up the earlier decision: the fare still reads as revoked.
  expect((await phone.fare()).approval_status).toBe('REVOKED');
  // The former member has left the family by now, and the app's reader rejects what the service
  // answers them.
  await expect(phoneOf(member, family).fare()).rejects.toThrow('FAMILY_FARE_RESPONSE_INVALID');
});

test('members learn nothing of the wallet, and change nothing', async () => {
  const { member, family } = household();
  const phone = phoneOf(member, family);
  expect(await phone.choice()).toMatchObject({ role: 'MEMBER', wallet_collection: null });
  for (const answer of [await phone.rules(), await phone.reservations(), await phone.fare()])
    expect(answer).toMatchObject({ role: 'MEMBER', owner_details: null, settings_available: false });
  // The attempt is answered, not thrown, and the revision stays at 0.
  expect(await phone.stop(0)).toEqual({ status: 'NOT_AVAILABLE', revision: 0 });
});

test('a fare is allowed to those whom the owner chose, up to what their wallet holds', () => {
  const member = person('RIDER', null);
  const { standard_total_cents: cents } = makeQuote(member, way);
  // Each review gets a new family and quote, while the price is the same for the same way. This
  // allows a test at the exact limit: a wallet holding the price to the cent suffices, one cent
  // less does not.
  const review = (walletCents: number) => {
    const family = makeFamily(person('RIDER', null), 'Mokoena', [member], walletCents);
    const quote = makeQuote(member, way);
    return fareReview(member, family.id, new URLSearchParams({ quote_id: quote.id, queue_mode: 'STANDARD' }));
  };
  expect(review(cents)).toMatchObject({ permission_available: true, maximum_cents: cents });
  expect(review(cents - 1)).toMatchObject({ permission_available: false, maximum_cents: null });
});
