import { Box } from '../../../ui/base/Box';
import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { tones } from '../../../ui/base/tokens';
import { IconTile } from '../../../ui/IconTile';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { MenuGroup, MenuRow } from '../../../ui/kits/riderMenuKit';
import { Pill } from '../../../ui/Pill';
import { Avatar } from '../../../ui/page/layout';
import { FamilyHubPage } from './FamilyHubPage';
import { farewells } from './familyPages';
import type { FamilyInvitation, FamilyMember, FamilyProfile } from './membership';
import type { FamilyHub } from './useFamily';

export const ChooseFamily = ({ hub }: { hub: FamilyHub }) => (
  <FamilyHubPage hub={hub}>
    <Txt>Choose the family profile you want to view.</Txt>
    <MenuGroup>
      {hub.membership?.families.map(({ id, label, role }, at, all) => (
        <MenuRow
          key={id}
          icon="users"
          title={label}
          label={`Open family ${label}`}
          detail={role === 'OWNER' ? 'You own this profile' : 'Accepted member'}
          last={at === all.length - 1}
          onPress={() => hub.onSelect(id)}
        />
      ))}
    </MenuGroup>
  </FamilyHubPage>
);

type MemberProps = { hub: FamilyHub; family: FamilyProfile; member: FamilyMember };

export function MemberDetails({ hub, family, member }: MemberProps) {
  const { id: memberId, status, label, email } = member;
  const invited = status === 'PENDING';
  const action = family.role === 'MEMBER' ? 'LEAVE' : invited ? 'REVOKE' : 'REMOVE';
  return (
    <FamilyHubPage
      hub={hub}
      footer={
        <FundingButton
          danger
          title={farewells[action]}
          disabled={!hub.canWrite}
          onPress={() => hub.onOpen({ type: 'confirm', action, familyId: family.id, memberId })}
        />
      }
    >
      <Box border={tones.menu.line}>
        <Avatar name={label} size={56} />
        <Pill mood={invited ? 'warn' : 'good'} text={invited ? 'Pending acceptance' : 'Accepted'} />
        <Txt as="heading" header>
          {label}
        </Txt>
        {email ? <Txt selectable>{email}</Txt> : null}
        <Txt as="small" muted>
          {family.label}
        </Txt>
      </Box>
      <Notice
        icon="info"
        text={
          invited
            ? 'This invitation is saved. No message has been sent. The invited rider can sign in with this verified email and open Family profile to accept it.'
            : 'This is an accepted membership. It does not grant payment access or trip tracking.'
        }
      />
    </FamilyHubPage>
  );
}

export function InvitationDetails({ hub, invitation }: { hub: FamilyHub; invitation: FamilyInvitation }) {
  const subject = { familyId: invitation.family_id, memberId: invitation.id };
  const payload = { family_id: subject.familyId, member_id: subject.memberId, confirmed: true } as const;
  return (
    <FamilyHubPage
      hub={hub}
      footer={
        <>
          <FundingButton
            title="Accept invitation"
            busy={hub.change.busy}
            disabled={!hub.can('ACCEPT', subject)}
            final
            onPress={() => hub.onRequest({ action: 'ACCEPT', payload })}
          />
          <FundingButton
            danger
            title="Decline invitation"
            disabled={!hub.canWrite}
            onPress={() => hub.onOpen({ type: 'confirm', action: 'DECLINE', ...subject })}
          />
        </>
      }
    >
      <Box border={tones.menu.line}>
        <IconTile icon="users" size={56} />
        <Pill mood="warn" text="Pending" />
        <Txt as="heading" header>
          {`Join ${invitation.family_label}?`}
        </Txt>
        <Txt>{`You’ll join as ${invitation.label}.`}</Txt>
      </Box>
      <Txt>
        Accepting adds your rider account to this family. The owner will be able to see your family membership
        and remove it.
      </Txt>
      <Notice
        icon="info"
        text="Membership does not authorise cards or wallets, share live location or include personal trips in family history."
      />
    </FamilyHubPage>
  );
}
