import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { shared } from '../../../ui/base/tokens';
import { IconTile } from '../../../ui/IconTile';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { FamilyHubPage } from './FamilyHubPage';
import { type FamilyPage, type Farewell, farewells, findSubject, isPossible } from './familyPages';
import type { FamilyMembership } from './membership';
import type { FamilyHub } from './useFamily';

const consequences: Readonly<Record<Farewell, string>> = {
  DELETE:
    'This detaches the family’s members and revokes its pending invitations. Personal rider accounts, payment methods, active or scheduled personal rides and receipts are kept. Any saved Family wallet choice is cleared and Family reports become unavailable. Current-trip sharing through this profile ends. Family billing is not active.',
  DECLINE:
    'This invitation will be declined. You will not join the family. You can ask the owner for a new invitation later.',
  LEAVE:
    'You will leave this family. Your personal rider account, trips, payment methods and receipts are kept. Current-trip sharing through this membership ends.',
  REVOKE:
    'This pending invitation will be revoked and its reserved place released. The rider will not be able to accept this invitation.',
  REMOVE:
    'This member will be detached from this family and their place released. Their personal account, trips, payment methods and receipts are kept. Current-trip sharing through this membership ends.',
};

type Props = {
  hub: FamilyHub;
  page: Extract<FamilyPage, { type: 'confirm' }>;
  membership: FamilyMembership;
};

export function FamilyConfirmation({ hub, page, membership }: Props) {
  const { action, familyId, memberId = '' } = page;
  const { family, member, invitation } = findSubject(membership, page);
  const possible = isPossible(membership, action, page);
  const subject =
    action === 'DECLINE'
      ? invitation?.family_label
      : (action === 'LEAVE' || action === 'DELETE' ? family : member)?.label;
  const request =
    action === 'DELETE'
      ? ({ action, payload: { family_id: familyId, confirmed: true } } as const)
      : ({ action, payload: { family_id: familyId, member_id: memberId, confirmed: true } } as const);
  return (
    <FamilyHubPage
      hub={hub}
      footer={
        <>
          <FundingButton
            danger
            title={farewells[action]}
            label={`Confirm ${farewells[action].toLowerCase()}`}
            busy={hub.change.busy}
            disabled={!hub.canWrite || !possible}
            final
            onPress={() => hub.onRequest(request)}
          />
          <FundingButton
            secondary
            title={action === 'DELETE' ? 'Keep family profile' : 'Go back'}
            onPress={hub.onBack}
          />
        </>
      }
    >
      <IconTile
        icon={action === 'DELETE' ? 'trash' : 'users'}
        size={64}
        color={shared.bad.ink}
        fill={shared.bad.fill}
      />
      <Txt as="heading" header>{`${farewells[action]}?`}</Txt>
      {subject ? <Txt as="value">{subject}</Txt> : null}
      {possible ? <Txt>{consequences[action]}</Txt> : null}
      <Notice
        mood="bad"
        text={
          possible ? '' : 'This action is no longer available. Go back and refresh your family information.'
        }
      />
    </FamilyHubPage>
  );
}
