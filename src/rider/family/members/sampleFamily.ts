/*
 * Holds one sound membership in two forms, as the app keeps it and as the service answers. Both
 * forms share the same families and invitations, so reading the answer must give the membership.
 * Copy an object before changing it, as the samples are shared.
 */
import type { FamilyInvitation, FamilyMembership, FamilyProfile } from './membership';

// A family of three for tests and pictures.

const at = '2027-03-01T10:00:00.000Z';
/**
 * Makes a uuid from a single digit: 3 gives one that starts with 30000000. Two digits would make
 * its first group too long.
 */
const id = (n: number) => `${n}0000000-0000-4000-8000-000000000000`;
const times = { created_at: at, updated_at: at };

export const lebo = {
  ...times,
  id: id(1),
  label: 'Lebo',
  email: 'lebo@example.com',
  status: 'ACCEPTED' as const,
};
export const sipho = {
  ...times,
  id: id(2),
  label: 'Sipho',
  email: 'sipho@example.com',
  status: 'PENDING' as const,
};

export const ownFamily: FamilyProfile = {
  id: id(3),
  label: 'Mokoena family',
  role: 'OWNER',
  revision: 3,
  created_at: at,
  occupied_slots: 2,
  members: [lebo, sipho],
};
/**
 * Three slots are taken but one member is listed, without an address, as a member may see no more.
 */
export const joinedFamily: FamilyProfile = {
  ...{ ...ownFamily, id: id(4), label: 'Dlamini household', role: 'MEMBER', occupied_slots: 3 },
  members: [{ ...lebo, id: id(5), label: 'Thandi', email: null }],
};
/**
 * Its family is neither of the two above. An invitation to the rider's own family would make the
 * answer invalid.
 */
export const invitation: FamilyInvitation = {
  id: id(6),
  family_id: id(7),
  family_label: 'Naidoo family',
  label: 'Thandi',
  created_at: at,
  status: 'PENDING',
};

export const membership: FamilyMembership = {
  userId: 'u1',
  enabled: true,
  emailVerified: true,
  families: [ownFamily, joinedFamily],
  familiesHasMore: false,
  invitations: [invitation],
  invitationsHasMore: false,
};

/** The same as the service says it. */
export const membershipAnswer = {
  ok: true,
  contract: 'VURO_FAMILY_MEMBERSHIP_1',
  user_id: 'u1',
  server_time: at,
  billing_integrated: false,
  trip_access_integrated: false,
  notification_delivery_integrated: false,
  member_limit: 4,
  feature_enabled: true,
  membership_commands_available: true,
  email_verified: true,
  families_has_more: false,
  invitations_has_more: false,
  families: membership.families,
  invitations: membership.invitations,
};
