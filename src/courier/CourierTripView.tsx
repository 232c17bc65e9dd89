import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { isActive, type Job, wasCalledOff } from '../core/records/trip';
import { callable } from '../platform/links';
import { takenFromWallet } from '../trip/payment';
import { Txt } from '../ui/base/Txt';
import { space } from '../ui/base/tokens';
import { money } from '../ui/formats/money';
import { PlanProblem } from '../ui/kits/planKit';
import { Button, Card, Copy, Heading } from '../ui/kits/riderKit';
import { TextLink } from '../ui/TextLink';
import { CourierPriceCard } from './CourierPriceCard';
import type { CashStatus } from './cashStatus';
import { courierPaymentLabel } from './courierStatus';
import type { CourierJobDetails } from './details';
import { SupportCard } from './SupportCard';

/** What a delivery's page tells of itself. */
export type CourierPageProps = {
  /** Something is being done. */
  busy: boolean;
  /** Why the last step failed. */
  failure: string;
  /** What could not be read. */
  error: string;
};

type Props = CourierPageProps & {
  job: Job;
  /** Absent until they have been read. */
  cash?: CashStatus;
  parcel?: CourierJobDetails;
  driver: boolean;
  /** The courier service is switched on for this account. */
  enabled: boolean;
  onCall: (phone: string) => void;
  onRefresh: () => void;
  onHelp?: () => void;
  onSafety: () => void;
  /** What this person can do about the delivery now. */
  children?: ReactNode;
};

/** A delivery as both sides see it. */
export function CourierTripView({ job, cash, parcel, driver, busy, children, ...props }: Props) {
  const off = wasCalledOff(job);
  const returning = cash?.return_required === true;
  return (
    <>
      <PlanProblem error={props.failure} standing={props.error} />
      {props.enabled ? null : (
        <Copy muted>Courier actions are not available yet. You can review the saved details.</Copy>
      )}
      {children}
      <RouteCard {...{ job, parcel, returning }} onCall={props.onCall} />
      {parcel && !off ? <CourierPriceCard fare={parcel.fare} driver={driver} /> : null}
      {job.job_status === 'CANCELLED' ? (
        <Card>
          <Heading>Courier cancelled</Heading>
          <Copy>{`Cancellation fee: ${money(job.cancellation_fee_cents)}`}</Copy>
          {job.cancellation_fee_cents ? <Copy>{feeText(job, driver)}</Copy> : null}
          {cash?.cash_received_cents ? (
            <Copy>{`Cash paid before: ${money(cash.cash_received_cents)}`}</Copy>
          ) : null}
          {cash?.support_refund_cents ? <Copy>{refundText(cash.support_refund_cents, driver)}</Copy> : null}
          {job.started_at ? (
            <Copy>The parcel isn’t back with its sender? Ask VURO support where it goes.</Copy>
          ) : null}
          <Copy muted>Contact support if the cancellation receipt needs checking.</Copy>
        </Card>
      ) : null}
      {cash && !off ? <CashCard cash={cash} driver={driver} /> : null}
      <Button title="Refresh Courier status" secondary disabled={busy} onPress={props.onRefresh} />
      <SupportCard
        onHelp={props.onHelp}
        carried={isActive(job) && Boolean(job.driver_user_id)}
        onSafety={props.onSafety}
      />
    </>
  );
}

type RouteProps = Pick<Props, 'job' | 'parcel' | 'onCall'> & { returning: boolean };
function RouteCard({ job, parcel, returning, onCall }: RouteProps) {
  const pickup = job.pickup_address || 'Sender location';
  const call = (title: string, phone: string | null | undefined) =>
    phone && callable(phone) ? <TextLink title={title} icon="phone" onPress={() => onCall(phone)} /> : null;
  return (
    <Card>
      <Heading>{returning ? 'Return to sender' : 'Delivery route'}</Heading>
      <Copy>{`Pickup: ${pickup}`}</Copy>
      <Copy>{`Destination: ${job.dropoff_address || 'Recipient location'}`}</Copy>
      {returning ? <Copy>{`Return destination: ${pickup}`}</Copy> : null}
      {parcel ? (
        <>
          <Copy>{parcel.details.parcel_description}</Copy>
          <Copy muted>{contentsOf(parcel)}</Copy>
          <Copy muted>
            {`Sender: ${parcel.details.sender_name || 'Recorded sender'} · Recipient: ${parcel.details.recipient_name || 'Recorded recipient'}`}
          </Copy>
          {isActive(job) ? (
            <View style={styles.calls}>
              {call('Call sender', parcel.details.sender_phone)}
              {call('Call recipient', parcel.details.recipient_phone)}
            </View>
          ) : null}
        </>
      ) : null}
    </Card>
  );
}

function contentsOf({ details, accompanying_passengers: along }: CourierJobDetails): string {
  const counted = (count: number | null | undefined, what: string) =>
    count == null ? [] : `${count} ${what}`;
  return [
    counted(details.parcel_count, 'parcel'),
    counted(details.total_weight_grams, 'g'),
    counted(along, `accompanying passenger${along === 1 ? '' : 's'}`),
  ]
    .flat()
    .join(' · ');
}

/** Sender and driver have parted, so no cash is handed over for the fee. */
const feeText = (
  { cancellation_fee_cents: fee, final_driver_earnings_cents: share }: Job,
  driver: boolean,
) =>
  driver
    ? `Your share: ${share == null ? 'not confirmed yet' : money(share)}. There is nothing to collect.`
    : takenFromWallet(fee ?? 0);

/** What each of the two has to know of the cash once support has ended the delivery. */
const refundText = (cents: number, driver: boolean) =>
  driver
    ? `Keep the ${money(cents)} in cash: VURO has paid the sender back, and takes the same amount off your next payout.`
    : `VURO has put the ${money(cents)} into your wallet. The driver owes you nothing.`;

const CashCard = ({ cash, driver }: { cash: CashStatus; driver: boolean }) => (
  <Card>
    <Heading>Cash payment status</Heading>
    {/* For a parcel that comes back, or was delivered unpaid, the booker owes the money, whoever was to pay. */}
    {cash.return_required || cash.delivered_unpaid ? null : (
      <Copy>
        {cash.cash_payer === 'SENDER'
          ? 'Sender pays the delivery fare at pickup.'
          : 'Recipient pays the delivery fare at delivery.'}
      </Copy>
    )}
    <Txt as="display">{money(cash.amount_cents)}</Txt>
    <Copy>{courierPaymentLabel(cash)}</Copy>
    {cash.return_required ? (
      <>
        <Copy>
          {`Return fee: ${money(cash.return_fee_cents)} · due now: ${money(cash.return_fee_due_cents)}`}
        </Copy>
        <Copy>{`Cash still due: ${money(cash.remaining_cash_due_cents)}`}</Copy>
        <Copy muted>The booker arranges any unpaid delivery cash and the return cash.</Copy>
      </>
    ) : null}
    {cash.returned_unpaid || cash.delivered_unpaid ? (
      <>
        {cash.cash_received_cents ? (
          <Copy>
            {`Paid so far: ${money(cash.cash_received_cents)} · still due: ${money(cash.unpaid_cents)}`}
          </Copy>
        ) : null}
        <Copy>{`Unpaid Driver earnings: ${money(cash.unpaid_driver_earnings_cents)}`}</Copy>
        <Copy muted>
          These earnings remain unpaid until collection. VURO has not advanced them. New booker bookings are
          paused until the remaining balance is collected.
        </Copy>
      </>
    ) : null}
    {cash.support_settled_cents ? (
      <Copy>
        {driver
          ? `The booker paid ${money(cash.support_settled_cents)} to VURO. Your share comes with your next payout.`
          : `You paid ${money(cash.support_settled_cents)} to VURO. You owe the driver nothing.`}
      </Copy>
    ) : (
      <Copy muted>Cash receipt is recorded from the Driver’s confirmation.</Copy>
    )}
  </Card>
);

const styles = StyleSheet.create({
  calls: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.xl },
});
