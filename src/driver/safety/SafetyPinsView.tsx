import { Txt } from '../../ui/base/Txt';
import type { IconName } from '../../ui/Icon';
import { Info, TitledCard } from '../../ui/kits/driverCards';
import { DriverAction } from '../../ui/kits/driverKit';
import { Problem } from '../../ui/kits/driverTripKit';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { Pill } from '../../ui/Pill';
import type { Checkin } from './checkin';
import { HiddenField, HubPage } from './hubKit';
import { pinLengths } from './pinRules';
import { pinState, type SafetyConfiguration } from './safetyConfiguration';

export const noEntries = { password: '', normal: '', normalAgain: '', duress: '', duressAgain: '' };
type PinEntries = typeof noEntries;

type Props = {
  configuration: SafetyConfiguration | null;
  configurationError: string;
  checkin: Checkin | null;
  checkinError: string;
  entries: PinEntries;
  /** What keeps the PINs from being saved. */
  problem: string;
  busy: boolean;
  error: string;
  notice: string;
  onEntry: (entry: Partial<PinEntries>) => void;
  onSave: () => void;
  onCheckin: () => void;
  onBack: () => void;
};

export function SafetyPinsView(props: Props) {
  const { configuration, entries, problem, busy, checkin } = props;
  const { normal, duress, policy } = configuration?.pins ?? {};
  const lengths = pinLengths(policy);
  const typed = entries.normal || entries.normalAgain || entries.duress || entries.duressAgain;
  const pin = (name: keyof PinEntries, label: string) => (
    <HiddenField
      label={label}
      value={entries[name]}
      onChangeText={(text) => props.onEntry({ [name]: text })}
      keyboardType="number-pad"
      maxLength={lengths?.[1] ?? 20}
    />
  );
  return (
    <HubPage title="Safety PIN" notice={props.notice} onBack={props.onBack}>
      <TitledCard title="Your Safety PINs" icon="shield">
        <Txt>
          Set up your personal safety PINs to help Vuro understand whether a check-in has been resolved
          normally or whether you need discreet assistance.
        </Txt>
      </TitledCard>
      <ErrorNotice message={props.configurationError} />
      <SavedPin
        title="Normal Safety PIN"
        icon="check"
        about="Your normal PIN confirms you are safe and resolves the relevant safety check-in."
        pin={normal}
      />
      <SavedPin
        title="Duress PIN"
        icon="shield"
        about="Your separate duress PIN discreetly requests Vuro’s configured safety-support flow. It does not confirm that you are safe."
        pin={duress}
      />
      <TitledCard title="Know the Difference" icon="info">
        <Txt>Normal: confirms you are safe and resolves a check-in.</Txt>
        <Txt>Duress: requests discreet support and never resolves a check-in as safe.</Txt>
      </TitledCard>
      <TitledCard title="Verify & Configure" icon="lock">
        <Txt>For your security, enter your current account password before changing either PIN.</Txt>
        {lengths ? (
          <Txt muted>{`Configured format: ${lengthText(lengths)} numeric digits.`}</Txt>
        ) : (
          <Info text="PIN format rules are unavailable. Saving is disabled until the server provides them." />
        )}
        <HiddenField
          label="Account Password"
          value={entries.password}
          onChangeText={(password) => props.onEntry({ password })}
          autoComplete="current-password"
          maxLength={160}
        />
        {pin('normal', 'Enter Normal PIN')}
        {pin('normalAgain', 'Confirm Normal PIN')}
        {pin('duress', 'Enter Duress PIN')}
        {pin('duressAgain', 'Confirm Duress PIN')}
        <Info text="PIN values are not displayed after saving. Changing these settings does not send a safety request." />
        <ErrorNotice message={typed ? problem : ''} />
        <Problem text={props.error} />
        <DriverAction
          title="Save Changes"
          disabled={busy || Boolean(problem) || !entries.password}
          onPress={props.onSave}
        />
        <DriverAction title="Cancel" secondary onPress={props.onBack} />
      </TitledCard>
      <TitledCard title="Vuro Safety Check-In" icon="lock">
        <Txt>
          When Vuro requests a safety check-in, only your correct normal PIN resolves it. The duress PIN
          requests assistance discreetly; an incorrect PIN leaves it unresolved.
        </Txt>
        {checkin ? (
          <DriverAction title="Open Pending Check-In" onPress={props.onCheckin} />
        ) : (
          <Txt muted>
            {props.checkinError ? 'Check-in status is unavailable.' : 'No active safety check-in.'}
          </Txt>
        )}
      </TitledCard>
    </HubPage>
  );
}

const lengthText = ([least, most]: [number, number]) =>
  least === most ? `exactly ${least}` : `${least}–${most}`;

const day = new Intl.DateTimeFormat();

type SavedProps = {
  title: string;
  icon: IconName;
  about: string;
  pin: SafetyConfiguration['pins']['normal'] | undefined;
};
const SavedPin = ({ title, icon, about, pin }: SavedProps) => (
  <TitledCard title={title} icon={icon}>
    <Txt>{about}</Txt>
    <Pill mood={pin?.configured ? 'good' : 'info'} text={pinState(pin)} />
    <Txt muted>Saved PIN: Hidden</Txt>
    {pin?.updated_at ? <Txt muted>{`Updated: ${day.format(new Date(pin.updated_at))}`}</Txt> : null}
  </TitledCard>
);
