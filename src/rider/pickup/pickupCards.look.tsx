import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { Stop } from '../../core/records/trip';
import { AssignedDriverCard } from '../../trip/AssignedDriverCard';
import { Notice } from '../../ui/base/Notice';
import { space } from '../../ui/base/tokens';
import { PickupButton, SearchHeadline } from '../../ui/kits/pickupKit';
import type { Looks } from '../../ui/look/Stage';
import { FailedEndingView } from './FailedEnding';
import { MatchingPulse } from './MatchingPulse';
import { MatchingRideSummary } from './MatchingRideSummary';
import { PickupPinCard } from './PickupPinCard';
import { PickupRoute } from './PickupRoute';

const press = () => undefined;
const Page = ({ children }: { children: ReactNode }) => (
  <View style={{ backgroundColor: '#fff', padding: space.l, gap: space.m }}>{children}</View>
);

const job = {
  job_status: 'SEARCHING' as const,
  vehicle_tier_code: 'COMFORT',
  quoted_total_cents: 12850,
  pickup_address: 'Rosebank Mall · 50 Bath Avenue, Rosebank, Johannesburg',
  dropoff_address: 'OR Tambo International Airport · Kempton Park',
};
const stop = (id: string, address: string, stop_status = 'PENDING'): Stop => ({
  id,
  address,
  stop_status,
  position: 1,
  lat: -26,
  lng: 28,
});
const stops = [
  stop('a', 'Zoo Lake · Parkview'),
  stop('b', 'Gone', 'REMOVED'),
  stop('c', '7 Jan Smuts Avenue'),
];

const driver = {
  name: 'Nomvula Mkhize-Van der Merwe',
  vehicle: { make: 'Toyota', model: 'Corolla Quest', colour: 'White', registration_number: 'KL 48 TR GP' },
  tier: 'COMFORT',
  rating: { score: 4.87, completedTrips: 12450 },
  eta: '4 min',
  fare: 12800,
  canCall: true,
  onCall: press,
  onMessage: press,
};
const pin = { pin: '', expires: '', verified: false, notice: '', onGenerate: press };

export default {
  search: (
    <Page>
      <MatchingPulse />
      <SearchHeadline
        title="Searching for available drivers…"
        subtitle="We’ll show driver details when someone accepts."
      />
      <MatchingRideSummary job={job} />
      <PickupRoute compact job={job} stops={stops} />
      <PickupButton title="Cancel request" onPress={press} />
    </Page>
  ),
  parts: (
    <Page>
      <MatchingPulse small />
      <MatchingRideSummary previous job={{ job_status: 'NO_DRIVER_FOUND' }} />
      <PickupRoute job={job} stops={stops} />
      <PickupRoute pickupOnly job={job} onPress={press} />
      <Notice text="A route request is waiting for confirmation. Review it in Trip tools." />
      <Notice mood="bad" text="Connection interrupted. The last confirmed ride is kept here.">
        <PickupButton title="Refresh trip" onPress={press} />
      </Notice>
      <PickupButton title="Get help with this trip" icon="help" onPress={press} />
      <PickupButton primary title="View details" onPress={press} />
      <PickupButton danger title="Cancel ride" onPress={press} />
      <PickupButton disabled primary title="Retry request" onPress={press} />
    </Page>
  ),
  driver: (
    <Page>
      <AssignedDriverCard {...driver} />
    </Page>
  ),
  'driver loading': (
    <Page>
      <AssignedDriverCard
        {...driver}
        name=""
        vehicle={undefined}
        rating={null}
        eta="Pickup ETA unavailable"
        canCall={false}
      />
    </Page>
  ),
  'driver beside the PIN': (
    <Page>
      <AssignedDriverCard {...driver} pinMode />
    </Page>
  ),
  'driver on the receipt': (
    <Page>
      <AssignedDriverCard {...driver} mode="receipt" />
    </Page>
  ),
  'ended in vain': (
    <Page>
      <FailedEndingView what="report" onClose={press} onHelp={press} />
      <FailedEndingView what="cancellation" onClose={press} onHelp={press} />
    </Page>
  ),
  pin: (
    <Page>
      <PickupPinCard {...pin} pin="0427" expires="21:45:10" issued />
      <PickupPinCard
        {...pin}
        actionInFooter
        notice="This PIN expired. Generate a new PIN only when you are with your driver."
      />
      <PickupPinCard {...pin} verified pin="0427" />
    </Page>
  ),
} satisfies Looks;
