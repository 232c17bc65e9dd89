/*
 * Turns the requests by which a family's owner gives or takes back a consent into calls of
 * `decide`, and its outcome into the answer. `changeChoice` handles the wallet choice with its own
 * schema, while `changeConsent` serves the other three consents from the `kinds` table, which
 * holds what each must name and what its actions are called. Both read the body first, pass `null`
 * as `agreed` for a withdrawal, and replace the status `DONE` with the word for that action.
 * Nothing is stored here: revisions and refusals come from `decide`.
 */
import {
  array,
  boolean,
  type GenericSchema,
  integer,
  literal,
  maxLength,
  minValue,
  null_,
  number,
  type ObjectEntries,
  object,
  picklist,
  pipe,
  strictObject,
  strictTuple,
  string,
  unknown,
  uuid,
  variant,
} from 'valibot';
import { read } from '../core/read.ts';
import type { User } from '../world.ts';
import { type ConsentName, decide } from './consents.ts';

const id = pipe(string(), uuid());
const revision = pipe(number(), integer(), minValue(0));
/**
 * Starts at 1, unlike `revision`: a consent at revision 0 was never given, so nothing can be built
 * on it.
 */
const counted = pipe(number(), integer(), minValue(1));
const confirmed = literal(true);

const off = {
  settlement_integrated: false,
  live_collection_integrated: false,
  funded_booking_integrated: false,
};
const withoutAuthority = {
  rules_only: true,
  spending_authority: 'NONE',
  funded_booking_integrated: false,
  live_collection_integrated: false,
};
const billsNobody = {
  family_booking_billing_integrated: false,
  live_collection_integrated: false,
  wallet_debits_enabled: false,
};

/**
 * `CLEAR` must still send `wallet_id`, as null. A strict object refuses both a missing key and one
 * it doesn't know.
 */
const Choice = variant('action', [
  strictObject({
    ...{ request_id: id, family_id: id, expected_revision: revision, confirmed },
    ...{ action: literal('SET_WALLET'), wallet_id: id },
  }),
  strictObject({
    ...{ request_id: id, family_id: id, expected_revision: revision, confirmed },
    ...{ action: literal('CLEAR'), wallet_id: null_() },
  }),
]);

export function changeChoice(user: User, json: Record<string, unknown>) {
  const { family_id, action, expected_revision, wallet_id } = read(Choice, json);
  const outcome = decide(user, 'choice', {
    family_id,
    expected: expected_revision,
    agreed: wallet_id === null ? null : { wallet_id },
  });
  const done = action === 'CLEAR' ? 'REMOVED' : 'SAVED';
  // `outcome` brings the revision after the change, while `expected_revision` stays as sent.
  // Saving a first wallet with 0 expected answers `SAVED` with revision 1; any status but `DONE`
  // goes out unchanged.
  return {
    ...{ family_id, action, expected_revision, requested_wallet_id: wallet_id, ...billsNobody, ...outcome },
    status: outcome.status === 'DONE' ? done : outcome.status,
  };
}

/**
 * These keys must be spelled like those that `groundsOf` builds, since `decide` looks up each
 * ground by its name in what was agreed.
 */
const grounds = {
  family_revision: counted,
  choice_revision: counted,
  wallet_id: id,
  include_owner: boolean(),
  member_ids: pipe(array(id), maxLength(4)),
  shortfall_policy: picklist(['OWNER_FULL', 'TRAVELLER_OVERAGE']),
};
type Kind = {
  /** What agreeing names, and what each action is called when it is done. */
  grounds: ObjectEntries;
  give: [action: string, done: string];
  take: [action: string, done: string];
  claims: object;
};
const approval = {
  give: ['APPROVE', 'APPROVED'],
  take: ['REVOKE', 'REVOKED'],
  claims: off,
} satisfies Partial<Kind>;
const kinds: Record<Exclude<ConsentName, 'choice'>, Kind> = {
  rules: {
    grounds: { ...grounds, terms_version: literal('VURO_FAMILY_SPENDING_RULES_1') },
    give: ['SAVE', 'SAVED'],
    take: ['CLEAR', 'CLEARED'],
    claims: withoutAuthority,
  },
  reservations: {
    ...approval,
    grounds: {
      ...{ ...grounds, rule_revision: counted },
      terms_version: literal('VURO_FAMILY_RESERVATION_APPROVAL_1'),
    },
  },
  fare: {
    ...approval,
    grounds: {
      ...{ ...grounds, rule_revision: counted, reservation_revision: counted },
      coverage: literal('RESERVED_AMOUNT_ONLY'),
      terms_version: literal('VURO_FAMILY_FARE_PERMISSION_1'),
    },
  },
};

/** What an intent to take back names: nothing. */
const nothing: Record<string, GenericSchema> = { include_owner: literal(false), member_ids: strictTuple([]) };

export function changeConsent(user: User, name: keyof typeof kinds, json: Record<string, unknown>) {
  const { grounds, give, take, claims } = kinds[name];
  // The intent stays unread at first, because the action decides which schema it has to meet.
  const { family_id, action, intent } = read(
    object({
      ...{ family_id: id, action: picklist([give[0], take[0]]), acknowledged: confirmed, intent: unknown() },
    }),
    json,
  );
  const gives = action === give[0];
  // A withdrawal has to send every ground emptied: `include_owner` false, `member_ids` an empty
  // list and the rest null.
  const named = gives
    ? grounds
    : Object.fromEntries(Object.keys(grounds).map((key) => [key, nothing[key] ?? null_()]));
  // The expected revision is split off, so that it isn't stored as part of what was agreed. There
  // it would make a repeated, equal consent look like a new one.
  const { expected_revision, ...agreed } = read(
    strictObject({ expected_revision: revision, ...named }),
    intent,
  );
  const outcome = decide(user, name, {
    family_id,
    expected: expected_revision,
    agreed: gives ? agreed : null,
  });
  const [, done] = gives ? give : take;
  return {
    ...{ family_id, action, intent, ...claims, ...outcome },
    status: outcome.status === 'DONE' ? done : outcome.status,
  };
}

export const claimsOf = {
  choice: { ...billsNobody, card_service_available: false },
  rules: withoutAuthority,
  approval: off,
};
