import { View } from 'react-native';
import { ride } from '../../trip/sampleRide';
import {
  ActionIcon,
  Avatar,
  Chip,
  LinkRow,
  OpenMaps,
  Requirement,
  RouteTimeline,
  SectionHeading,
  TripButton,
  TripInfoRow,
  TripSection,
  TripTopbar,
} from '../../ui/kits/driverTripKit';
import type { Looks } from '../../ui/look/Stage';

const nothing = () => undefined;
const body = { padding: 16, gap: 12, backgroundColor: '#FFFFFF' };

export default {
  pieces: (
    <View>
      <TripTopbar title="Ride details" onBack={nothing} onSafety={nothing} />
      <View style={body}>
        <SectionHeading title="Your route" />
        <RouteTimeline pickup={ride.pickup_address} destination={ride.dropoff_address} />
        <TripSection>
          <TripInfoRow icon="money" label="Final fare" value="R184.50" />
          <TripInfoRow icon="info" label="Reason" muted />
        </TripSection>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8 }}>
          <Avatar name=" naledi  van wyk" />
          <Avatar />
          <ActionIcon name="phone" label="Call rider" onPress={nothing} />
          <ActionIcon name="message" label="Message rider" disabled onPress={nothing} />
          <Chip icon="music" label="Amapiano, not too loud" />
        </View>
      </View>
    </View>
  ),
  controls: (
    <View style={body}>
      <Requirement
        label="Vehicle plate matches"
        sub="JR 45 KL GP"
        checked
        disabled={false}
        onPress={nothing}
      />
      <Requirement label="Booking name confirmed" checked={false} disabled={false} onPress={nothing} />
      <Requirement label="Rider is on board and ready" checked disabled onPress={nothing} />
      <OpenMaps onPress={nothing} />
      <LinkRow icon="pin" label="Stops and route changes" detail="Both have to agree" onPress={nothing} />
      <LinkRow icon="closeCircle" label="Cancel my assignment" danger onPress={nothing} />
      <TripButton title="I’ve arrived" primary onPress={nothing} />
      <TripButton title="Updating…" primary busy disabled onPress={nothing} />
      <TripButton title="Refresh pickup" onPress={nothing} />
      <TripButton title="End ride early" danger onPress={nothing} />
      <TripButton title="End ride early" plainDanger onPress={nothing} />
    </View>
  ),
} satisfies Looks;
