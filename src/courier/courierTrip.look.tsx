import { View } from 'react-native';
import type { Job } from '../core/records/trip';
import type { Looks } from '../ui/look/Stage';
import { Page } from '../ui/page/layout';
import { CourierPinCard } from './CourierPinCard';
import { CourierTripView } from './CourierTripView';
import type { CashStatus } from './cashStatus';
import type { PinKind } from './courierPins';
import { ParcelNowView } from './ParcelNow';
import { cash, delivery, senderPage } from './sampleDelivery';

const nothing = () => undefined;
const view = (job: Partial<Job>, paid: Partial<CashStatus>, kind?: PinKind, pin = '', more = {}) => (
  <Page>
    <CourierTripView job={{ ...delivery, ...job }} cash={{ ...cash, ...paid }} {...senderPage} {...more}>
      {kind ? <CourierPinCard kind={kind} pin={pin} disabled={false} onAsk={nothing} /> : null}
    </CourierTripView>
  </Page>
);
const now = {
  title: 'Delivery in progress',
  address: '3 Atterbury Road, Menlyn, Pretoria',
  kind: 'delivery',
  pin: '730118',
  refund: false,
  busy: false,
  error: '',
  onPin: nothing,
  onOpen: nothing,
} as const;

export default {
  loading: view({}, {}, undefined, '', { cash: undefined, parcel: undefined, enabled: false }),
  failed: view({}, {}, 'pickup', '', {
    failure: 'The pickup PIN is verified, expired or locked. Refresh the delivery.',
  }),
  'delivered unpaid': view(
    { job_status: 'COMPLETED' },
    {
      delivery_completed: true,
      delivered_unpaid: true,
      unpaid_cents: 605,
      unpaid_driver_earnings_cents: 94,
    },
  ),
  cancelled: view({ job_status: 'CANCELLED', cancellation_fee_cents: 2500 }, {}),
  'ended by support': view(
    { job_status: 'CANCELLED', cancellation_fee_cents: 0, started_at: '2026-05-04T10:00:00Z' },
    { cash_received_cents: 6050, support_refund_cents: 6050 },
  ),
  'settled by support': view(
    { job_status: 'COMPLETED' },
    { delivery_completed: true, cash_receipt_confirmed: true, support_settled_cents: 605 },
  ),
  'on the home': (
    <View style={{ padding: 16, gap: 12 }}>
      <ParcelNowView {...now} />
      <ParcelNowView {...now} title="Finding a courier" kind={null} pin="" />
      <ParcelNowView {...now} title="Parcel returned · refund check" kind={null} pin="" refund />
      <ParcelNowView
        {...now}
        pin=""
        error="The delivery PIN is verified, expired or locked. Refresh the delivery."
      />
    </View>
  ),
  'driver’s view': view({ job_status: 'IN_PROGRESS' }, {}, undefined, '', { driver: true }),
} satisfies Looks;
