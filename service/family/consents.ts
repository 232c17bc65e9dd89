/*
 * Keeps the four consents of each family's owner and works out whether they still hold. They build
 * on each other: the wallet choice carries the rules, the rules the reservations, and those the
 * fare. Nothing marks a later consent as stale when an earlier one changes; `holds` compares what
 * was agreed with what `groundsOf` finds now, at each question. Owners change a consent through
 * `decide`, the `show` functions report on it, and `permissionFor` answers for one traveller's
 * ride.
 */
import { randomUUID } from 'node:crypto';
import { isDeepStrictEqual } from 'node:util';
import { timestamp } from '../core/clock.ts';
import { table } from '../core/store.ts';
import { balanceOf, walletOf } from '../money/ledger.ts';
import type { User } from '../world.ts';
import { type Family, families, familyOf, roleIn } from './families.ts';

/** What the owner agreed to, with the state of things that they saw: once that changes, it no longer holds. */
type Agreed = { [part: string]: unknown; member_ids?: string[] };
/**
 * `at` is the time of the last yes and outlives a withdrawal; `endedAt` is null while the consent
 * is given. A yes and then a withdrawal leave revision 2, `agreed` null and both times set.
 */
type Consent = { revision: number; agreed: Agreed | null; at: string | null; endedAt: string | null };
/** Each consent needs those before it. */
export type ConsentName = 'choice' | 'rules' | 'reservations' | 'fare';

const consents = table<Record<ConsentName, Consent>>('family consents');
const none = (): Consent => ({ revision: 0, agreed: null, at: null, endedAt: null });
const consentsOf = ({ id }: Family) =>
  consents.of(id, () => ({ choice: none(), rules: none(), reservations: none(), fare: none() }));

const wallets = table<string>('wallet ids');
export const walletId = (owner: string) => wallets.of(owner, randomUUID);

/**
 * The ids are those of places in the family, not of users. Places that are only reserved are left
 * out.
 */
const acceptedIn = ({ members }: Family) =>
  members.filter(({ user }) => user !== null).map(({ id, label }) => ({ id, label }));

/** On what grounds the owner would agree now; null while something before it is missing. */
function groundsOf(family: Family, name: Exclude<ConsentName, 'choice'>): Agreed | null {
  const { choice, rules, reservations } = consentsOf(family);
  // An earlier consent enters by its revision as well as its content, so choosing the same wallet
  // again after clearing it still counts as a change.
  const grounds = { family_revision: family.revision, choice_revision: choice.revision, ...choice.agreed };
  if (name === 'rules') return choice.agreed && grounds;
  // `holds` and `groundsOf` call each other, but each step asks only about an earlier consent, so
  // this ends at the rules.
  if (!holds(family, 'rules')) return null;
  // The saved rules bring their own `terms_version`, so the returns below must set theirs after
  // this spread.
  const covered = { ...rules.agreed, rule_revision: rules.revision };
  if (name === 'reservations') return { ...covered, terms_version: 'VURO_FAMILY_RESERVATION_APPROVAL_1' };
  if (!holds(family, 'reservations')) return null;
  return {
    ...covered,
    reservation_revision: reservations.revision,
    coverage: 'RESERVED_AMOUNT_ONLY',
    terms_version: 'VURO_FAMILY_FARE_PERMISSION_1',
  };
}

/** Whether what was agreed to is still how things are. */
function holds(family: Family, name: Exclude<ConsentName, 'choice'>): boolean {
  const { agreed } = consentsOf(family)[name];
  const grounds = groundsOf(family, name);
  // Only the keys of the grounds are compared; what the owner chose freely, such as
  // `include_owner` in the rules, isn't held against them. Rules agreed at family revision 1 stop
  // holding when somebody joins and it becomes 2, and the reservations and the fare then lose
  // their grounds as well.
  return (
    agreed !== null &&
    grounds !== null &&
    Object.entries(grounds).every(([key, part]) => isDeepStrictEqual(agreed[key], part))
  );
}

type Wish = { family_id: string; expected: number; agreed: Agreed | null };

/** Changes a consent, if the owner's phone shows the latest: what they see is what they agree to. */
export function decide(user: User, name: ConsentName, { family_id, expected, agreed }: Wish) {
  const family = families.get(family_id);
  // An unknown family and somebody else's get the same answer. It repeats the revision that was
  // sent, so the real one isn't told.
  if (family?.owner !== user.id) return { status: 'NOT_AVAILABLE', revision: expected };
  const consent = consentsOf(family)[name];
  // Withdrawing needs no grounds and no verified address, so `refusalOf` is skipped for it.
  const refusal = agreed && refusalOf(user, family, name, agreed);
  let status = 'DONE';
  // An outdated revision is reported before any refusal: with 1 expected and 2 stored, the answer
  // is `REVISION_CHANGED` and 2. Agreeing again to the same, or withdrawing what isn't given,
  // leaves the revision alone.
  if (expected !== consent.revision) status = 'REVISION_CHANGED';
  else if (refusal) status = refusal;
  else if (isDeepStrictEqual(consent.agreed, agreed)) status = 'NO_CHANGE';
  else change(consent, agreed);
  return { status, revision: consent.revision };
}

function change(consent: Consent, agreed: Agreed | null) {
  // Withdrawals count too. That is what unsettles the consents built on this one.
  consent.revision += 1;
  consent.agreed = agreed;
  if (agreed) consent.at = timestamp();
  consent.endedAt = agreed ? null : timestamp();
}

function refusalOf(owner: User, family: Family, name: ConsentName, agreed: Agreed): string | null {
  if (name === 'choice') return agreed.wallet_id === walletId(owner.id) ? null : 'WALLET_UNAVAILABLE';
  if (!owner.emailVerified) return 'NOT_AVAILABLE';
  // Unlike the wallet choice, which has returned above, the consents from here on need a verified
  // address.
  const grounds = groundsOf(family, name);
  if (name === 'rules') {
    if (!grounds || agreed.wallet_id !== grounds.wallet_id) return 'WALLET_UNAVAILABLE';
    const accepted = acceptedIn(family).map(({ id }) => id);
    // An empty list passes, but an id that is unknown or only invited refuses the whole request.
    if (!agreed.member_ids?.every((id) => accepted.includes(id))) return 'MEMBER_UNAVAILABLE';
  }
  // Missing grounds end as `CONTEXT_CHANGED`, like outdated ones, for instance `rule_revision` 1
  // when the rules are at 2. Lists are compared in order, so `member_ids` must come in the order
  // in which the rules saved them.
  const current =
    grounds && Object.entries(grounds).every(([key, part]) => isDeepStrictEqual(agreed[key], part));
  return current ? null : 'CONTEXT_CHANGED';
}

/** What all answers about one consent begin with. */
function about(user: User, familyId: string) {
  // Throws for whoever doesn't belong to the family, so the callers only have to tell owner from
  // member.
  const family = familyOf(user, familyId);
  const role = roleIn(family, user);
  const answer = {
    user_id: user.id,
    family_id: family.id,
    family_label: family.label,
    server_time: timestamp(),
    role,
    feature_enabled: true,
    email_verified: user.emailVerified,
    settings_available: role === 'OWNER' && user.emailVerified,
  };
  return { family, owns: role === 'OWNER', answer };
}

export function showChoice(user: User, familyId: string) {
  const { family, owns, answer } = about(user, familyId);
  const { revision, agreed } = consentsOf(family).choice;
  const wallet_id = walletId(family.owner);
  return {
    ...answer,
    settings_available: owns,
    revision,
    choice_saved: agreed !== null,
    wallet_collection: owns ? { state: 'AVAILABLE', wallet_id } : null,
    selected_wallet_id: owns ? (agreed?.wallet_id ?? null) : null,
    selected_wallet_available: owns ? agreed?.wallet_id === wallet_id : null,
  };
}

export function showRules(user: User, familyId: string) {
  const { family, owns, answer } = about(user, familyId);
  const { choice, rules } = consentsOf(family);
  const members = acceptedIn(family);
  const saved = rules.agreed;
  const chosen = saved?.member_ids ?? [];
  // Places that are gone are left out and only counted: of three chosen with one gone, two ids are
  // shown and a count of 1.
  const member_ids = chosen.filter((id) => members.some((member) => member.id === id));
  const owner_details = {
    revision: rules.revision,
    family_revision: family.revision,
    choice_revision: choice.revision,
    wallet_available: choice.agreed !== null,
    wallet_id: choice.agreed?.wallet_id ?? null,
    state: saved ? (holds(family, 'rules') ? 'SAVED' : 'REVIEW_REQUIRED') : 'NOT_SAVED',
    members,
    saved_rules: saved && {
      include_owner: saved.include_owner,
      member_ids,
      unavailable_member_count: chosen.length - member_ids.length,
      shortfall_policy: saved.shortfall_policy,
      terms_version: saved.terms_version,
    },
  };
  return { ...answer, owner_details: owns ? owner_details : null };
}

/** What is set aside in the owner's wallet for rides that aren't settled yet. */
export type Reserved = { reserved_cents: number; reserved_count: number };

export function showApproval(
  user: User,
  familyId: string,
  name: 'reservations' | 'fare',
  reserved?: Reserved,
) {
  const { family, owns, answer } = about(user, familyId);
  const { revision, agreed, at, endedAt } = consentsOf(family)[name];
  // Without grounds `chosen` is undefined, which makes `review` and `available_cents` null.
  const { member_ids: chosen, ...grounds } = groundsOf(family, name) ?? {};
  const members = acceptedIn(family)
    .filter(({ id }) => chosen?.includes(id))
    .toSorted((one, other) => (one.id < other.id ? -1 : 1));
  // Revision 0 means that it was never approved; a higher one without an agreement means that it
  // was taken back.
  const stopped = revision > 0 ? 'REVOKED' : 'NOT_APPROVED';
  const state = agreed ? (holds(family, name) ? 'APPROVED' : 'REVIEW_REQUIRED') : stopped;
  const review = chosen ? { ...grounds, members } : null;
  // A wallet that is below zero has nothing to give.
  const available_cents = review && Math.max(0, balanceOf(walletOf({ id: family.owner })));
  return {
    ...answer,
    family_active: true,
    approval_status: owns ? state : 'OWNER_MANAGED',
    owner_details: owns
      ? {
          revision,
          approved_at: at,
          revoked_at: endedAt,
          review,
          ...(reserved && { ...reserved, available_cents }),
        }
      : null,
  };
}

/** The revision of the owner's consent by which the wallet may do this for that traveller's ride; null without one. */
export function permissionFor(family: Family, traveller: User, name: 'reservations' | 'fare'): number | null {
  if (!holds(family, name)) return null;
  const { revision, agreed } = consentsOf(family)[name];
  // The rules name places, so a member is found by their place. A traveller without one is judged
  // by `include_owner`, so callers must pass somebody who belongs to the family.
  const place = family.members.find(({ user }) => user === traveller.id);
  const covered = place ? agreed?.member_ids?.includes(place.id) : agreed?.include_owner === true;
  return covered ? revision : null;
}

/** Its owner agrees to everything, for everybody. */
export function agreeToAll(family: Family) {
  // The order matters, as each `change` raises a revision that the next `groundsOf` reads. Out of
  // order it would return null, and `change` would record a withdrawal. None of the checks in
  // `decide` are made here.
  const { choice, rules, reservations, fare } = consentsOf(family);
  change(choice, { wallet_id: walletId(family.owner) });
  change(rules, {
    ...groundsOf(family, 'rules'),
    include_owner: true,
    member_ids: acceptedIn(family)
      .map(({ id }) => id)
      .toSorted(),
    shortfall_policy: 'OWNER_FULL',
    terms_version: 'VURO_FAMILY_SPENDING_RULES_1',
  });
  change(reservations, groundsOf(family, 'reservations'));
  change(fare, groundsOf(family, 'fare'));
}
