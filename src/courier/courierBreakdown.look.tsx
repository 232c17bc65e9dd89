import type { Looks } from '../ui/look/Stage';
import { Page } from '../ui/page/layout';
import type { CourierBreakdown } from './breakdown';
import { BookerBreakdownSteps, DriverBreakdownSteps } from './breakdownSteps';
import { CourierBreakdownView } from './CourierBreakdownView';
import { brokenDown, delivery } from './sampleDelivery';

const nothing = () => undefined;
const entries = { pin: '', ticked: null, type: nothing, tick: nothing };
const view = (role: 'rider' | 'driver', changes: Partial<CourierBreakdown>, pin = '') => {
  const record = { ...brokenDown, ...changes };
  const steps = { record, entries, ready: true };
  return (
    <Page>
      <CourierBreakdownView
        job={delivery}
        record={record}
        driver={role === 'driver'}
        busy={false}
        failure=""
        error=""
        onPlace={role === 'driver' ? nothing : undefined}
        onRefresh={nothing}
        onSafety={nothing}
      >
        {role === 'driver' ? (
          <DriverBreakdownSteps {...steps} onVerify={nothing} onRefund={nothing} onClose={nothing} />
        ) : (
          <BookerBreakdownSteps {...steps} pin={pin} onPin={nothing} onReceived={nothing} />
        )}
      </CourierBreakdownView>
    </Page>
  );
};
const back = { return_verified: true };
const declared = { ...back, refund_declared: true };
const settled = {
  ...declared,
  refund_confirmed: true,
  cash_refunded_cents: 605,
  net_cash_collected_cents: 0,
};

export default {
  'booker, on the way back': view('rider', {}, '730118'),
  'booker, refund declared': view('rider', declared),
  'booker, returned': view('rider', { ...settled, return_completed: true }),
  'driver, on the way back': view('driver', {}),
  'driver, refund due': view('driver', back),
  'driver, settled': view('driver', { ...settled, vehicle_review_required: true }),
} satisfies Looks;
