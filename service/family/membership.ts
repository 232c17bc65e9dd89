/*
 * Lists a rider's families and invitations, and carries out the changes to who belongs to them.
 * `changeMembership` checks the request and lets its inner `decide` pick the case; inviting,
 * answering and freeing a place have functions of their own. Changes to the places go through
 * `changePeople`, which raises the family's revision only when the people who joined differ. Once
 * a request is well formed, whatever stands in its way is told as a status, not thrown.
 */
import { literal, maxLength, minLength, pipe, strictObject, string, trim, uuid, variant } from 'valibot';
import { timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { email } from '../fields.ts';
import type { User } from '../world.ts';
import {
  changePeople,
  type Family,
  families,
  foundFamily,
  isOf,
  type Member,
  mostMembers,
  ownFamily,
  placeFor,
  roleIn,
} from './families.ts';

export const membershipContract = 'VURO_FAMILY_MEMBERSHIP_1';
const mostShown = 100;

/** What joining a family doesn't do. */
const without = {
  billing_integrated: false,
  trip_access_integrated: false,
  notification_delivery_integrated: false,
};

const id = pipe(string(), uuid());
const label = pipe(string(), trim(), minLength(1), maxLength(60));
const decision = strictObject({ family_id: id, member_id: id, confirmed: literal(true) });
const Change = variant('action', [
  strictObject({ action: literal('CREATE'), payload: strictObject({ label }) }),
  strictObject({
    action: literal('INVITE'),
    payload: strictObject({ family_id: id, label, email }),
  }),
  ...(['ACCEPT', 'DECLINE', 'REVOKE', 'REMOVE', 'LEAVE'] as const).map((action) =>
    strictObject({ action: literal(action), payload: decision }),
  ),
  strictObject({
    action: literal('DELETE'),
    payload: strictObject({ family_id: id, confirmed: literal(true) }),
  }),
]);

/**
 * `user` is taken out of the place, so a member's user id doesn't leave here; what remains of it
 * is whether the place is taken.
 */
const shown = ({ user, ...place }: Member, toOwner: boolean) => ({
  ...place,
  email: toOwner ? place.email : null,
  status: user ? 'ACCEPTED' : 'PENDING',
});

/** The rider's families, and those that invite them. Members see nobody else's place. */
export function membershipOf(user: User) {
  const own = [...families.values()].filter(isOf(user));
  // An invitation is tied to an address alone, so it is shown only to somebody whose address is
  // verified.
  const invited = user.emailVerified
    ? [...families.values()].flatMap((family) =>
        family.owner === user.id
          ? []
          : family.members
              .filter((place) => !place.user && place.email === user.email)
              .map((place) => ({ family, place })),
      )
    : [];
  return {
    contract: membershipContract,
    user_id: user.id,
    server_time: timestamp(),
    ...without,
    member_limit: mostMembers,
    feature_enabled: true,
    membership_commands_available: true,
    email_verified: user.emailVerified,
    families_has_more: own.length > mostShown,
    invitations_has_more: invited.length > mostShown,
    families: own.slice(0, mostShown).map((family) => {
      // Members get only their own place, though `occupied_slots` still counts all of them,
      // pending ones included.
      const owns = family.owner === user.id;
      return {
        id: family.id,
        label: family.label,
        role: roleIn(family, user),
        revision: family.revision,
        created_at: family.created_at,
        occupied_slots: family.members.length,
        members: family.members
          .filter((place) => owns || place.user === user.id)
          .map((place) => shown(place, owns)),
      };
    }),
    invitations: invited.slice(0, mostShown).map(({ family, place }) => ({
      id: place.id,
      family_id: family.id,
      family_label: family.label,
      label: place.label,
      created_at: place.created_at,
      status: 'PENDING',
    })),
  };
}

type Outcome = { status: string; family_id: string | null; member_id: string | null };
const outcome = (status: string, family: Family | null = null, place?: Pick<Member, 'id'>): Outcome => ({
  status,
  family_id: family?.id ?? null,
  member_id: place?.id ?? null,
});
/**
 * Carries no ids, so that an unknown family and one the user has no say in look the same.
 */
const notAvailable = outcome('NOT_AVAILABLE');

export function changeMembership(user: User, sent: Record<string, unknown>) {
  // Only these two keys are picked, because the strict schemas would refuse whatever else the
  // request holds.
  const { action, payload } = read(Change, { action: sent.action, payload: sent.payload });
  return { action, ...without, ...decide() };

  function decide(): Outcome {
    if (action === 'CREATE') {
      // A rider owns one family at most. Creating another answers with the one there is, and the
      // new label is ignored.
      const known = ownFamily(user);
      return known ? outcome('ALREADY_EXISTS', known) : outcome('APPLIED', foundFamily(user, payload.label));
    }
    const family = families.get(payload.family_id);
    if (!family) return notAvailable;
    if (action === 'INVITE') return invite(user, family, payload);
    if (action === 'DELETE') {
      if (family.owner !== user.id) return notAvailable;
      families.delete(family.id);
      return outcome('APPLIED', family);
    }
    const place = family.members.find((member) => member.id === payload.member_id);
    if (action === 'ACCEPT' || action === 'DECLINE') return answer(user, family, place, action);
    // The owner has no place among the members and so can't leave, only delete the family.
    if (action === 'LEAVE') return place?.user === user.id ? free(family, place) : notAvailable;
    if (family.owner !== user.id) return notAvailable;
    // `REVOKE` fits only a pending place and `REMOVE` only a taken one. If an invitation is
    // accepted just before the owner revokes it, the answer is `NO_CHANGE` and the member stays.
    const stands = place && (action === 'REMOVE') === (place.user !== null);
    return stands ? free(family, place) : outcome('NO_CHANGE', family, { id: payload.member_id });
  }
}

function free(family: Family, place: Member) {
  // Freeing a pending place keeps the family's revision and with it the owner's consents; freeing
  // a taken one raises it.
  changePeople(
    family,
    family.members.filter((other) => other !== place),
  );
  return outcome('APPLIED', family, place);
}

function invite(owner: User, family: Family, { label, email }: { label: string; email: string }) {
  if (family.owner !== owner.id) return notAvailable;
  if (!owner.emailVerified) return outcome('EMAIL_VERIFICATION_REQUIRED', family);
  if (email === owner.email) return outcome('CANNOT_INVITE_SELF', family);
  if (family.members.some((place) => place.email === email)) return outcome('ALREADY_INVITED', family);
  // Pending places count as well: one member and three open invitations already fill the four.
  if (family.members.length >= mostMembers) return outcome('LIMIT_REACHED', family);
  const place = placeFor(email, label);
  changePeople(family, [...family.members, place]);
  return outcome('APPLIED', family, place);
}

function answer(user: User, family: Family, place: Member | undefined, action: 'ACCEPT' | 'DECLINE') {
  // Comes before the look at the place and names no family, so an unverified user doesn't learn
  // whether the invitation exists.
  if (!user.emailVerified) return outcome('EMAIL_VERIFICATION_REQUIRED');
  if (!place || place.email !== user.email) return notAvailable;
  if (place.user) return outcome('ALREADY_ACCEPTED', family, place);
  if (action === 'DECLINE') return free(family, place);
  // Reached by somebody who already belongs to the family in another way, since this place is
  // still free. It keeps them from taking two.
  if (isOf(user)(family)) return outcome('ALREADY_MEMBER', family, place);
  // Must be a copy. Writing the user into `place` itself would change the old list too,
  // `changePeople` would see no difference, and the revision would stay as it was.
  const member = { ...place, user: user.id, updated_at: timestamp() };
  changePeople(
    family,
    family.members.map((other) => (other === place ? member : other)),
  );
  return outcome('APPLIED', family, place);
}
