import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { RideTier, RideTierCode } from '../../../trip/rideCatalogue';
import { ToneProvider } from '../../../ui/base/Txt';
import { tones } from '../../../ui/base/tokens';
import { PlanScreen } from '../../../ui/kits/PlanScreen';
import { Layer } from '../../../ui/layers/Layer';
import type { Looks } from '../../../ui/look/Stage';
import { ChooseRideFilters, ChooseRideFooter } from './ChooseRide';
import { RideChoiceCard, type RideChoiceCardProps } from './RideChoiceCard';

const press = () => undefined;

const tier = (code: RideTierCode, name: string, seats: number, bookable = true): RideTier => ({
  code,
  name,
  service_code: 'RIDE',
  max_passengers: seats,
  bookable,
});
const tiers = [
  tier('ECONOMY', 'Economy', 2),
  tier('COMFORT', 'Comfort', 3),
  tier('PREMIUM', 'Luxury', 3),
  tier('XL', 'XL', 6),
  tier('XXL', 'XXL', 8, false),
  tier('XL_LUXURY', 'XL Luxury', 6),
  tier('XXL_LUXURY', 'XXL Luxury', 8),
  tier('BAKKIE', 'Bakkie Passenger', 3),
];

const card = (of: RideTier, more?: Partial<RideChoiceCardProps>) => (
  <RideChoiceCard
    key={of.code + JSON.stringify(more)}
    tier={of}
    passengers={2}
    selected={of.code === 'COMFORT'}
    estimate={{
      standard_total_cents: 5840 + 4000 * of.max_passengers,
      standard_estimated_wait_seconds: 61 * of.max_passengers,
      standard_available: true,
    }}
    queue="STANDARD"
    scheduled={false}
    busy={false}
    disabled={false}
    onPress={press}
    {...more}
  />
);
const [economy, comfort, , , , , , bakkie] = tiers as [RideTier, RideTier, 0, 0, 0, 0, 0, RideTier];
const list = tiers.map((one) => card(one));

const filters = (
  <ChooseRideFilters
    passengers={2}
    onPassengers={press}
    specialActive={false}
    womenActive={false}
    petFriendly
    rideShare={false}
    luxuryOnly={false}
    disabled={false}
    onSpecial={press}
    onWomen={press}
    onPet={press}
    onShare={press}
    onLuxury={press}
    onSend={press}
  />
);
const footer = (busy: boolean) => (
  <ChooseRideFooter
    paymentLabel="Cash"
    scheduled={false}
    busy={busy}
    disabled={false}
    onPreferences={press}
    onPayment={press}
    onLater={press}
    onConfirm={press}
  />
);

const Plain = ({ children }: { children: ReactNode }) => (
  <ToneProvider value={tones.plan}>
    <View style={{ padding: 16, gap: 12 }}>{children}</View>
  </ToneProvider>
);

export default {
  page: (
    <Layer kind="bleed" label="Plan your ride">
      <PlanScreen
        title=""
        step=""
        backLabel="Back to places"
        onBack={press}
        disabled={false}
        footer={footer(false)}
        chooseRide={{
          map: () => <View style={{ flex: 1, backgroundColor: '#DCE9DC' }} />,
          selected: card(comfort, { compact: true }),
        }}
      >
        {filters}
        {list}
      </PlanScreen>
    </Layer>
  ),
  cards: <Plain>{list}</Plain>,
  states: (
    <Plain>
      {card(comfort, {
        modifier: 'Women+ · verified women drivers',
        estimate: {
          standard_total_cents: 8100,
          ride_share_discount_percent: 30,
          pet_cleaning_surcharge_cents: 2000,
        },
      })}
      {card(comfort, { busy: true })}
      {card(comfort, { compact: true })}
      {card(comfort, { compact: true, busy: true })}
      {card(economy, { passengers: 3 })}
      {card(economy, { estimate: null })}
      {card(bakkie, { scheduled: true })}
    </Plain>
  ),
  controls: (
    <Plain>
      {filters}
      {footer(false)}
      {footer(true)}
    </Plain>
  ),
} satisfies Looks;
