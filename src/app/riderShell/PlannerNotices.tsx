import type { ReactNode } from 'react';
import { Txt } from '../../ui/base/Txt';
import { ErrorNotice } from '../../ui/kits/riderKit';
import type { Prefill } from './shellState';

type Props = {
  error: string;
  /** How many rides wait for their time */
  waiting: number;
  debts: ReactNode;
  checkingBalance: boolean;
};

/** What the planner says about bookings in general. */
export const PlannerNotices = ({ error, waiting, debts, checkingBalance }: Props) => (
  <>
    <ErrorNotice message={error} />
    {waiting > 0 ? (
      <Txt as="small" muted>
        {`${waiting} future scheduled ride${waiting === 1 ? ' is' : 's are'} waiting for dispatch. You can still schedule another ride or request one now.`}
      </Txt>
    ) : null}
    {debts}
    {checkingBalance ? (
      <Txt as="small" muted live>
        Checking your booking balance…
      </Txt>
    ) : null}
  </>
);

/** Where the planner's route came from, for the rider to look it over. */
export function prefillNotice(prefill: Prefill | null): string {
  if (prefill?.share?.rideShare) {
    return 'Ride Share route restored. Review a fresh shared estimate before retrying.';
  }
  if (prefill?.share) {
    return 'Ride Share route restored for Solo. Review the fresh full Solo price before requesting.';
  }
  return prefill
    ? 'Route filled from a past ride. Review pickup, current price, availability and payment before confirming.'
    : '';
}
