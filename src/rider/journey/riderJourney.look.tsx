import { View } from 'react-native';
import { sampleRequest, sampleStop } from '../../trip/sampleRequest';
import { ago, ride } from '../../trip/sampleRide';
import { PickupButton } from '../../ui/kits/pickupKit';
import type { Looks } from '../../ui/look/Stage';
import { HelpContext } from '../../ui/page/PageBoundary';
import { JourneyPage, JourneyTools } from './journeyKit';
import { DetailsPage, MessagePage, PaymentPage, SafeStopPage, SharePage } from './journeyPages';
import { ReceiptView, type ReceiptViewProps, RideView, type RideViewProps } from './RiderJourneyViews';
import { paymentView } from './useRidePayment';

const press = () => undefined;
const driver = {
  name: 'Thandeka Mokoena',
  vehicle: { make: 'Toyota', model: 'Corolla Quest', colour: 'Silver', registration_number: 'JR 45 KL GP' },
};
const map = <View style={{ flex: 1, minHeight: 208, backgroundColor: '#DCE9DC' }} />;
const common = {
  driver,
  ratings: { driver: { score: 4.87, completedTrips: 1245 } },
  stale: false,
  busy: false,
  error: '',
  onBack: press,
  onHelp: press,
  onRefresh: press,
  onOpen: press,
};
const riding = (props: Partial<RideViewProps>) => (
  <RideView
    {...common}
    job={{ ...ride, job_status: 'IN_PROGRESS' }}
    map={() => map}
    arrival="Arriving 21:45 · 14 min"
    live={{ position: {}, line: {}, error: '' }}
    request={sampleRequest}
    canCall
    recenter={press}
    onCall={press}
    onSafety={press}
    onReview={press}
    {...props}
  />
);

const done = {
  ...ride,
  job_status: 'COMPLETED' as const,
  completed_at: ago(600),
  final_total_cents: 19_200,
  final_transport_fare_cents: 16_950,
  booking_fee_cents: 1500,
  priority_surcharge_cents: 0,
  waiting_fee_cents: 750,
  stop_wait_fee_cents: 0,
  actual_tolls_cents: 0,
  fare_adjustment_cents: 0,
};
const receipt = (job: object, props?: Partial<ReceiptViewProps>) => {
  const given = { ...done, ...job };
  return (
    <ReceiptView
      {...common}
      job={given}
      stops={[]}
      map={map}
      payment={{ view: paymentView(given) }}
      rated={false}
      onRate={press}
      {...props}
    />
  );
};

const page = (title: string, content: React.ReactNode, hero = false) => (
  <JourneyPage
    title={title}
    hero={hero}
    headerAction={<PickupButton title="Details" onPress={press} />}
    onBack={press}
  >
    {content}
  </JourneyPage>
);
const call = { canCall: true, onCall: press };
const details = {
  parted: false,
  stops: [
    {
      id: 'a',
      position: 1,
      lat: 0,
      lng: 0,
      address: 'Zoo Lake',
      stop_status: 'ARRIVED',
      arrived_at: ago(75),
    },
  ],
  payment: paymentView(done),
  preference: { value: 'QUIET', changed: false, note: '', choose: press, save: async () => undefined },
  busy: false,
  stale: false,
  loading: false,
  onPayment: press,
  onSavePreference: press,
  onSafety: press,
  onRefresh: press,
  onHelp: press,
};

export default {
  riding: riding({}),
  'riding, no position': riding({
    arrival: '',
    live: { position: null, line: null, error: '' },
    canCall: false,
  }),
  'riding, the driver asks for a stop': riding({
    request: { ...sampleRequest, change: sampleStop, asked: true },
  }),
  'riding, a stop is agreed': riding({
    request: { ...sampleRequest, ended: 'The stop is agreed. The new fare is R219.00.' },
  }),
  'riding, lost': riding({
    stale: true,
    arrival: '',
    canCall: false,
    error: 'Your connection was interrupted.',
  }),
  completed: receipt({}),
  'ended early': receipt(
    { job_status: 'ENDED_EARLY', ended_early_at: ago(60), ending_disposition: 'REVIEW_PENDING' },
    { ending: 'RIDER_REQUEST' },
  ),
  'cancelled, from the history': (
    <HelpContext value={null}>
      {receipt({ job_status: 'CANCELLED', cancellation_fee_cents: 2500 }, { driver: null, stale: true })}
    </HelpContext>
  ),
  tools: page(
    'Trip tools',
    <JourneyTools onReview={press} busy={false} endingOpen={false} onEndingOpen={press} onOpen={press} />,
    true,
  ),
  'tools, to end early': page(
    'Trip tools',
    <JourneyTools busy={false} endingOpen onEndingOpen={press} onOpen={press} />,
    true,
  ),
  share: page('Share trip', <SharePage busy={false} note="" onSummary={press} onLocation={press} />),
  'safe stop': page(
    'Request a safe stop',
    <SafeStopPage {...call} canEnd onKeepRiding={press} onEnding={press} />,
  ),
  message: page('Message your driver', <MessagePage {...call} onHelp={press} />),
  payment: page(
    'Payment status',
    <PaymentPage
      method="CASH"
      payment={paymentView(done)}
      error=""
      busy={false}
      onRefresh={press}
      onHelp={press}
    />,
  ),
  'details on the way': page(
    'Ride details',
    <DetailsPage {...details} job={{ ...ride, stop_wait_per_minute_cents: 150 }} riding />,
  ),
  'details after': page('Ride details', <DetailsPage {...details} job={done} riding={false} />),
} satisfies Looks;
