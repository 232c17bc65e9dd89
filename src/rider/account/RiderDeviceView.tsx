import { View } from 'react-native';
import type { ReadState } from '../../core/useReading';
import type { PhoneLock } from '../../device/phoneLock';
import { Box } from '../../ui/base/Box';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { FundingButton } from '../../ui/kits/FundingButton';
import { MenuNotice, menuColours } from '../../ui/kits/riderMenuKit';
import { StateNote } from '../../ui/kits/walletKit';
import type { ProfileSetup } from '../security/profileSetup';
import { RiderSettingsFrame } from './settingsKit';

export type PhoneStatus = { setup: ProfileSetup; lock: PhoneLock };

type Props = {
  status: PhoneStatus | null;
  load: ReadState;
  message: string;
  onBack: () => void;
  onSetUp: () => void;
  onCheck: () => void;
  onPhoneSettings: () => void;
};

export function RiderDeviceView({ status, load, message, ...on }: Props) {
  const next = load === 'ready' && status ? nextStep(status.setup) : null;
  const loading = load === 'loading';
  return (
    <RiderSettingsFrame
      page="device"
      onBack={on.onBack}
      footer={
        <>
          {next ? <FundingButton title={next} onPress={on.onSetUp} /> : null}
          <FundingButton
            secondary
            title={load === 'error' ? 'Retry device security' : 'Check device status'}
            disabled={loading}
            onPress={on.onCheck}
          />
          <FundingButton
            secondary
            title="Open phone security settings"
            disabled={loading}
            onPress={on.onPhoneSettings}
          />
        </>
      }
    >
      <View style={{ alignItems: 'center', gap: space.s }}>
        <IconTile icon="shield" size={72} />
        <Txt as="heading" header center>
          Your account on this phone
        </Txt>
        <Txt muted center>
          Check your account’s phone link and your phone’s screen lock.
        </Txt>
      </View>
      {loading ? <StateNote loading text="Checking device security…" /> : null}
      <Notice mood="bad" icon="alert" text={loading ? '' : message} />
      {status ? <Cards {...status} /> : null}
    </RiderSettingsFrame>
  );
}

const lockTexts: Record<PhoneLock, string> = {
  on: 'Screen lock available',
  off: 'Screen lock not set',
  error: 'Status unavailable',
};

function Cards({ setup, lock }: PhoneStatus) {
  const { recovery_id } = setup.device;
  const [title, text] = linkTexts(setup);
  return (
    <>
      <Card icon="phoneDevice" name="Account link" title={title} text={text}>
        {recovery_id ? (
          <Txt as="small" selectable>
            Recovery reference: {recovery_id}
          </Txt>
        ) : null}
      </Card>
      <Card
        icon="lock"
        name="Phone screen lock"
        title={lockTexts[lock]}
        text="Manage your passcode, fingerprint or face unlock in your phone’s settings."
      />
      <MenuNotice text="Device setup is separate from government ID review and night-ride eligibility." />
    </>
  );
}

type CardProps = { icon: IconName; name: string; title: string; text: string; children?: React.ReactNode };
const Card = ({ icon, name, title, text, children }: CardProps) => (
  <Box border={menuColours.line} style={{ flexDirection: 'row' }}>
    <Icon name={icon} size={25} color={menuColours.ink} />
    <View style={{ flex: 1, gap: space.xs }}>
      <Txt as="caption" muted>
        {name}
      </Txt>
      <Txt as="value">{title}</Txt>
      <Txt as="small" muted>
        {text}
      </Txt>
      {children}
    </View>
  </Box>
);

const useSetup = 'Use secure-profile setup or device recovery to continue.';

function linkTexts({ device }: ProfileSetup): readonly [title: string, text: string] {
  if (device.current_device_bound) return ['Linked to this phone', 'This phone is linked to your account.'];
  if (device.recovery_status === 'PENDING')
    return [
      'Recovery pending review',
      'Support review is required. A pending request does not link this phone.',
    ];
  if (device.recovery_status === 'APPROVED')
    return [
      'Recovery approved — finish setup',
      'Approval permits setup; finish the device check before this phone is linked.',
    ];
  if (device.recovery_required) return ['Another phone is linked', useSetup];
  return [device.registered ? 'Phone link needs checking' : 'Device setup required', useSetup];
}

/** What the button leads to; null once nothing is missing. */
function nextStep({ device, photo }: ProfileSetup): string | null {
  if (device.current_device_bound) return null;
  if (device.recovery_status === 'PENDING') return 'View device recovery';
  if (device.recovery_required) return 'Recover this device';
  return photo.status === 'SAVED' ? 'Complete device setup' : 'Complete secure profile';
}
