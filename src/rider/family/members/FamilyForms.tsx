import { Box } from '../../../ui/base/Box';
import { Field, type FieldProps } from '../../../ui/base/Field';
import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { tones } from '../../../ui/base/tokens';
import { IconTile } from '../../../ui/IconTile';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { Pill } from '../../../ui/Pill';
import { FamilyHubPage } from './FamilyHubPage';
import { type FamilyProfile, mostMembers, validFamilyEmail, validFamilyLabel } from './membership';
import type { FamilyHub } from './useFamily';

type NameProps = Pick<FieldProps, 'label' | 'value' | 'onChangeText' | 'editable' | 'placeholder'>;
const NameField = (field: NameProps) => (
  <Field {...field} maxLength={60} autoCapitalize="words" autoCorrect />
);

export function CreateFamily({ hub }: { hub: FamilyHub }) {
  const { draft } = hub;
  return (
    <FamilyHubPage
      hub={hub}
      footer={
        <FundingButton
          title="Create family profile"
          label="Confirm family creation"
          busy={hub.change.busy}
          disabled={!hub.can('CREATE') || !validFamilyLabel(draft.familyLabel)}
          final
          onPress={() => hub.onRequest({ action: 'CREATE', payload: { label: draft.familyLabel.trim() } })}
        />
      }
    >
      <IconTile icon="users" size={64} />
      <Txt as="heading" header>
        Create your family profile
      </Txt>
      <Txt>You’ll be the profile owner. You can invite up to four additional members.</Txt>
      <NameField
        label="Family name"
        placeholder="e.g. Our family"
        value={draft.familyLabel}
        editable={hub.canWrite}
        onChangeText={(familyLabel) => hub.onDraft({ familyLabel })}
      />
      <Notice icon="info" text="Creating a family does not link a payment method or start trip sharing." />
    </FamilyHubPage>
  );
}

type InviteProps = { hub: FamilyHub; family: FamilyProfile; reviewing: boolean };

/** Who is to be invited: typed first, then read once more. */
export function InviteMember({ hub, family, reviewing }: InviteProps) {
  const { draft, canWrite, onDraft, membership } = hub;
  const { id: familyId } = family;
  const [label, email] = [draft.inviteLabel.trim(), draft.inviteEmail.trim().toLowerCase()];
  const free = mostMembers - family.occupied_slots;
  return (
    <FamilyHubPage
      hub={hub}
      footer={
        <FundingButton
          title={reviewing ? 'Save invitation' : 'Review invitation'}
          busy={hub.change.busy}
          disabled={
            !hub.can('INVITE', { familyId }) ||
            !validFamilyLabel(draft.inviteLabel) ||
            !validFamilyEmail(draft.inviteEmail)
          }
          final={reviewing}
          onPress={() =>
            reviewing
              ? hub.onRequest({ action: 'INVITE', payload: { family_id: familyId, label, email } })
              : hub.onOpen({ type: 'invite-review', familyId })
          }
        />
      }
    >
      <IconTile icon="users" size={64} />
      <Txt as="heading" header>
        {reviewing ? 'Review this invitation' : `Invite someone to ${family.label}`}
      </Txt>
      <Txt>{`${free} of ${mostMembers} additional-member slots available`}</Txt>
      {reviewing ? (
        <Box border={tones.menu.line}>
          <Txt as="value">{label}</Txt>
          <Txt selectable>{email}</Txt>
          <Pill mood="warn" text="Pending after saving" />
        </Box>
      ) : (
        <>
          <NameField
            label="Member name"
            placeholder="e.g. Naledi"
            value={draft.inviteLabel}
            editable={canWrite}
            onChangeText={(inviteLabel) => onDraft({ inviteLabel })}
          />
          <Field
            label="Member email"
            value={draft.inviteEmail}
            editable={canWrite}
            onChangeText={(inviteEmail) => onDraft({ inviteEmail })}
            maxLength={254}
            keyboardType="email-address"
            autoCapitalize="none"
            autoCorrect={false}
            autoComplete="off"
            placeholder="name@example.com"
            helper="Use the email address they use to sign in to their rider account."
          />
        </>
      )}
      <Notice
        icon="info"
        text="The invitation appears in their Family profile after they sign in with the matching verified email. Saving does not send an email, SMS or push notification."
      />
      <Notice
        mood="bad"
        text={membership?.emailVerified === false ? 'Verify your account email before inviting members.' : ''}
      />
      <Notice mood="bad" text={free > 0 ? '' : 'All four member slots are reserved.'} />
    </FamilyHubPage>
  );
}
