import { isCompleted } from '../core/records/trip';
import { CheckBox } from '../ui/Check';
import { money } from '../ui/formats/money';
import { Button, Card, Copy, Heading } from '../ui/kits/riderKit';
import type { CourierDriverProps } from './driverDelivery';
import type { Tick } from './useEntries';

type Props = CourierDriverProps & {
  /** The records are fresh and nothing is being sent. Unlike `ready`, also with the courier service switched off. */
  settled: boolean;
};

/** Money that didn't come, or comes late. */
export function CourierDriverCash({ job, cash, returning, ready, settled, entries, driver }: Props) {
  const late = (cash?.returned_unpaid || cash?.delivered_unpaid) && isCompleted(job);
  const unpaidReturn =
    returning && job.job_status === 'IN_PROGRESS' && cash?.return_verified && !cash.cash_receipt_confirmed;
  return (
    <>
      {driver.canCloseDelivery ? (
        <Confirm
          title="Parcel delivered, but cash unpaid"
          text="Use this only after the recipient received the parcel and no cash was received. A partial payment or disputed handover needs VURO support."
          tick="unpaid"
          box="The parcel was delivered, and I received no cash for this delivery."
          button="Finish delivery with unpaid balance"
          entries={entries}
          may={ready && driver.may.closeDelivery}
          onConfirm={driver.closeUnpaidDelivery}
          note="The booker owes the original fare. No return fee is added. Driver earnings stay unpaid, and no platform fees post until cash is collected."
        />
      ) : null}
      {unpaidReturn ? (
        <Confirm
          title="Booker has not paid"
          text={`Use this only if no part of the remaining ${money(cash.remaining_cash_due_cents)} was received. For partial cash or a dispute, contact VURO support.`}
          tick="unpaid"
          box="No additional cash was received; the remaining balance is unpaid."
          button="Finish verified return with unpaid balance"
          entries={entries}
          may={settled && driver.may.closeReturn}
          onConfirm={driver.closeUnpaidReturn}
        />
      ) : null}
      {late ? (
        <Confirm
          main
          title="Record late cash payment"
          text={`Record only the full remaining ${money(cash.unpaid_cents)} actually received. Go off duty with no active trip before confirming.`}
          tick="late-cash"
          box="I received the full unpaid balance in cash."
          button="Confirm late cash received"
          entries={entries}
          may={settled && driver.may.recordLate}
          onConfirm={driver.recordLateCash}
        />
      ) : null}
    </>
  );
}

type ConfirmProps = Pick<Props, 'entries'> & {
  title: string;
  text: string;
  tick: Tick;
  box: string;
  button: string;
  /** The usual next step, not a way out such as closing a delivery unpaid. */
  main?: boolean;
  may: boolean;
  onConfirm: () => void;
  note?: string;
};

/** One thing that a driver vouches for: a tick first, then the button. */
export function Confirm({ entries, tick, may, main = false, ...props }: ConfirmProps) {
  const ticked = entries.ticked === tick;
  return (
    <Card>
      <Heading>{props.title}</Heading>
      <Copy>{props.text}</Copy>
      <CheckBox label={props.box} value={ticked} disabled={!may} onChange={(on) => entries.tick(tick, on)} />
      <Button
        title={props.button}
        secondary={!main}
        disabled={!may || !ticked}
        final
        onPress={props.onConfirm}
      />
      {props.note ? <Copy muted>{props.note}</Copy> : null}
    </Card>
  );
}
