import { View } from 'react-native';
import { fakePoll } from '../../core/fakePoll';
import type { Job } from '../../core/trip';
import type { SavedPlace } from '../../maps/placesStore';
import type { Looks } from '../../ui/look/Stage';
import { LocationQuestion } from './LocationPrompt';
import { KnownPlaces } from './PlaceEntry';
import { PlanPage } from './PlanPage';
import { dropQuote, type PlanChange } from './plan';
import { now, offer, pricedPlan, quoteOf, rosebank, soweto, tiers } from './planFixture';
import { SchedulePage } from './RiderSchedulePicker';
import { PreferencesPage } from './rides/RiderRidePreferences';
import { SpecialRidesPage } from './rides/RiderSpecialRides';
import type { Planner } from './useBooking';

const act = async () => undefined;
const ownRides = {
  ok: true,
  contract: 'VURO_FAMILY_RIDES_1',
  user_id: 'u1',
  booking_enabled: true,
  billing_integrated: false,
  live_location_shared: false,
  has_more: false,
  families: [],
};
const poll = fakePoll();
const estimate = (vehicle_tier_code: string, at: number) => ({
  vehicle_tier_code,
  standard_total_cents: 6200 + at * 2450,
  standard_estimated_wait_seconds: 180 + at * 60,
  standard_available: at < 5,
});

const planner = (change: PlanChange = {}, more: Partial<Planner> = {}): Planner => {
  const plan = { ...pricedPlan, ...change };
  return {
    api: { epoch: 1, session: { user: { id: 'u1' } }, request: async () => ownRides },
    plan,
    offer,
    tier: tiers.find(({ code }) => code === plan.tierCode),
    estimates: {
      ...poll,
      data: {
        byTier: Object.fromEntries(tiers.map(({ code }, at) => [code, estimate(code, at)])),
        routeSeconds: 1080,
        route: null,
      },
    },
    service: { catalogue: poll, schedule: poll, women: poll, security: poll },
    pickup: { hint: '' },
    places: { data: [], error: '' },
    serverNow: () => now,
    scheduleError: '',
    tripNotice: '',
    error: '',
    busy: false,
    locked: false,
    change: act,
    note: act,
    choose: act,
    openLater: act,
    confirmRide: act,
    order: act,
    ...more,
  } as Planner;
};

const page = (change?: PlanChange, more?: Partial<Planner>) => (
  <PlanPage
    planner={planner(change, more)}
    map={() => <View style={{ flex: 1, backgroundColor: '#DCE9DC' }} />}
    {...({} as Omit<Parameters<typeof PlanPage>[0], 'planner' | 'map'>)}
  />
);

const ride: PlanChange = { step: 'ride' };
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
  route: page({ step: 'locations', stops: [soweto, null], ...later }),
  'route with an error': page(
    { step: 'locations', destination: null },
    { error: 'Choose your destination before continuing.' },
  ),
  rides: page(ride),
  'rides while a price comes': page({ ...ride, ...dropQuote(pricedPlan) }, { busy: true, locked: true }),
  'rides without prices': page(
    { ...ride, ...dropQuote(pricedPlan), groupRideOnly: true, passengers: 7 },
    { estimates: { ...poll, error: 'Connection interrupted. Check your rides before trying again.' } },
  ),
  'no ride fits': page({ ...ride, women: 'WOMEN_PLUS', passengers: 3 }),
  review: page({ passengersConfirmed: false }),
  'review of a scheduled ride': page(later),
  'review without a driver': page({ quote: quoteOf({ standard_available: false }), petFriendly: false }),
  'review, price expired': page({ quote: quoteOf({ expires_at: '2027-03-01T07:00:00Z' }) }),
  'where am I': <LocationQuestion locating={false} onLocate={act} onManual={act} onClose={act} />,
  preferences: <PreferencesPage value={preferences} onClose={act} onSave={act} />,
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
  schedule: <SchedulePage {...schedule} />,
  'schedule closed': <SchedulePage {...schedule} policy={null} />,
} satisfies Looks;
