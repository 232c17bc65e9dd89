/*
 * Defines what a valid membership answer is and reads one from the service. The small rules for
 * labels and addresses serve typed text as well as the schemas, so both agree. readFamily sends
 * the request, checks the whole answer, renames its fields for the app and makes sure that it is
 * about the expected rider. One broken rule refuses the entire answer, so callers never get part
 * of a family.
 */
import * as v from 'valibot';
import { beginActOf } from '../../../core/act';
import { readAnswer, time } from '../../../core/answers';
import type { ApiClient } from '../../../core/apiClient';
import { ApiError } from '../../../core/apiError';
import { uuid } from '../familyBooking';

export const contract = 'VURO_FAMILY_MEMBERSHIP_1';
export const invalidResponse = 'FAMILY_RESPONSE_INVALID';
export const mostMembers = 4;

/**
 * Everything below the space in the character table, such as tab and line break, and the delete
 * character.
 */
const isControl = (character: string) => character < ' ' || character === '\x7f';
export function validFamilyLabel(text: string): boolean {
  const { length } = text.trim();
  return length > 0 && length <= 60 && ![...text].some(isControl);
}
export function validFamilyEmail(text: string): boolean {
  const email = text.trim();
  return email.length <= 254 && /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email);
}

/**
 * These only check and hand the text on as it is: 'Home ' passes and keeps its space. What is sent
 * has to meet the stricter rules in membershipChanges.
 */
export const label = v.pipe(v.string(), v.check(validFamilyLabel));
export const email = v.pipe(v.string(), v.check(validFamilyEmail));
const isTrue = v.literal(true);

/** Being in a family alone gives nobody access to another's money or trips. */
export const without = {
  billing_integrated: v.literal(false),
  trip_access_integrated: v.literal(false),
  notification_delivery_integrated: v.literal(false),
};

const place = { id: uuid, label, created_at: time, updated_at: time };
const profile = {
  id: uuid,
  label,
  revision: v.pipe(v.number(), v.safeInteger(), v.minValue(1)),
  created_at: time,
  /** Places that are taken or kept for somebody who is invited. */
  occupied_slots: v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(mostMembers)),
};
/**
 * A set drops repeated ids: for a, b, a it holds 2 against 3 items, which fails. An empty list
 * passes.
 */
const unique = <T extends { id: string }>(items: T[]) =>
  new Set(items.map(({ id }) => id)).size === items.length;

/**
 * The role decides how much is shown. An owner sees each place, so the members must add up to
 * occupied_slots. A member sees just their own entry without its address, so a count of 3 beside
 * one entry is sound, but 0 is not.
 */
const family = v.variant('role', [
  v.pipe(
    v.object({
      ...profile,
      role: v.literal('OWNER'),
      members: v.pipe(
        v.array(v.object({ ...place, email, status: v.picklist(['PENDING', 'ACCEPTED']) })),
        v.check(unique),
      ),
    }),
    v.check(({ members, occupied_slots }) => members.length === occupied_slots),
  ),
  v.pipe(
    v.object({
      ...profile,
      role: v.literal('MEMBER'),
      // Whom else the owner has let in is not for members to know.
      members: v.strictTuple([v.object({ ...place, email: v.null(), status: v.literal('ACCEPTED') })]),
    }),
    v.check(({ occupied_slots }) => occupied_slots > 0),
  ),
]);
export type FamilyProfile = v.InferOutput<typeof family>;
export type FamilyMember = FamilyProfile['members'][number];

const invitation = v.object({
  id: uuid,
  family_id: uuid,
  family_label: label,
  label,
  created_at: time,
  status: v.literal('PENDING'),
});
export type FamilyInvitation = v.InferOutput<typeof invitation>;

const upTo100 = <S extends v.GenericSchema>(item: S) => v.pipe(v.array(item), v.maxLength(100));
/**
 * The checks run on the service's field names, so they have to stay before the transform that
 * renames them.
 */
const membership = v.pipe(
  v.object({
    ok: isTrue,
    contract: v.literal(contract),
    user_id: v.string(),
    server_time: time,
    ...without,
    member_limit: v.literal(mostMembers),
    feature_enabled: v.boolean(),
    membership_commands_available: v.boolean(),
    email_verified: v.boolean(),
    families_has_more: v.boolean(),
    invitations_has_more: v.boolean(),
    families: v.pipe(upTo100(family), v.check(unique)),
    invitations: v.pipe(upTo100(invitation), v.check(unique)),
  }),
  v.check((it) => it.membership_commands_available === it.feature_enabled),
  v.check((it) => it.email_verified || it.invitations.length === 0),
  v.check(({ families, invitations }) => {
    // With no owned family, own[0]?.id is undefined, which no invitation's family_id equals, so
    // the second half then lets every invitation pass.
    const own = families.filter(({ role }) => role === 'OWNER');
    return own.length <= 1 && !invitations.some(({ family_id }) => family_id === own[0]?.id);
  }),
  v.transform((it) => ({
    userId: it.user_id,
    enabled: it.feature_enabled,
    emailVerified: it.email_verified,
    families: it.families,
    familiesHasMore: it.families_has_more,
    invitations: it.invitations,
    invitationsHasMore: it.invitations_has_more,
  })),
);
/** The families of one rider, and those that invite them. */
export type FamilyMembership = v.InferOutput<typeof membership>;

export async function readFamily(
  api: Pick<ApiClient, 'request' | 'epoch' | 'session'>,
  owner: string,
): Promise<FamilyMembership> {
  const failure = () => new ApiError(invalidResponse);
  // This comes before the request, and its check after the answer is back but before any of it is
  // read. Keep that order, as the wait lies in between.
  const act = beginActOf(api, owner);
  const answer = await api.request('/v1/me/family');
  act.check();
  const family = readAnswer(membership, answer, failure);
  // A well-formed answer about another rider fails with the same error as a malformed one.
  if (family.userId !== owner) throw failure();
  return family;
}
