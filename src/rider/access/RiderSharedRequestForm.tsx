import { View } from 'react-native';
import { Box } from '../../ui/base/Box';
import { Field } from '../../ui/base/Field';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { Row } from '../../ui/base/Row';
import { Segments } from '../../ui/base/Segments';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { BoxMark } from '../../ui/Check';
import { Icon, type IconName } from '../../ui/Icon';
import { FundingButton } from '../../ui/kits/FundingButton';
import { WalletPage } from '../../ui/kits/WalletPage';
import { walletColours } from '../../ui/kits/walletKit';
import { TextLink } from '../../ui/TextLink';
import { sharedPermissionGroups } from './sharedPermissions';
import type { SharedDraft } from './sharedTarget';

type Props = {
  draft: SharedDraft;
  /** Whose invitation was scanned; empty without one. */
  qrRecipient: string;
  busy: boolean;
  canReview: boolean;
  error: string;
  connected: boolean;
  canRefresh: boolean;
  onChange: (part: Partial<SharedDraft>) => void;
  onClearQR: () => void;
  onBack: () => void;
  onReview: () => void;
  onScan: () => void;
  onGenerate: () => void;
  onRefresh: () => void;
};

/** Whom the rider asks, and for what. */
export const RiderSharedRequestForm = ({ draft, qrRecipient, busy, error, onChange, ...props }: Props) => (
  <WalletPage
    title="Request access"
    backLabel="Back to shared access"
    onBack={props.onBack}
    news={error}
    footer={
      <FundingButton
        title={busy ? 'Checking recipient…' : 'Review request'}
        busy={busy}
        disabled={!props.canReview && !busy}
        onPress={props.onReview}
      />
    }
  >
    <Txt as="heading" header>
      Ask to manage business rides
    </Txt>
    <Notice mood="bad" text={error} />
    <Segments
      look="pill"
      options={methods}
      value={draft.method}
      disabled={busy}
      onChange={(method) => onChange({ method })}
    />
    {qrRecipient ? (
      <Notice icon="info" text={`Business QR selected: ${qrRecipient}. Review the recipient before sending.`}>
        <View style={{ alignItems: 'flex-start' }}>
          <TextLink title="Choose another recipient" onPress={props.onClearQR} />
        </View>
      </Notice>
    ) : null}
    <Recipient draft={draft} busy={busy} onChange={onChange} />
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: space.s }}>
      <CodeButton title="Scan QR code" icon="scanQR" busy={busy} onPress={props.onScan} />
      <CodeButton title="Generate request QR" icon="requestQR" busy={busy} onPress={props.onGenerate} />
    </View>
    <Permissions permissions={draft.permissions} busy={busy} onChange={onChange} />
    <Notice
      icon="info"
      text="Trips use the owner’s business payment method. You cannot change payment settings."
    />
    <Txt as="small" muted>
      No access is granted until the owner approves.
    </Txt>
    {props.connected ? null : (
      <>
        <Txt as="small" muted live>
          {props.canRefresh
            ? 'Refresh shared access before continuing.'
            : 'Access requests are not available yet.'}
        </Txt>
        {props.canRefresh ? (
          <FundingButton title="Refresh shared access" secondary onPress={props.onRefresh} />
        ) : null}
      </>
    )}
  </WalletPage>
);

const methods = [
  { id: 'EMAIL', title: 'Email', label: 'Business email' },
  { id: 'PHONE', title: 'Phone', label: 'Business phone' },
] as const;

const fields = {
  EMAIL: {
    name: 'email',
    label: 'Business email',
    'aria-label': 'Business email address',
    placeholder: 'office@example.co.za',
    inputMode: 'email',
    maxLength: 254,
  },
  PHONE: {
    name: 'phone',
    label: 'Phone number',
    'aria-label': 'Business phone number',
    placeholder: '+27 82 123 4567',
    inputMode: 'tel',
    maxLength: 40,
  },
} as const;
const Recipient = ({ draft, busy, onChange }: Pick<Props, 'draft' | 'busy' | 'onChange'>) => {
  const { name, ...field } = fields[draft.method];
  return (
    <Field
      key={name}
      {...field}
      value={draft[name]}
      onChangeText={(text) => onChange({ [name]: text })}
      autoCapitalize="none"
      autoCorrect={false}
      autoComplete="off"
      spellCheck={false}
      editable={!busy}
    />
  );
};

type CodeProps = { title: string; icon: IconName; busy: boolean; onPress: () => void };
/** Two of them stand side by side, one as high as the other. */
const CodeButton = ({ title, icon, busy, onPress }: CodeProps) => (
  <Press
    label={title}
    disabled={busy}
    onPress={onPress}
    style={{
      flexGrow: 1,
      flexBasis: 150,
      minHeight: 50,
      flexDirection: 'row',
      alignItems: 'center',
      gap: space.s,
      padding: space.s,
      borderRadius: 14,
      borderWidth: 1,
      borderColor: walletColours.line,
    }}
  >
    <Icon name={icon} size={20} color={walletColours.blue} />
    <Txt as="value" center color={walletColours.blue} style={{ flexShrink: 1 }}>
      {title}
    </Txt>
  </Press>
);

type PermissionProps = Pick<Props, 'busy' | 'onChange'> & Pick<SharedDraft, 'permissions'>;
const Permissions = ({ permissions, busy, onChange }: PermissionProps) => (
  <Box border={walletColours.line} gap={0} style={{ paddingBottom: space.xs }}>
    <Txt as="heading" header>
      Requested access
    </Txt>
    {sharedPermissionGroups.map(({ title, icon, codes }, at) => {
      const others = permissions.filter((code) => !codes.includes(code));
      const missing = codes.filter((code) => !permissions.includes(code));
      return (
        <Row
          key={title}
          role="checkbox"
          title={title}
          checked={missing.length === 0}
          disabled={busy}
          last={at === sharedPermissionGroups.length - 1}
          lead={<Icon name={icon} size={22} color={walletColours.blue} />}
          end={<BoxMark on={missing.length === 0} />}
          onPress={() => onChange({ permissions: missing.length ? [...permissions, ...missing] : others })}
        />
      );
    })}
  </Box>
);
