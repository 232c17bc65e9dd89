import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isAtPickup } from '../core/records/trip';
import type { TripTracking } from '../maps/tripTracking';
import { SlideComplete } from '../trip/SlideComplete';
import { useMinutesLeft } from '../trip/timing';
import { Field } from '../ui/base/Field';
import { Txt } from '../ui/base/Txt';
import { space } from '../ui/base/tokens';
import { CheckBox } from '../ui/Check';
import { money } from '../ui/formats/money';
import { Figure, SectionHeading, TripButton, tripGlance } from '../ui/kits/driverTripKit';
import { Button, Card, Copy, Heading } from '../ui/kits/riderKit';
import type { CourierDriverProps } from './driverDelivery';

type Props = CourierDriverProps & {
  busy: boolean;
  /** The address for which the driver heads. */
  next: string;
  tracking: TripTracking;
  /** Absent while nobody knows where to. */
  onNavigate?: () => void;
};

/** The driver's steps with a parcel, as long as nothing goes wrong. */
export function CourierDriverSteps(props: Props) {
  const { job, ready, returning, atDoor, pin, driver } = props;
  const underway = job.job_status === 'IN_PROGRESS';
  const driving = !atDoor && job.job_status !== 'DRIVER_ASSIGNED';
  const completable = pin.verified && props.cash?.cash_receipt_confirmed === true;
  const navigation = props.onNavigate ? (
    <TripButton
      primary={driving}
      title={returning ? 'Navigate back to sender' : 'Open navigation'}
      icon="navigation"
      disabled={props.busy}
      onPress={props.onNavigate}
    />
  ) : null;
  return (
    <Card>
      <View>
        <SectionHeading title="Courier controls" />
        <Txt grow={1.5} style={tripGlance}>
          {props.next}
        </Txt>
      </View>
      <View style={styles.figures}>
        {driving ? <TimeLeft tracking={props.tracking} /> : null}
        {props.parcel && !returning ? (
          <Figure label="DELIVERY FARE" value={money(props.parcel.fare.total_cents)} />
        ) : null}
      </View>
      {/* On the road it is what a driver presses next; before and after, that is the step. */}
      {driving ? navigation : null}
      {job.job_status === 'DRIVER_ASSIGNED' ? (
        <Button title="On my way to pickup" disabled={!ready} final onPress={driver.setOut} />
      ) : null}
      {job.job_status === 'DRIVER_EN_ROUTE' ? (
        <Button
          title="Arrived at sender"
          secondary={driving}
          disabled={!ready}
          final
          onPress={driver.arrive}
        />
      ) : null}
      {isAtPickup(job) ? <AtSender {...props} /> : null}
      {underway && !pin.verified ? (
        <PinEntry
          {...props}
          label={returning ? 'Sender’s return PIN' : 'Recipient’s delivery PIN'}
          title={returning ? 'Verify return PIN' : 'Verify delivery PIN'}
          digits={/^\d{6}$/}
          most={6}
          may={ready}
        />
      ) : null}
      {underway ? <CashReceived {...props} /> : null}
      {underway ? (
        <SlideComplete
          label={returning ? 'Slide to finish return' : 'Slide to complete delivery'}
          hint="Complete only after verified handover and confirmed cash."
          disabled={!ready || !completable}
          busy={completable && props.busy}
          onComplete={driver.complete}
        />
      ) : null}
      {driving ? null : navigation}
      <Copy muted>Use these controls only while safely stopped.</Copy>
    </Card>
  );
}

function TimeLeft({ tracking }: Pick<Props, 'tracking'>) {
  const minutes = useMinutesLeft(tracking);
  return <Figure label="ARRIVAL" value={minutes === null ? 'ETA unavailable' : `${minutes || '<1'} min`} />;
}

function AtSender(props: Props) {
  const { job, cash, pin, ready, driver } = props;
  const [matches, setMatches] = useState(false);
  const paid = cash?.cash_payer !== 'SENDER' || cash.cash_receipt_confirmed === true;
  const startable = ready && matches && pin.verified && paid;
  return (
    <>
      <CheckBox
        label="The sealed parcel matches this booking and my approved cargo limit."
        value={matches}
        disabled={!ready}
        onChange={setMatches}
      />
      {pin.verified ? null : (
        <PinEntry
          {...props}
          label="Sender’s pickup PIN"
          title="Verify pickup PIN"
          digits={/^\d{4,8}$/}
          most={8}
          may={ready && matches && job.job_status === 'WAITING_FOR_VERIFICATION'}
        />
      )}
      {/* A paying sender's parcel starts only after this. */}
      <CashReceived {...props} />
      <Button
        title="Start delivery"
        secondary={!startable}
        disabled={!startable}
        final
        onPress={driver.start}
      />
    </>
  );
}

type PinProps = Props & { label: string; title: string; digits: RegExp; most: number; may: boolean };
const PinEntry = ({ entries, ready, driver, label, title, digits, most, may }: PinProps) => (
  <>
    <Field
      label={label}
      value={entries.pin}
      onChangeText={entries.type}
      editable={ready}
      secureTextEntry
      keyboardType="number-pad"
      autoComplete="off"
      maxLength={most}
    />
    <Button title={title} disabled={!may || !digits.test(entries.pin)} onPress={driver.checkPin} />
  </>
);

function CashReceived({ entries, ready, driver }: Props) {
  if (!driver.due) return null;
  const ticked = entries.ticked === 'cash';
  return (
    <>
      <Heading>Confirm cash received</Heading>
      <CheckBox
        label={`I have actually received ${money(driver.due.amount)} in cash.`}
        value={ticked}
        disabled={!ready}
        onChange={(on) => entries.tick('cash', on)}
      />
      <Button title="Record cash received" disabled={!ready || !ticked} final onPress={driver.receiveCash} />
    </>
  );
}

const styles = StyleSheet.create({
  figures: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.xl, rowGap: space.s },
});
