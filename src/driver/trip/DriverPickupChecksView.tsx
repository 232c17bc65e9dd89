import { StyleSheet, View } from 'react-native';
import type { Job } from '../../core/records/trip';
import { passengers } from '../../trip/rideTexts';
import { Field } from '../../ui/base/Field';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import {
  ActionIcon,
  Avatar,
  Chip,
  inkOnTint,
  Problem,
  Requirement,
  TRIP_BLUE,
  TRIP_MUTED,
  TripButton,
  TripSection,
  TripTopbar,
  tripLine,
  tripValue,
} from '../../ui/kits/driverTripKit';
import { FootedPage } from '../../ui/page/FootedPage';
import { TextLink } from '../../ui/TextLink';

type Props = {
  job: Job;
  riderName?: string | null;
  plate?: string | null;
  /** As typed so far. */
  pin: string;
  /** The backend has accepted the PIN. */
  verified: boolean;
  vehicleChecked: boolean;
  nameChecked: boolean;
  riderReady: boolean;
  disabled: boolean;
  busy: boolean;
  error: string;
  onBack: () => void;
  onSafety: () => void;
  onMessage?: () => void;
  /** How many of the rider's messages the driver hasn't read: whoever waits for the PIN waits on this page. */
  unread?: number;
  onHelp?: () => void;
  onPinChange: (pin: string) => void;
  onVerify: () => void;
  onStart: () => void;
  onVehicle: () => void;
  onName: () => void;
  onReady: () => void;
};

/** What has to be right before a ride starts: the car, the rider and the rider's PIN. */
export function DriverPickupChecksView({ job, riderName, plate, pin, verified, ...props }: Props) {
  const { vehicleChecked, nameChecked, riderReady, disabled, busy } = props;
  const done = [verified, vehicleChecked, nameChecked, riderReady].filter(Boolean).length;
  const mayStart = !disabled && done === 4;
  return (
    <FootedPage
      top={<TripTopbar title="Pickup checks" onBack={props.onBack} onSafety={props.onSafety} />}
      footer={
        <>
          {mayStart ? null : (
            <Txt as="small" center live>
              {hint(disabled, verified, vehicleChecked, nameChecked)}
            </Txt>
          )}
          <TripButton
            primary
            title={busy ? 'Starting…' : 'Start Trip'}
            disabled={!mayStart}
            final
            onPress={props.onStart}
          />
        </>
      }
    >
      <View style={[styles.row, styles.rider]}>
        <Avatar name={riderName} />
        <View style={styles.grow}>
          <Txt style={tripValue}>{riderName || 'Rider name unavailable'}</Txt>
          <Txt as="small" color={inkOnTint}>
            {`${job.vehicle_tier_code || 'Assigned ride'} · ${passengers(job.passenger_count, 'Passengers not provided')}`}
          </Txt>
          <Txt as="small" color={inkOnTint}>
            {job.pickup_address || 'Pickup unavailable'}
          </Txt>
        </View>
        {props.onMessage ? (
          <ActionIcon name="message" label="Message rider" unread={props.unread} onPress={props.onMessage} />
        ) : null}
      </View>

      <View style={styles.progress}>
        <View style={styles.count}>
          <Txt as="heading" header>
            Ready to start?
          </Txt>
          <Txt as="small" color={TRIP_MUTED}>{`${done} of 4 checks`}</Txt>
        </View>
        <View aria-hidden style={styles.track}>
          <View style={[styles.done, { width: `${done * 25}%` }]} />
        </View>
      </View>

      <View style={styles.checks}>
        <Requirement
          label="Vehicle plate matches"
          sub={plate || 'Assigned vehicle plate unavailable'}
          checked={vehicleChecked}
          disabled={disabled || !plate}
          onPress={props.onVehicle}
        />
        <Requirement
          label="Booking name confirmed"
          sub={riderName || 'Confirm rider identity with the booking'}
          checked={nameChecked}
          disabled={disabled || !riderName}
          onPress={props.onName}
        />
        <Requirement
          label="Rider is on board and ready"
          checked={riderReady}
          disabled={disabled}
          onPress={props.onReady}
        />
      </View>

      <TripSection>
        {verified ? (
          <View style={styles.row}>
            <Txt style={[tripValue, styles.grow]}>Rider’s Trip PIN</Txt>
            <Chip icon="shield" label="Verified" />
          </View>
        ) : (
          <>
            <Txt as="small">Ask the rider for their 4-digit trip code</Txt>
            {/* Side by side: below the field, the number pad would cover the button. */}
            <View style={styles.entry}>
              <View style={styles.code}>
                <Field
                  label="Rider’s Trip PIN"
                  value={pin}
                  editable={!disabled}
                  onChangeText={(typed) => props.onPinChange(typed.replaceAll(/\D/g, '').slice(0, 4))}
                  secureTextEntry
                  keyboardType="number-pad"
                  autoComplete="off"
                  style={styles.pin}
                />
              </View>
              <View style={styles.verify}>
                <TripButton
                  title={busy ? 'Checking…' : 'Verify Trip PIN'}
                  disabled={disabled || pin.length !== 4}
                  onPress={props.onVerify}
                />
              </View>
            </View>
          </>
        )}
        <View style={styles.row}>
          <Icon name={verified ? 'shield' : 'lock'} size={17} color={verified ? TRIP_BLUE : TRIP_MUTED} />
          <Txt as="small" live style={styles.grow}>
            {verified ? 'PIN verified by Vuro' : 'PIN not verified. Start Trip remains locked.'}
          </Txt>
        </View>
      </TripSection>

      <Problem text={props.error} />
      {props.onHelp ? (
        <TextLink title="Need help with the PIN?" label="Need help with the PIN" onPress={props.onHelp} />
      ) : null}
      <Txt as="small" color={TRIP_MUTED}>
        The Rider Trip PIN is separate from your Safety PIN. A rider photo is not proof of identity.
      </Txt>
    </FootedPage>
  );
}

function hint(disabled: boolean, verified: boolean, vehicleChecked: boolean, nameChecked: boolean): string {
  if (disabled) return 'Checking trip status before starting';
  if (!verified) return 'Verify the rider’s Trip PIN';
  if (!vehicleChecked) return 'Confirm the assigned vehicle plate';
  if (!nameChecked) return 'Confirm the booking name';
  return 'Confirm the rider is on board and ready';
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  grow: { flex: 1 },
  count: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: space.s,
  },
  rider: { padding: 14, borderRadius: 17, backgroundColor: shared.info.fill },
  progress: { gap: space.s },
  track: { height: 6, borderRadius: 3, backgroundColor: tripLine, overflow: 'hidden' },
  done: { height: 6, backgroundColor: TRIP_BLUE },
  checks: { gap: space.s },
  entry: { flexDirection: 'row', alignItems: 'flex-end', gap: space.s },
  code: { flexGrow: 2, flexBasis: 110 },
  verify: { flexGrow: 3, flexShrink: 1, flexBasis: 130 },
  pin: { fontSize: 20, letterSpacing: 4 },
});
