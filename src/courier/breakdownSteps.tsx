import { Field } from '../ui/base/Field';
import { CheckBox } from '../ui/Check';
import { money } from '../ui/formats/money';
import { Button, Card, Copy, Heading } from '../ui/kits/riderKit';
import { breakdownCanClose, type CourierBreakdown } from './breakdown';
import { CourierPinCard } from './CourierPinCard';
import type { Entries } from './useEntries';

type Props = {
  record: CourierBreakdown;
  entries: Pick<Entries, 'pin' | 'ticked' | 'type' | 'tick'>;
  /** Something may be pressed now. */
  ready: boolean;
};

type DriverProps = Props & { onVerify: () => void; onRefund: () => void; onClose: () => void };

/** The driver brings the parcel back, gives back what was paid, and closes the return. */
export function DriverBreakdownSteps({ record, entries, ready, ...on }: DriverProps) {
  if (record.return_completed) return null;
  const closable = breakdownCanClose(record);
  return (
    <>
      {record.return_verified ? null : (
        <Card>
          <Heading>Verify parcel returned</Heading>
          <Field
            label="Sender’s breakdown return PIN"
            value={entries.pin}
            onChangeText={entries.type}
            editable={ready}
            secureTextEntry
            keyboardType="number-pad"
            autoComplete="off"
            maxLength={6}
          />
          <Button
            title="Verify breakdown return"
            disabled={!ready || !/^\d{6}$/.test(entries.pin)}
            onPress={on.onVerify}
          />
        </Card>
      )}
      {record.return_verified && record.refund_required && !record.refund_declared ? (
        <Card>
          <Heading>Return the collected cash</Heading>
          <Copy>{`Refund the full ${money(record.cash_refund_due_cents)} to the original cash payer.`}</Copy>
          <CheckBox
            label="I returned the full cash refund to the original payer."
            value={entries.ticked === 'refund'}
            disabled={!ready || !record.cash_refund_due_cents}
            onChange={(on) => entries.tick('refund', on)}
          />
          <Button
            title="Record cash refund given"
            disabled={!ready || entries.ticked !== 'refund'}
            final
            onPress={on.onRefund}
          />
        </Card>
      ) : null}
      <Button
        title="Finish breakdown return"
        secondary={!closable}
        disabled={!ready || !closable}
        final
        onPress={on.onClose}
      />
    </>
  );
}

type BookerProps = Props & { pin: string; expired?: boolean; onPin: () => void; onReceived: () => void };

/** The booker passes the PIN on, and says whether the money came back. */
export function BookerBreakdownSteps({ record, entries, ready, onPin, onReceived, ...pin }: BookerProps) {
  if (record.return_completed) return null;
  if (!record.return_verified) {
    return <CourierPinCard kind="breakdown" {...pin} disabled={!ready} onAsk={onPin} />;
  }
  if (!record.refund_declared || record.refund_confirmed) return null;
  return (
    <Card>
      <Heading>Confirm the refund was received</Heading>
      <Copy>
        {`Check directly with the original cash payer before confirming ${money(record.cash_refund_due_cents)}.`}
      </Copy>
      <CheckBox
        label="I checked that the original payer received the full cash refund."
        value={entries.ticked === 'refund'}
        disabled={!ready || !record.cash_refund_due_cents}
        onChange={(on) => entries.tick('refund', on)}
      />
      <Button
        title="Confirm full cash refund received"
        disabled={!ready || entries.ticked !== 'refund'}
        final
        onPress={onReceived}
      />
    </Card>
  );
}
