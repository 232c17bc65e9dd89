import { useState } from 'react';
import { Button, Card, Copy } from '../ui/kits/riderKit';
import { CourierChoices } from './CourierChoices';
import { Confirm } from './CourierDriverCash';
import { type CourierDriverProps, type FailureReason, failureReasons } from './driverDelivery';

/** When the parcel can't be handed over: nobody takes it, or the vehicle doesn't get there. */
export function CourierDriverTrouble({
  job,
  cash,
  ready,
  returning,
  pin,
  entries,
  driver,
}: CourierDriverProps) {
  const [open, setOpen] = useState(false);
  const [reason, setReason] = useState<FailureReason>('RECIPIENT_UNAVAILABLE');
  if (job.job_status !== 'IN_PROGRESS' || returning || pin.verified) return null;
  const reasons = failureReasons(cash);
  const chosen = reasons.find(({ value }) => value === reason)?.value ?? 'RECIPIENT_UNAVAILABLE';
  return (
    <>
      <Card>
        <Button
          title={open ? 'Keep working on delivery' : 'Delivery could not be completed'}
          secondary
          disabled={!ready}
          onPress={() => setOpen(!open)}
        />
        {open ? (
          <>
            <CourierChoices
              label="Why could delivery not be completed?"
              choices={reasons}
              value={chosen}
              onChange={setReason}
              disabled={!ready}
            />
            <Copy>
              Report only at the destination after attempting the delivery. This starts the return to the
              sender; it does not complete the job.
            </Copy>
            <Button
              title="Record failed delivery and return"
              danger
              disabled={!ready}
              final
              onPress={() => driver.fail(chosen, () => setOpen(false))}
            />
          </>
        ) : null}
      </Card>
      <Confirm
        title="Vehicle breakdown"
        text="Stop safely and contact VURO support. A breakdown return has no extra return fee. Any cash collected must be refunded in full."
        tick="breakdown"
        box="A vehicle breakdown prevents this delivery."
        button="Report breakdown and return parcel"
        entries={entries}
        may={ready && driver.may.reportBreakdown}
        onConfirm={driver.reportBreakdown}
      />
    </>
  );
}
