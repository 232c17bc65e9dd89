import { View } from 'react-native';
import type { Job } from '../core/records/trip';
import { AssignedDriverCard } from '../trip/AssignedDriverCard';
import { tracking } from '../trip/sampleRide';
import type { Looks } from '../ui/look/Stage';
import { Page } from '../ui/page/layout';
import { CourierPinCard } from './CourierPinCard';
import { CourierTripView } from './CourierTripView';
import type { CashStatus } from './cashStatus';
import type { PinKind } from './courierPins';
import { ParcelNowView } from './ParcelNow';
import { cash, delivery, parcel } from './sampleDelivery';

const nothing = () => undefined;
const view = (job: Partial<Job>, paid: Partial<CashStatus>, kind?: PinKind, pin = '', more = {}) => (
  <Page>
    <CourierTripView
      job={{ ...delivery, ...job }}
      cash={{ ...cash, ...paid }}
      parcel={parcel}
      driver={false}
      busy={false}
      failure=""
      error=""
      enabled
      onBack={nothing}
      onCall={nothing}
      onRefresh={nothing}
      onHelp={nothing}
      onSafety={nothing}
      {...more}
    >
      {kind ? (
        <CourierPinCard kind={kind} pin={pin} disabled={false} onAsk={nothing}>
          {kind === 'pickup' ? (
            <AssignedDriverCard
              pinMode
              tier={null}
              name="Thandeka Mokoena"
              vehicle={tracking.data?.driver?.vehicle}
            />
          ) : null}
        </CourierPinCard>
      ) : null}
    </CourierTripView>
  </Page>
);
const now = {
  title: 'On the way',
  address: '3 Atterbury Road, Menlyn, Pretoria',
  kind: 'delivery',
  pin: '730118',
  busy: false,
  error: '',
  onPin: nothing,
  onOpen: nothing,
} as const;
const returning = { return_required: true, return_fee_due_cents: 0 };

export default {
  'at the sender': view({}, {}, 'pickup', '0427'),
  'on the way': view({ job_status: 'IN_PROGRESS' }, {}, 'delivery'),
  'on the way back': view({ job_status: 'IN_PROGRESS' }, returning, 'return', '730118'),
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
  'looking for a courier': view({ job_status: 'SEARCHING', driver_user_id: null }, {}),
  'on the home': (
    <View style={{ padding: 16, gap: 12 }}>
      <ParcelNowView {...now} />
      <ParcelNowView {...now} title="Finding a courier" kind={null} pin="" />
      <ParcelNowView
        {...now}
        pin=""
        error="The delivery PIN is verified, expired or locked. Refresh the delivery."
      />
    </View>
  ),
  'driver’s view': view({ job_status: 'IN_PROGRESS' }, {}, undefined, '', { driver: true }),
} satisfies Looks;
