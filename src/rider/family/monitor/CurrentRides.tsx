/*
 * Shows the rides in a monitor answer one page at a time and opens a ride when its card is
 * pressed. Everything sits inside MonitorFrame, which explains loading and failure for as long as
 * there is no monitor. The role in the answer decides the wording, since an owner may see other
 * members' trips while a member sees only their own. Nothing is stored here: opening and paging go
 * to the hub, and a new page arrives as a new monitor.
 */
import { StyleSheet, View } from 'react-native';
import { rideTierLabel } from '../../../trip/rideCatalogue';
import { Txt } from '../../../ui/base/Txt';
import { shared, space, tones } from '../../../ui/base/tokens';
import { Empty } from '../../../ui/Empty';
import { Icon } from '../../../ui/Icon';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { WalletPart } from '../../../ui/kits/walletKit';
import { Pill } from '../../../ui/Pill';
import { Ends, FamilyHead, RideCard } from '../familyKit';
import { timeOf } from '../timeOf';
import { MonitorFrame, type MonitorHub } from './MonitorFrame';
import { type FamilyMonitor, type MonitoredTrip, pageSize } from './monitor';
import { statusOf, TripRoute, travellerOf } from './monitorKit';

/**
 * While hub.monitor is null the frame gets no content and says why by itself, so Rides can count
 * on a monitor.
 */
export const CurrentRides = ({ hub }: { hub: MonitorHub }) => (
  <MonitorFrame hub={hub}>{hub.monitor ? <Rides hub={hub} monitor={hub.monitor} /> : null}</MonitorFrame>
);

function Rides({ hub, monitor }: { hub: MonitorHub; monitor: FamilyMonitor }) {
  // offset counts from zero and the line on the page from one. With a page size of 25, offset 25
  // and 30 rides it reads "Showing 26–30 of 30": both ends are capped at totalCount. A null
  // nextOffset means that there is no further page and disables "Next rides".
  const { role, trips, offset, nextOffset, totalCount } = monitor;
  const owns = role === 'OWNER';
  // A change under way blocks paging in both directions, but the cards can still be opened.
  const { busy } = hub.change;
  return (
    <>
      <FamilyHead
        icon="pin"
        standing={owns ? 'Profile owner' : 'Your trips only'}
        family={monitor.familyLabel}
      >
        <Txt muted>
          {owns
            ? 'Your current Family rides and trips members choose to share with you.'
            : 'Choose whether to share a current Family ride with the profile owner.'}
        </Txt>
      </FamilyHead>
      <WalletPart title="Current rides">
        {trips.map((trip) => (
          <Ride key={trip.job_id} trip={trip} owns={owns} onOpen={() => hub.onOpen(trip.job_id)} />
        ))}
        {trips.length ? null : (
          <Empty
            icon="car"
            title={owns ? 'No current rides shared with you' : 'No current Family rides'}
            text={
              owns
                ? 'A member’s ride appears only after they choose to share it. Your own current Family rides also appear here.'
                : 'Only rides explicitly booked through this Family profile appear here.'
            }
          />
        )}
      </WalletPart>
      {totalCount > pageSize ? (
        <>
          <Txt as="small" muted center>
            {`Showing ${Math.min(offset + 1, totalCount)}–${Math.min(offset + pageSize, totalCount)} of ${totalCount} accessible rides.`}
          </Txt>
          <FundingButton
            secondary
            title="Previous rides"
            disabled={offset === 0 || busy}
            onPress={() => void hub.turn(Math.max(0, offset - pageSize))}
          />
          <FundingButton
            secondary
            title="Next rides"
            disabled={nextOffset === null || busy}
            onPress={() => void hub.turn(nextOffset ?? 0)}
          />
        </>
      ) : null}
    </>
  );
}

/**
 * The Record type demands a text for each permission, so a new one doesn't compile until it is
 * worded here.
 */
const permissions: Readonly<Record<MonitoredTrip['permission'], string>> = {
  ACTIVE: 'Shared with Family owner',
  PAUSED: 'Sharing paused',
  EXPIRED: 'Sharing expired',
  NOT_SHARED: 'Not shared',
};

type RideProps = { trip: MonitoredTrip; owns: boolean; onOpen: () => void };

function Ride({ trip, owns, onOpen }: RideProps) {
  // Without a scheduled pickup time the small line names only the ride's tier.
  const { is_yours, status, booking_mode, scheduled_pickup_at: at, category, permission } = trip;
  // A ride booked for later can have the status SEARCHING too. Its pill says "Scheduled" instead,
  // and as soon as the status moves on, statusOf words it again.
  const waits = booking_mode === 'SCHEDULED' && status === 'SEARCHING';
  return (
    <RideCard label={`Open monitored trip ${trip.job_id}`} onPress={onOpen}>
      <Ends>
        <Txt as="value" style={styles.shrink}>
          {travellerOf(trip)}
        </Txt>
        <Pill text={waits ? 'Scheduled' : statusOf(trip)} />
      </Ends>
      <TripRoute trip={trip} />
      <Txt as="small" muted>
        {at ? `${rideTierLabel(category)} · ${timeOf(at)}` : rideTierLabel(category)}
      </Txt>
      <View style={styles.foot}>
        <Txt as="small" color={permission === 'ACTIVE' ? shared.good.ink : undefined} style={styles.shrink}>
          {is_yours && owns ? 'Your own trip' : permissions[permission]}
        </Txt>
        <Icon name="chevron" size={17} color={tones.menu.muted} />
      </View>
    </RideCard>
  );
}

/**
 * In React Native a text in a row doesn't shrink by default. With shrink, a long name gives way to
 * the pill or chevron beside it instead of pushing it out.
 */
const styles = StyleSheet.create({
  foot: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: space.s },
  shrink: { flexShrink: 1 },
});
