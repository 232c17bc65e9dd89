import type { Job } from '../core/records/trip';
import { tracking } from '../trip/sampleRide';
import type { Looks } from '../ui/look/Stage';
import { Page } from '../ui/page/layout';
import { CourierDriverCash } from './CourierDriverCash';
import { CourierDriverSteps } from './CourierDriverSteps';
import { CourierDriverTrouble } from './CourierDriverTrouble';
import type { CashStatus } from './cashStatus';
import { courierCanCloseUnpaidDelivery } from './courierStatus';
import { type CourierDriverProps, cashDue } from './driverDelivery';
import { cash, delivery, parcel } from './sampleDelivery';

const nothing = () => undefined;
const acts = {
  setOut: nothing,
  arrive: nothing,
  start: nothing,
  checkPin: nothing,
  receiveCash: nothing,
  complete: nothing,
  fail: nothing,
  closeUnpaidDelivery: nothing,
  closeUnpaidReturn: nothing,
  recordLateCash: nothing,
  reportBreakdown: nothing,
};

function view(job: Partial<Job>, paid: Partial<CashStatus> = {}, more: Partial<CourierDriverProps> = {}) {
  const now = { ...delivery, ...job };
  const money = { ...cash, ...paid };
  const received = { ...parcel, delivery_pin_verified: more.pin?.verified && !paid.return_required };
  const returning = money.return_required === true;
  const props: CourierDriverProps = {
    job: now,
    cash: money,
    parcel: received,
    returning,
    ready: true,
    atDoor: !['DRIVER_ASSIGNED', 'DRIVER_EN_ROUTE'].includes(now.job_status),
    pin: { kind: 'delivery', verified: false },
    entries: { pin: '', ticked: null, type: nothing, tick: nothing },
    driver: {
      ...acts,
      due: cashDue(now, money, received),
      canCloseDelivery: courierCanCloseUnpaidDelivery(now, money, received),
      may: { closeDelivery: true, closeReturn: true, recordLate: true, reportBreakdown: true },
    },
    ...more,
  };
  return (
    <Page>
      {now.job_status === 'COMPLETED' ? null : (
        <CourierDriverSteps
          {...props}
          busy={false}
          next={
            (!returning && now.job_status === 'IN_PROGRESS' ? now.dropoff_address : now.pickup_address) ?? ''
          }
          tracking={tracking}
          onNavigate={nothing}
        />
      )}
      <CourierDriverCash {...props} settled />
      <CourierDriverTrouble {...props} />
    </Page>
  );
}
const verified = { pin: { kind: 'delivery' as const, verified: true } };
const underway = { job_status: 'IN_PROGRESS' as const };
const back = { return_required: true, return_verified: true, remaining_cash_due_cents: 905 };

export default {
  accepted: view({ job_status: 'DRIVER_ASSIGNED' }),
  'to the sender': view({ job_status: 'DRIVER_EN_ROUTE' }),
  'at the sender': view({ job_status: 'WAITING_FOR_VERIFICATION' }),
  'on the way': view(underway, {}, { atDoor: false }),
  'at the recipient': view(underway),
  'handed over': view(underway, {}, verified),
  paid: view(underway, { cash_receipt_confirmed: true }, verified),
  'back at the sender': view(underway, back, verified),
  'paid late': view(
    { job_status: 'COMPLETED' },
    { delivered_unpaid: true, unpaid_cents: 605 },
    { ...verified, entries: { pin: '', ticked: 'late-cash', type: nothing, tick: nothing } },
  ),
} satisfies Looks;
