import type { ReactNode } from 'react';
import { CardPayment } from '../../trip/PaymentStatusCard';
import type { PaystackTrip } from '../../trip/paystackTrip';
import { ago, ride, tracking, untracked } from '../../trip/sampleRide';
import { SafetyPage } from '../../trip/TripSafety';
import type { Looks } from '../../ui/look/Stage';
import { Page } from '../../ui/page/layout';
import { TrackingCard } from './TrackingCard';

const nothing = () => undefined;
const page = (content: ReactNode) => <Page>{content}</Page>;
const arrived = { ...ride, job_status: 'DRIVER_ARRIVED' as const, driver_arrived_at: ago(75) };
const safety = { busy: false, error: '', shared: false, onCall: nothing, onShare: nothing, onClose: nothing };
const charge: PaystackTrip = {
  ok: true,
  environment: 'live',
  operation: { id: '9f3c21aa-77', state: 'CUSTOMER_ACTION_REQUIRED', amount_cents: 18_450 },
};
const payment = { loading: false, checking: false, error: '', onCheck: nothing, onRefresh: nothing };

export default {
  'tracking, rider': page(<TrackingCard job={ride} role="rider" tracking={tracking} onSafety={nothing} />),
  'tracking, driver waits': page(
    <TrackingCard job={arrived} role="driver" tracking={tracking} onSafety={nothing} />,
  ),
  'tracking, lost': page(
    <TrackingCard
      job={ride}
      role="rider"
      tracking={{ ...tracking, route: null, routeTime: () => null, error: 'Offline' }}
      onSafety={nothing}
    />,
  ),
  'tracking, searching': page(
    <>
      <TrackingCard
        job={{ ...ride, job_status: 'SEARCHING', driver_user_id: null }}
        role="rider"
        tracking={untracked}
        onSafety={nothing}
      />
      <TrackingCard job={ride} role="rider" tracking={tracking} onSafety={nothing} compact />
    </>,
  ),
  safety: <SafetyPage {...safety} />,
  'safety, locating': <SafetyPage {...safety} busy />,
  'safety, no position': (
    <SafetyPage {...safety} error="Allow location access in phone settings to use this feature." />
  ),
  'safety, shared': <SafetyPage {...safety} shared />,
  'card payment': page(<CardPayment {...payment} record={charge} />),
  'card payment, unread': page(<CardPayment {...payment} record={undefined} loading />),
  'card payment, failed read': page(
    <CardPayment {...payment} record={undefined} error="Check your connection and try again." />,
  ),
} satisfies Looks;
