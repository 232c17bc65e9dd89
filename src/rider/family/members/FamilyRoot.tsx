import { View } from 'react-native';
import { Box } from '../../../ui/base/Box';
import { Notice } from '../../../ui/base/Notice';
import { Row, type RowLook } from '../../../ui/base/Row';
import { Segments } from '../../../ui/base/Segments';
import { Txt } from '../../../ui/base/Txt';
import { shared, tones } from '../../../ui/base/tokens';
import { Empty } from '../../../ui/Empty';
import { Icon } from '../../../ui/Icon';
import { IconTile } from '../../../ui/IconTile';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { MenuGroup, MenuRow } from '../../../ui/kits/riderMenuKit';
import { WalletPart } from '../../../ui/kits/walletKit';
import { Avatar } from '../../../ui/page/layout';
import { FamilyHead } from '../familyKit';
import { FamilyHubPage } from './FamilyHubPage';
import { familyTools } from './familyPages';
import { type FamilyMember, type FamilyProfile, mostMembers } from './membership';
import type { FamilyHub } from './useFamily';

/** The rider's family, and the invitations of others. */
export function FamilyRoot({ hub }: { hub: FamilyHub }) {
  const { membership, state, draft, family } = hub;
  const loaded = state === 'ready' && membership !== null;
  const count = loaded ? ` (${membership.invitations.length})` : '';
  return (
    <FamilyHubPage
      hub={hub}
      footer={
        draft.tab === 'families' && family?.role === 'OWNER' ? (
          <FundingButton
            title="Invite member"
            label="Invite a family member"
            disabled={!hub.can('INVITE', { familyId: family.id })}
            onPress={() => hub.onOpen({ type: 'invite', familyId: family.id })}
          />
        ) : draft.tab === 'families' && !family && loaded ? (
          <FundingButton
            title="Create family profile"
            disabled={!hub.canWrite}
            onPress={() => hub.onOpen({ type: 'create' })}
          />
        ) : null
      }
    >
      <Segments
        look="underline"
        value={draft.tab}
        onChange={(tab) => hub.onDraft({ tab })}
        options={[
          { id: 'families', title: 'My family', label: 'My family profiles' },
          { id: 'invitations', title: `Invitations${count}`, label: 'Family invitations' },
        ]}
      />
      {draft.tab === 'invitations' ? (
        <Invitations {...hub} loaded={loaded} />
      ) : family ? (
        <Family {...hub} family={family} />
      ) : loaded ? (
        <NoFamily />
      ) : null}
      {membership?.familiesHasMore ? (
        <Txt as="small" muted>
          The first 100 family profiles are shown.
        </Txt>
      ) : null}
      {membership ? (
        <FundingButton
          secondary
          title="Refresh family information"
          busy={state === 'loading'}
          disabled={hub.change.busy}
          onPress={hub.onRefresh}
        />
      ) : null}
      {draft.tab === 'families' && family?.role === 'OWNER' && !membership?.emailVerified ? (
        <FundingButton secondary title="Open personal profile" onPress={hub.onAccount} />
      ) : null}
    </FamilyHubPage>
  );
}

/** How somebody stands to the family. */
const standing = (color: string): RowLook => ({ value: { color, fontSize: 13 } });

function Family({ family, ...hub }: FamilyHub & { family: FamilyProfile }) {
  const owns = family.role === 'OWNER';
  const verified = hub.membership?.emailVerified ?? true;
  const others = hub.membership?.families ?? [];
  const own = family.members[0];
  return (
    <>
      <FamilyHead icon="users" standing={owns ? 'Profile owner' : 'Member'} family={family.label}>
        <View>
          <Txt>{`${family.occupied_slots} of ${mostMembers} additional-member slots in use`}</Txt>
          <Txt as="small" muted>
            Pending invitations reserve a place.
          </Txt>
        </View>
        {others.length > 1 ? (
          <FundingButton
            secondary
            title="Switch family profile"
            onPress={() => hub.onOpen({ type: 'choose' })}
          />
        ) : null}
      </FamilyHead>

      <WalletPart title="Family members">
        <MenuGroup>
          <Row
            title={owns ? 'You' : 'Profile owner'}
            detail="Family owner"
            lead={<IconTile icon="user" size={40} />}
            value="Owner"
            look={standing(shared.deepAccent)}
            last={!family.members.length}
          />
          {family.members.map((member: FamilyMember, at) => (
            <Row
              key={member.id}
              label={`View family member ${member.label}`}
              title={owns ? member.label : `You · ${member.label}`}
              detail={[member.email, member.status === 'PENDING' ? 'Awaiting acceptance' : 'Family member']
                .filter(Boolean)
                .join('\n')}
              lead={<Avatar name={member.label} size={40} />}
              value={member.status === 'ACCEPTED' ? 'Accepted' : 'Pending'}
              look={standing(shared[member.status === 'ACCEPTED' ? 'good' : 'warn'].ink)}
              end={<Icon name="chevron" size={17} color={tones.menu.muted} />}
              last={at === family.members.length - 1}
              onPress={() => hub.onOpen({ type: 'member', familyId: family.id, memberId: member.id })}
            />
          ))}
        </MenuGroup>
        {family.members.length ? null : (
          <Txt muted>
            <Txt as="value">No additional members yet</Txt>
            {'\nInvite up to four people to join your family.'}
          </Txt>
        )}
        {owns && family.occupied_slots === mostMembers ? (
          <Txt as="small" muted>
            All four slots are reserved. You can revoke a pending invitation or remove a member to free a
            place.
          </Txt>
        ) : null}
        {owns && !verified ? (
          <Notice icon="info" text="Verify your account email before inviting members." />
        ) : null}
        {owns ? null : (
          <Notice
            icon="info"
            text="Your membership does not authorise payments or trip tracking. Other members’ contact details are private."
          />
        )}
      </WalletPart>

      <WalletPart title="Family tools">
        <MenuGroup>
          {familyTools.map(({ id, title, text, icon }, at) => (
            <MenuRow
              key={id}
              title={title}
              detail={text}
              icon={icon}
              last={at === familyTools.length - 1}
              onPress={() => hub.onOpen({ type: 'tool', tool: id, familyId: family.id })}
            />
          ))}
        </MenuGroup>
      </WalletPart>

      <Notice
        icon="info"
        text="Family billing is not available. Current-trip sharing needs a separate choice for each ride. Only explicitly booked Family rides appear in its reports."
      />
      {others.some(({ role }) => role === 'OWNER') ? null : (
        <FundingButton
          secondary
          title="Create your own family profile"
          disabled={!hub.canWrite}
          onPress={() => hub.onOpen({ type: 'create' })}
        />
      )}
      {owns ? (
        <FundingButton
          danger
          title="Delete Family Profile"
          label="Review Family profile deletion"
          disabled={!hub.canWrite}
          onPress={() => hub.onOpen({ type: 'confirm', action: 'DELETE', familyId: family.id })}
        />
      ) : (
        <FundingButton
          danger
          title="Leave family"
          label="Review leaving family"
          disabled={!hub.canWrite}
          onPress={() =>
            hub.onOpen({ type: 'confirm', action: 'LEAVE', familyId: family.id, memberId: own?.id })
          }
        />
      )}
    </>
  );
}

const NoFamily = () => (
  <>
    <Empty
      icon="users"
      title="A space for your family"
      text="Create a family profile and invite up to four additional members."
    />
    <Box border={tones.menu.line}>
      <Txt as="value">Keep everyone in one place</Txt>
      <Txt muted>Manage invitations and membership from your family hub.</Txt>
    </Box>
    <Notice
      icon="info"
      text="Joining a family does not share live location or authorise anyone to use a card or wallet."
    />
  </>
);

function Invitations({ membership, loaded, ...hub }: FamilyHub & { loaded: boolean }) {
  const invitations = membership?.invitations ?? [];
  return (
    <>
      {loaded && !membership?.emailVerified ? (
        <Box border={tones.menu.line}>
          <Txt as="value">Verify your email to see invitations</Txt>
          <Txt muted>Invitations are matched to the verified email on your account.</Txt>
          <FundingButton secondary title="Open personal profile" onPress={hub.onAccount} />
        </Box>
      ) : loaded && !invitations.length ? (
        <Empty
          icon="email"
          title="No family invitations"
          text="Invitations for your verified account email will appear here. Nothing is accepted automatically."
        />
      ) : null}
      {invitations.length ? (
        <MenuGroup>
          {invitations.map(({ id, family_label }, at) => (
            <Row
              key={id}
              label={`Review invitation to ${family_label}`}
              title={family_label}
              detail="You’ve been invited to join this family."
              lead={<IconTile icon="users" size={40} />}
              value="Pending"
              look={standing(shared.warn.ink)}
              end={<Icon name="chevron" size={17} color={tones.menu.muted} />}
              last={at === invitations.length - 1}
              onPress={() => hub.onOpen({ type: 'invitation', invitationId: id })}
            />
          ))}
        </MenuGroup>
      ) : null}
      {membership?.invitationsHasMore ? (
        <Txt as="small" muted>
          The first 100 invitations are shown. Contact support if the invitation you need is missing.
        </Txt>
      ) : null}
      <Notice
        icon="info"
        text="Accepting adds you as a member. It does not enable family billing or location sharing."
      />
    </>
  );
}
