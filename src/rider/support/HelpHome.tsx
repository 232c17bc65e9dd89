import { ScrollView, StyleSheet, View } from 'react-native';
import type { Job } from '../../core/records/trip';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { PickupButton } from '../../ui/kits/pickupKit';
import { TextLink } from '../../ui/TextLink';
import type { HelpPage } from './helpCentre';
import { dedicatedTopics, supportTopics } from './supportModel';
import { TopicTiles } from './TopicTiles';
import { TripCard } from './TripCard';

const { ink, muted, line } = tones.journey;

type TripProps = { trips: readonly Job[]; selected: Job | null; onTrip: (job: Job) => void };
type Props = TripProps & {
  onSeeAll: () => void;
  onTopic: (code: string) => void;
  onPage: (page: HelpPage) => void;
};

export const HelpHome = ({ trips, selected, onTrip, onSeeAll, onTopic, onPage }: Props) => (
  <>
    <View>
      <Txt as="title" header>
        What can we help with?
      </Txt>
      <Txt muted>{'Find answers, manage your trips or\ncontact our support team.'}</Txt>
    </View>
    <View style={styles.row}>
      <Txt as="heading" header style={styles.fill}>
        Recent trips
      </Txt>
      <TextLink title="See all" onPress={onSeeAll} />
    </View>
    {trips.length > 0 ? (
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        style={styles.trips}
        contentContainerStyle={styles.tripRow}
      >
        {trips.slice(0, 6).map((job) => (
          <View key={job.id} style={styles.trip}>
            <TripCard job={job} selected={job.id === selected?.id} onPress={() => onTrip(job)} />
          </View>
        ))}
      </ScrollView>
    ) : (
      <Txt muted>No recent trip is loaded. You can still get help with your account or app.</Txt>
    )}
    <Txt as="heading" header>
      Select an issue
    </Txt>
    <TopicTiles topics={supportTopics} onPress={onTopic} />
    <View>
      {dedicatedTopics.map(([code, label, icon]) => (
        <Press key={code} label={label} onPress={() => onTopic(code)} style={styles.topic}>
          <Icon name={icon} size={23} color={ink} />
          <Txt style={styles.fill}>{label}</Txt>
          <Icon name="chevron" size={18} color={muted} />
        </Press>
      ))}
    </View>
    <View style={styles.links}>
      <TextLink title="Browse help articles" icon="document" onPress={() => onPage('articles')} />
      <TextLink title="Your cases" icon="work" onPress={() => onPage('cases')} />
    </View>
  </>
);

/** At the foot of that page. */
export const ContactAgent = ({ onPress }: { onPress: () => void }) => (
  <PickupButton primary title="Contact a support agent" icon="message" onPress={onPress} />
);

export const HelpTrips = ({ trips, selected, onTrip }: TripProps) => (
  <>
    {trips.length === 0 ? <Txt muted>No recent trips are loaded.</Txt> : null}
    {trips.map((job) => (
      <View key={job.id}>
        <TripCard job={job} selected={job.id === selected?.id} onPress={() => onTrip(job)} />
      </View>
    ))}
    <Txt as="small" muted>
      Select a trip to add its reference to your support case.
    </Txt>
  </>
);

const styles = StyleSheet.create({
  fill: { flex: 1 },
  row: { flexDirection: 'row', alignItems: 'center' },
  // The row of trips goes to the edges of the screen.
  trips: { flexGrow: 0, marginHorizontal: -space.l },
  tripRow: { gap: space.m, paddingHorizontal: space.l, paddingVertical: 2 },
  trip: { width: 290 },
  topic: {
    minHeight: 52,
    flexDirection: 'row',
    justifyContent: 'flex-start',
    alignItems: 'center',
    gap: space.m,
    borderBottomWidth: 1,
    borderBottomColor: line,
  },
  links: { alignItems: 'center' },
});
