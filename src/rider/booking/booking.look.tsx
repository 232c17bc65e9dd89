import type { ComponentProps, ReactNode } from 'react';
import { View } from 'react-native';
import type { Job } from '../../core/records/trip';
import type { SavedPlace } from '../../maps/placesStore';
import { Layer } from '../../ui/layers/Layer';
import type { Looks } from '../../ui/look/Stage';
import { RidePaymentChoice } from '../payments/RidePaymentChoice';
import { LocationQuestion } from './LocationPrompt';
import { KnownPlaces } from './PlaceEntry';
import { dropQuote, type PlanChange } from './plan';
import { ReviewStep } from './ReviewStep';
import { SchedulePage } from './RiderSchedulePicker';
import { RouteStep } from './RouteStep';
import { PassengersPage } from './rides/PassengersPage';
import { PreferencesPage } from './rides/RiderRidePreferences';
import { SpecialRidesPage } from './rides/RiderSpecialRides';
import { RideStep } from './rides/RideStep';
import { now, offer, pricedPlan, quoteOf, rosebank, soweto, stepOf, tiers } from './samplePlan';
import type { StepProps } from './step';

const act = async () => undefined;
const estimate = (vehicle_tier_code: string, at: number) => ({
  vehicle_tier_code,
  standard_total_cents: 6200 + at * 2450,
  standard_estimated_wait_seconds: 180 + at * 60,
  standard_available: at < 5,
});
const estimates = {
  byTier: Object.fromEntries(tiers.map(({ code }, at) => [code, estimate(code, at)])),
  routeSeconds: 1080,
  route: null,
};

const page = (step: ReactNode) => (
  <Layer kind="bleed" label="Plan your ride">
    {step}
  </Layer>
);
const route = (change: PlanChange, more?: Partial<StepProps>) =>
  page(<RouteStep {...stepOf({ step: 'locations', ...change })} {...more} />);
const rides = (change: PlanChange, more?: Partial<ComponentProps<typeof RideStep>>) =>
  page(
    <RideStep
      {...stepOf({ step: 'ride', ...change })}
      map={() => <View style={{ flex: 1, backgroundColor: '#DCE9DC' }} />}
      estimates={estimates}
      estimating={false}
      loading={false}
      onQuote={act}
      onChoose={act}
      onFilter={act}
      onConfirm={act}
      {...more}
    />,
  );
const payment = (
  <RidePaymentChoice
    saved={{ cards: [], known: true, failed: false, loading: false }}
    cardAvailable
    value={pricedPlan.payment}
    onChange={act}
    onOpen={act}
  />
);
const review = (change: PlanChange = {}) =>
  page(
    <ReviewStep
      {...stepOf(change)}
      family={null}
      payment={payment}
      onQuote={act}
      onVehicle={act}
      onOrder={act}
    />,
  );

const later = { scheduled: true, date: '2027-03-02', time: '08:30' };
const trip = (id: string, address: string) =>
  ({ id, dropoff_lat: -26, dropoff_lng: 28, dropoff_address: address }) as Job;
const home: SavedPlace = { id: 'h', userId: 'u1', kind: 'home', name: 'Home', point: soweto };
const special = {
  passengers: 2,
  assistedAvailable: true,
  assistedSelected: false,
  bakkieAvailable: true,
  bakkieSelected: false,
  womenValue: null,
  womenAvailable: true,
  error: '',
  onClose: act,
  onApply: act,
  onClear: act,
};
const preferences = {
  conversation: 'QUIET',
  audio: 'MUSIC_REQUEST',
  musicRequest: '',
  luggageAssistance: true,
  assistanceNotes: '',
} as const;
const schedule = {
  policy: offer.policy,
  date: '',
  time: '',
  serverNow: () => now,
  onChange: act,
  onConfirm: act,
  onClose: act,
  onRefresh: act,
};

export default {
  'known places': (
    <View style={{ padding: 16, gap: 16 }}>
      <KnownPlaces
        places={[home, { ...home, id: 'f', kind: 'favourite', name: 'Gogo’s house in the Eastern Cape' }]}
        trips={[trip('a', 'O. R. Tambo International Airport, Kempton Park'), trip('b', rosebank.address)]}
        disabled={false}
        onChoose={act}
      />
    </View>
  ),
  route: route({ stops: [soweto, null], ...later }),
  'route with an error': route(
    { destination: null },
    { error: 'Choose your destination before continuing.' },
  ),
  rides: rides({}),
  'rides while a price comes': rides(dropQuote(pricedPlan), { busy: true, locked: true }),
  'rides without prices': rides(
    { ...dropQuote(pricedPlan), groupRideOnly: true, passengers: 7 },
    { estimates: undefined, standing: 'Connection interrupted. Check your rides before trying again.' },
  ),
  'no ride fits': rides({ women: 'WOMEN_PLUS', passengers: 3 }),
  review: review({ passengersConfirmed: false }),
  'review of a scheduled ride': review(later),
  'review without a driver': review({ quote: quoteOf({ standard_available: false }), petFriendly: false }),
  'review, price expired': review({ quote: quoteOf({ expires_at: '2027-03-01T07:00:00Z' }) }),
  'rides for later, for five': rides({ ...later, passengers: 5 }),
  passengers: <PassengersPage passengers={5} seats={8} onChange={act} onClose={act} />,
  'where am I': <LocationQuestion locating={false} onLocate={act} onManual={act} onClose={act} />,
  preferences: <PreferencesPage value={preferences} onChange={act} onClose={act} onSave={act} />,
  'special rides': <SpecialRidesPage {...special} womenValue="WOMEN_PLUS" />,
  'special rides for four': (
    <SpecialRidesPage
      {...special}
      passengers={4}
      womenAvailable={false}
      womenReason="Women rides require a Female declaration and an approved Security Check identity."
      error="Assisted cannot be combined with Ride Share yet. Turn off Share first."
    />
  ),
  schedule: <SchedulePage {...schedule} onNow={act} />,
  'schedule closed': <SchedulePage {...schedule} policy={null} />,
} satisfies Looks;
