/*
 * Describes the family pages as plain data, and answers what a page is called, whom it is about
 * and whether a change can still be made. Pages and changes carry ids alone, and findSubject
 * resolves them against the latest membership. isPossible builds on that lookup, so its answer
 * follows the membership that it is given. Nothing here keeps state.
 */
import type { FamilyInvitation, FamilyMember, FamilyMembership, FamilyProfile } from './membership';
import type { FamilyAction } from './membershipChanges';

/** What leaves a family or lets somebody go is confirmed on a page of its own. */
export type Farewell = Exclude<FamilyAction, 'CREATE' | 'INVITE' | 'ACCEPT'>;

/**
 * The ids in this list make up the FamilyTool type, so a new entry also widens the pages and
 * whatever branches on a tool.
 */
export const familyTools = [
  { id: 'payments', title: 'Manage Payments', icon: 'wallet', text: 'Owner wallet controls' },
  { id: 'method', title: 'Family Payment Method', icon: 'paymentCard', text: 'Review saved choice' },
  { id: 'ride', title: 'Monitor Ride', icon: 'pin', text: 'Current rides shared by permission' },
  { id: 'history', title: 'Monitor Ride History', icon: 'trips', text: 'Shared Family bookings' },
  { id: 'spending', title: 'Monitor Spending', icon: 'chartBars', text: 'Monthly recorded fares' },
] as const;
export type FamilyTool = (typeof familyTools)[number]['id'];

export type FamilyPage =
  | { type: 'root' }
  | { type: 'choose' }
  | { type: 'create' }
  | { type: 'invite' | 'invite-review'; familyId: string }
  | { type: 'member'; familyId: string; memberId: string }
  | { type: 'invitation'; invitationId: string }
  | { type: 'confirm'; action: Farewell; familyId: string; memberId?: string }
  | { type: 'tool'; tool: FamilyTool; familyId: string };

/**
 * Tool and confirm pages are missing here because their titles depend on the tool or the action.
 */
const titles = {
  root: 'Family profile',
  create: 'Create family profile',
  choose: 'Your family profiles',
  invite: 'Invite member',
  'invite-review': 'Review invitation',
  member: 'Member details',
  invitation: 'Family invitation',
};
export const farewells: Readonly<Record<Farewell, string>> = {
  DECLINE: 'Decline invitation',
  REVOKE: 'Revoke invitation',
  REMOVE: 'Remove member',
  LEAVE: 'Leave family',
  DELETE: 'Delete family profile',
};

export function familyPageTitle(page: FamilyPage): string {
  if (page.type === 'tool') return familyTools.find(({ id }) => id === page.tool)?.title ?? '';
  // A confirm page asks its action as a question: REVOKE gives 'Revoke invitation?'.
  return page.type === 'confirm' ? `${farewells[page.action]}?` : titles[page.type];
}

/** The family that the first page shows. */
export function familyShown(families: readonly FamilyProfile[], chosen: string): FamilyProfile | undefined {
  // A chosen id that matches no family, perhaps one that was left since, falls back to the family
  // that the rider owns, then to the first. An empty list gives undefined.
  return (
    families.find(({ id }) => id === chosen) ?? families.find(({ role }) => role === 'OWNER') ?? families[0]
  );
}

export type Subject = { familyId?: string; memberId?: string };
type Found = { family?: FamilyProfile; member?: FamilyMember; invitation?: FamilyInvitation };

/** Whom a page or a change is about, as it is now. */
export function findSubject(
  { families, invitations }: FamilyMembership,
  { familyId, memberId }: Subject,
): Found {
  const family = families.find(({ id }) => id === familyId);
  // For an invitation to the rider, memberId holds the invitation's id. It counts only together
  // with its family's id, and is found even if that family isn't among the rider's own.
  return {
    family,
    member: family?.members.find(({ id }) => id === memberId),
    invitation: invitations.find(({ id, family_id }) => id === memberId && family_id === familyId),
  };
}

/** Whether a change is still possible, by all that is known of the rider's families. */
export function isPossible(membership: FamilyMembership, action: FamilyAction, subject: Subject): boolean {
  const { emailVerified, families } = membership;
  const { family, member, invitation } = findSubject(membership, subject);
  const owns = family?.role === 'OWNER';
  switch (action) {
    case 'CREATE':
      // A rider can own one family at most, but may belong to others and still create one.
      return !families.some(({ role }) => role === 'OWNER');
    case 'INVITE':
      // Pending invitations take up slots too: with 2 accepted and 2 pending the family is full.
      return owns && family.occupied_slots < 4 && emailVerified;
    case 'ACCEPT':
    case 'DECLINE':
      return emailVerified && invitation !== undefined;
    // REVOKE and REMOVE exclude each other by status. Once an invitation is accepted, a page that
    // was opened to revoke it is out of date.
    case 'REVOKE':
      return owns && member?.status === 'PENDING';
    case 'REMOVE':
      return owns && member?.status === 'ACCEPTED';
    // An owner can't leave, only delete the family. In a joined family the one member listed is
    // the rider.
    case 'LEAVE':
      return family?.role === 'MEMBER' && member !== undefined;
    case 'DELETE':
      return owns;
  }
}
