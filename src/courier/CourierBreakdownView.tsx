import type { ReactNode } from 'react';
import type { Job } from '../core/records/trip';
import { money } from '../ui/formats/money';
import { PlanProblem } from '../ui/kits/planKit';
import { Button, Card, Copy, Heading } from '../ui/kits/riderKit';
import type { CourierBreakdown } from './breakdown';
import type { CourierPageProps } from './CourierTripView';
import { SupportCard } from './SupportCard';

type Props = CourierPageProps & {
  job: Job;
  /** Absent until it has been read. */
  record?: CourierBreakdown;
  /** The driver reads it, not the booker. */
  driver: boolean;
  /** Shows where the parcel goes. */
  onPlace?: () => void;
  onRefresh: () => void;
  onHelp?: () => void;
  onSafety: () => void;
  /** What this person can do about the return now. */
  children?: ReactNode;
};

/** A parcel that comes back because its vehicle broke down, as both sides see it. */
export const CourierBreakdownView = ({ job, record, driver, children, ...props }: Props) => (
  <>
    <PlanProblem error={props.failure} standing={props.error} />
    {record?.return_verified ? null : (
      <Copy>
        {driver
          ? 'Do not drive an unsafe vehicle. Contact VURO support to arrange a safe return.'
          : 'VURO arranges the way back. Whoever brings the parcel needs the return PIN.'}
      </Copy>
    )}
    {children}
    <Card>
      <Heading>Return destination</Heading>
      <Copy>{job.pickup_address || 'Original sender pickup'}</Copy>
      <Copy muted>
        The original delivery was not completed. No additional return fee applies to this breakdown.
      </Copy>
      {props.onPlace ? <Button title="Open sender location" secondary onPress={props.onPlace} /> : null}
    </Card>
    {record ? <MoneyCard record={record} /> : null}
    {driver && record?.vehicle_review_required ? (
      <Copy muted>The affected vehicle needs VURO review before receiving new jobs.</Copy>
    ) : null}
    <Button title="Refresh return and refund" secondary disabled={props.busy} onPress={props.onRefresh} />
    <SupportCard onHelp={props.onHelp} carried={!record?.return_completed} onSafety={props.onSafety} />
  </>
);

const MoneyCard = ({ record }: { record: CourierBreakdown }) => (
  <Card>
    <Heading>Fare and refund</Heading>
    <Copy>{`Original delivery quote: ${money(record.original_delivery_amount_cents)}`}</Copy>
    <Copy>Additional return fee: R0.00</Copy>
    <Copy>{`Cash refund required: ${money(record.cash_refund_due_cents)}`}</Copy>
    <Copy>{refundText(record)}</Copy>
    {record.refund_required ? (
      <Copy muted>Parcel-return verification does not confirm a cash refund.</Copy>
    ) : null}
    {record.return_completed ? (
      <>
        <Heading>Final charge: R0.00</Heading>
        <Copy>Driver earnings: R0.00 · platform fees: R0.00</Copy>
      </>
    ) : null}
  </Card>
);

function refundText({ refund_required, refund_confirmed, refund_declared }: CourierBreakdown): string {
  if (!refund_required) return 'No cash was collected, so no cash refund is due.';
  if (refund_confirmed) return 'The booker confirmed that the original payer received the full refund.';
  return refund_declared
    ? 'The Driver declared the cash refund. Booker confirmation is still needed.'
    : 'The cash refund has not been confirmed.';
}
