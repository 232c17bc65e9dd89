import { View } from 'react-native';
import { PlanScreen, type PlanScreenProps } from '../../ui/kits/PlanScreen';
import { PlanButton, PlanCard, PlanLink, PlanSection } from '../../ui/kits/planKit';
import { Layer } from '../../ui/layers/Layer';
import type { Looks } from '../../ui/look/Stage';
import { EstimateSummary, FareSummary, PlanTotal, RequestDetails } from '../payments/ReviewSummaries';
import type { RiderEstimate } from '../payments/riderEstimate';
import { ReviewPassengerSelector } from './ReviewPassengerSelector';
import { RouteSummary } from './RoutePreview';

const press = () => undefined;
const point = (address: string) => ({ lat: -25.7, lng: 28.2, address });

const quote: RiderEstimate = {
  id: 'q',
  expires_at: '2030-01-01T00:00:00Z',
  service_code: 'RIDE',
  vehicle_tier_code: 'COMFORT',
  passenger_count: 2,
  standard_total_cents: 7000,
  priority_total_cents: 8500,
  standard_available: true,
  priority_available: true,
  standard_estimated_wait_seconds: 240,
  priority_estimated_wait_seconds: 120,
  distance_meters: 8200,
  duration_seconds: 1180,
  surge_multiplier: 1.2,
  transport_fare_cents: 5000,
  booking_fee_cents: 500,
  fuel_adjustment_cents: 0,
  estimated_tolls_cents: 600,
  vat_cents: 900,
  priority_surcharge_cents: 1500,
  ride_share: false,
  pet_friendly: false,
  assisted: false,
} as RiderEstimate;

const route = (
  <RouteSummary
    pickup={point('12 Church Street, Pretoria Central, Pretoria, 0002')}
    stops={[point('Brooklyn Mall'), null]}
    destination={point('O.R. Tambo International Airport')}
    onEdit={press}
  />
);
const details = (
  <RequestDetails
    rideName="Comfort"
    rideModifier="Pet Friendly · +R20"
    passengers={2}
    choice="QUIET"
    queue="STANDARD"
    scheduled={false}
    pickupTime=""
    disabled={false}
    onEdit={press}
    onSchedule={press}
  />
);
const people = (value: number | null, max = 6) => (
  <ReviewPassengerSelector
    value={value}
    max={max}
    disabled={false}
    onChange={press}
    onChangeVehicle={press}
  />
);
const page = (props: Partial<PlanScreenProps>) => (
  <Layer kind="bleed" label="Plan your ride">
    <PlanScreen
      title="Review your route"
      step="Step 3 of 3"
      backLabel="Back to Choose a ride"
      onBack={press}
      disabled={false}
      {...props}
    >
      {props.children}
    </PlanScreen>
  </Layer>
);

export default {
  review: page({
    footer: (
      <>
        <PlanTotal quote={quote} queue="STANDARD" expired={false} paymentMethod="CASH" />
        <PlanButton title="Confirm Order" onPress={press} />
      </>
    ),
    children: (
      <>
        <PlanSection title="Your route" action={<PlanLink title="Edit route" icon="pin" onPress={press} />}>
          <PlanCard>{route}</PlanCard>
        </PlanSection>
        <PlanSection title="Your ride" subtitle="Check what you are asking for.">
          {details}
          {people(2)}
        </PlanSection>
        <FareSummary quote={quote} queue="PRIORITY" />
        <EstimateSummary quote={quote} queue="STANDARD" scheduled={false} expired={false} />
      </>
    ),
  }),
  'where to': page({ destinationEntry: true, onLater: press, children: route }),
  'where to, later': page({
    destinationEntry: true,
    pickupTime: '25 Sep, 14:30',
    onLater: press,
    children: route,
  }),
  states: (
    <View style={{ padding: 16, gap: 12 }}>
      <EstimateSummary quote={quote} queue="STANDARD" scheduled={false} expired />
      <PlanTotal quote={quote} queue="STANDARD" expired paymentMethod="CARD" />
      <PlanTotal quote={quote} queue="STANDARD" expired={false} paymentMethod={null} />
      <PlanTotal queue="STANDARD" expired={false} paymentMethod="CASH" rideShare />
      <FareSummary quote={{ ...quote, vat_cents: null }} queue="STANDARD" />
      <RequestDetails
        rideName="XL Luxury"
        rideShare
        passengers={1}
        choice="NO_PREFERENCE"
        queue="STANDARD"
        scheduled
        pickupTime="Tue, 4 Aug, 14:20 SAST"
        disabled={false}
        onEdit={press}
        onSchedule={press}
      />
      <PlanCard>
        <RouteSummary stops={[]} />
      </PlanCard>
      {people(null)}
      {people(4, 3)}
      <PlanButton secondary busy title="Checking…" onPress={press} />
    </View>
  ),
} satisfies Looks;
