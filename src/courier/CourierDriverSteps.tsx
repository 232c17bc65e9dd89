import { useState } from 'react';
import { isAtPickup } from '../core/records/trip';
import { SlideComplete } from '../trip/SlideComplete';
import { CheckBox } from '../ui/Check';
import { money } from '../ui/formats/money';
import { Button, Card, Copy, Heading, Input } from '../ui/kits/riderKit';
import type { CourierDriverProps } from './driverDelivery';

type Props = CourierDriverProps & {
  busy: boolean;
  /** Absent while nobody knows where to. */
  onNavigate?: () => void;
};

/** The driver's steps with a parcel, as long as nothing goes wrong. */
export function CourierDriverSteps(props: Props) {
  const { job, ready, returning, pin, driver } = props;
  const underway = job.job_status === 'IN_PROGRESS';
  return (
    <Card>
      <Heading>Courier controls</Heading>
      <Copy muted>Use these controls only while safely stopped.</Copy>
      {props.onNavigate ? (
        <Button
          title={returning ? 'Navigate back to sender' : 'Open navigation'}
          secondary
          disabled={props.busy}
          onPress={props.onNavigate}
        />
      ) : null}
      {job.job_status === 'DRIVER_ASSIGNED' ? (
        <Button title="On my way to pickup" disabled={!ready} final onPress={driver.setOut} />
      ) : null}
      {job.job_status === 'DRIVER_EN_ROUTE' ? (
        <Button title="Arrived at sender" disabled={!ready} final onPress={driver.arrive} />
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
      <CashReceived {...props} />
      {underway ? (
        <SlideComplete
          label={returning ? 'Slide to finish return' : 'Slide to complete delivery'}
          hint="Complete only after verified handover and confirmed cash."
          disabled={!ready || !pin.verified || !props.cash?.cash_receipt_confirmed}
          onComplete={driver.complete}
        />
      ) : null}
    </Card>
  );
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
    <Input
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
