/*
 * Turns the hub's current page into the component that shows it. Pages that need no loaded
 * membership here are settled first, then those that do. A page holds only ids, so whoever has
 * gone from the membership meanwhile ends up at NoLonger instead of being shown from old data.
 */
import { FamilyConfirmation } from './FamilyConfirmation';
import { CreateFamily, InviteMember } from './FamilyForms';
import { FamilyHubPage, NoLonger } from './FamilyHubPage';
import { ChooseFamily, InvitationDetails, MemberDetails } from './FamilyPeople';
import { FamilyRoot } from './FamilyRoot';
import { FamilyToolPage } from './FamilyToolPage';
import { findSubject } from './familyPages';
import type { FamilyHub } from './useFamily';

/** The open page. The family or member that it is about is looked up each time, as they are now. */
export function FamilyView(hub: FamilyHub) {
  const { page, membership } = hub;
  if (page.type === 'create') return <CreateFamily hub={hub} />;
  if (page.type === 'choose') return <ChooseFamily hub={hub} />;
  if (page.type === 'tool') return <FamilyToolPage hub={hub} page={page} />;
  if (page.type === 'root') return <FamilyRoot hub={hub} />;
  // From here on the page needs the membership, which is null until it has loaded, so this check
  // must stay above the lookups.
  if (!membership) return <FamilyHubPage hub={hub}>{null}</FamilyHubPage>;

  if (page.type === 'confirm') return <FamilyConfirmation hub={hub} page={page} membership={membership} />;
  if (page.type === 'invitation') {
    const invitation = membership.invitations.find(({ id }) => id === page.invitationId);
    return invitation ? <InvitationDetails hub={hub} invitation={invitation} /> : <NoLonger hub={hub} />;
  }
  const { family, member } = findSubject(membership, page);
  if (page.type === 'member' && family && member)
    return <MemberDetails hub={hub} family={family} member={member} />;
  // A member page whose member is gone must not fall through to the invitation form, hence the
  // check of the type. Only an owner can invite.
  if (page.type !== 'member' && family?.role === 'OWNER')
    return <InviteMember hub={hub} family={family} reviewing={page.type === 'invite-review'} />;
  return <NoLonger hub={hub} />;
}
