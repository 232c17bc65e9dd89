import { View } from 'react-native';
import { AssignedDriverCard } from '../../trip/AssignedDriverCard';
import { ride } from '../../trip/sampleRide';
import { Txt } from '../../ui/base/Txt';
import { PickupButton, SearchHeadline } from '../../ui/kits/pickupKit';
import type { Looks } from '../../ui/look/Stage';
import { MatchingRideSummary } from './MatchingRideSummary';
import { PickupRoute } from './PickupRoute';
import { RiderPickupStage, type RiderPickupStageProps } from './RiderPickupStage';

const press = () => undefined;
const actions = { onBack: press, onDetails: press, onSafety: press, onRecenter: press };
const map = (height: number, inset: number) => (
  <View style={{ flex: 1, backgroundColor: '#DCE9DC', paddingTop: 150, paddingLeft: 16 }}>
    <Txt>{`A map ${height} high, ${inset} of it covered`}</Txt>
  </View>
);
const stage = (props: Partial<RiderPickupStageProps>) => (
  <RiderPickupStage {...actions} map={map} {...props}>
    {props.children}
  </RiderPickupStage>
);
const driver = (
  <AssignedDriverCard
    name="Thandeka Mokoena"
    tier="COMFORT"
    vehicle={{ make: 'Toyota', model: 'Corolla Quest', colour: 'Silver', registration_number: 'JR 45 KL GP' }}
    eta="6 min"
    fare={18_450}
    onCall={press}
    canCall
  />
);
export default {
  searching: stage({
    children: (
      <>
        <SearchHeadline
          title="Searching for available drivers…"
          subtitle="We’ll show driver details when someone accepts."
        />
        <MatchingRideSummary job={ride} />
        <PickupRoute job={ride} compact />
      </>
    ),
    footer: <PickupButton title="Cancel request" onPress={press} />,
  }),
  assigned: stage({
    assigned: true,
    title: 'Booking confirmed',
    subtitle: 'Arriving in about 6 min',
    timely: true,
    children: driver,
    footer: <PickupButton primary title="View details" onPress={press} />,
  }),
  riding: stage({
    assigned: true,
    activeRide: true,
    title: 'On your way',
    subtitle: 'Arriving 21:45 · 14 min',
    timely: true,
    children: driver,
    footer: <PickupButton title="Trip tools" icon="sliders" onPress={press} />,
  }),
} satisfies Looks;
