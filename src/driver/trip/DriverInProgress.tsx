import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { TripMap } from '../../maps/TripMap';
import { openDirections } from '../../platform/links';
import { RequestEnded } from '../../trip/RequestEnded';
import { SlideComplete } from '../../trip/SlideComplete';
import { StopRequestCard } from '../../trip/StopRequestCard';
import { StopReviewPage } from '../../trip/StopReviewPage';
import { type StopRequest, useStopRequest } from '../../trip/useStopRequest';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { money } from '../../ui/formats/money';
import {
  ActionIcon,
  OpenMaps,
  Problem,
  SectionHeading,
  SosButton,
  TRIP_BLUE,
  TRIP_MUTED,
  TripButton,
  tripGlance,
} from '../../ui/kits/driverTripKit';
import { useBack } from '../../ui/layers/useBack';
import { MapStage } from '../../ui/MapStage';
import { shadow } from '../../ui/page/layout';
import type { SheetPosition } from '../../ui/sheetStops';
import { useShort } from '../../ui/useShort';
import { DriverTripActivePanel } from './DriverTripActivePanel';
import { DriverTripMapCompact } from './DriverTripMapCompact';
import { DriverTripOptions } from './DriverTripOptions';
import { DriverTripSegmentedTabs, type TripTab } from './DriverTripSegmentedTabs';
import { DriverTripUpdatesWarning } from './DriverTripUpdatesWarning';
import { headsFor } from './driverSteps';
import type { DriverSteps } from './useDriverSteps';
import type { RideTrip } from './useRideTrip';

type Props = { ride: RideTrip; steps: DriverSteps; onBack: () => void; onHelp?: () => void };

/** A running ride: the map first, the next step always at the foot, all else on a sheet. */
export function DriverInProgress({ ride, steps, onBack, onHelp }: Props) {
  const { job, stops, tracking, stale, action, trip } = ride;
  const [headHeight, setHeadHeight] = useState(150);
  const [tab, setTab] = useState<TripTab>('trip');
  const [open, setOpen] = useState<'options' | 'stops' | null>(null);
  const change = useStopRequest({ ...ride, onChanged: ride.refresh, statusStale: stale });
  /** Where the sheet is to move. */
  const [moveTo, setMoveTo] = useState<SheetPosition | null>(null);
  const show = (part: typeof open) => {
    setOpen(part);
    setMoveTo(part ? 'full' : 'half');
  };

  useBack(() => {
    if (!open) return false;
    show(null);
  });

  const next = headsFor(ride);
  const navigate = () => {
    const { lat, lng } = next;
    if (lat != null && lng != null)
      openDirections({ lat, lng }).catch((error: Error) => action.setError(error.message));
  };
  const nowhere = steps.stop ? 'Stop address unavailable' : 'Destination unavailable';
  const error = action.error || (stale ? '' : trip.error || steps.fareError);
  return (
    <MapStage
      header={
        <Header
          next={next.address || nowhere}
          request={change}
          onOptions={() => show('options')}
          onSafety={ride.onSafety}
          onNavigate={navigate}
          onHeight={setHeadHeight}
        />
      }
      initialPosition="map"
      moveTo={moveTo}
      onMoved={() => setMoveTo(null)}
      map={(height, bottomInset) => (
        <TripMap
          job={job}
          stops={stops}
          tracking={tracking}
          driverMode
          lightDriverTrip
          fullBleed
          height={height}
          topInset={headHeight}
          bottomInset={bottomInset}
          scene={`${next.lat} ${next.lng} ${tracking.location !== null}`}
        />
      )}
      collapsedContent={
        <DriverTripMapCompact
          job={job}
          tracking={tracking}
          stale={stale}
          onExpand={() => setMoveTo('half')}
        />
      }
      sheetToolbar={stale || open ? null : <DriverTripSegmentedTabs tab={tab} onTab={setTab} />}
      sheetFooter={
        // Why a step failed stands in the sheet, which is mostly down.
        <NextStep ride={ride} steps={steps} onFailed={() => setMoveTo('half')} />
      }
      scrollResetKey={open}
    >
      {open === 'options' && !stale ? null : <Problem text={error} />}
      {stale ? (
        <>
          <DriverTripUpdatesWarning
            lastUpdatedAt={trip.updatedAt}
            loading={action.busy}
            onRetry={() => void action.run(trip.refresh)}
          />
          {/* If the ride can't be read, the driver can still leave. */}
          {trip.error ? <TripButton title="Back to Driver Home" onPress={onBack} /> : null}
        </>
      ) : null}
      {/* Only hidden: when the connection drops for a moment, the driver keeps what they have filled in. */}
      <View style={stale ? styles.hidden : styles.parts}>
        {/* First, or its buttons would lie beneath the slider. */}
        {open === 'stops' ? <StopRequestCard request={change} /> : null}
        {open === 'options' ? (
          <DriverTripOptions
            ride={ride}
            error={error}
            onBack={() => show(null)}
            onStops={() => show('stops')}
            onNavigate={navigate}
            onHelp={onHelp}
          />
        ) : (
          <DriverTripActivePanel
            job={job}
            tracking={tracking}
            tab={tab}
            request={change}
            riderName={ride.riderName}
            onCall={ride.onCall}
            onMessage={ride.onMessage}
            unread={ride.unread}
            onStops={() => show('stops')}
            onOptions={() => show('options')}
            onReturnToMap={() => setMoveTo('map')}
          />
        )}
      </View>
      <StopReviewPage request={change} tracking={tracking} error={action.error} onSafety={ride.onSafety} />
    </MapStage>
  );
}

type HeaderProps = {
  next: string;
  request: StopRequest;
  onOptions: () => void;
  onSafety: () => void;
  onNavigate: () => void;
  onHeight: (height: number) => void;
};
function Header({ next, request, onOptions, onSafety, onNavigate, onHeight }: HeaderProps) {
  const short = useShort();
  const options = { label: 'Trip options: end trip early', onPress: onOptions };
  return (
    <View style={styles.header} onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}>
      <View style={styles.bar}>
        <View style={styles.grow}>
          <SectionHeading title="Trip in progress" />
          <Txt grow={1.25} lines={4} style={tripGlance}>
            {next}
          </Txt>
        </View>
        <SosButton onPress={onSafety} />
      </View>
      <View style={styles.buttons}>
        <OpenMaps onPress={onNavigate} />
        {short ? (
          <ActionIcon name="sliders" {...options} />
        ) : (
          <TripButton title="Options" icon="sliders" {...options} />
        )}
      </View>
      {request.asked ? (
        <TripButton
          primary
          title="Rider requested a change"
          icon="pin"
          onPress={() => request.onReview(true)}
        />
      ) : null}
      <RequestEnded request={request} />
    </View>
  );
}

/** The one act that moves the ride on, always in the same place. */
function NextStep({ ride, steps, onFailed }: Pick<Props, 'ride' | 'steps'> & { onFailed: () => void }) {
  const { stale, blocked, action, trip } = ride;
  const { stop } = steps;
  const arrived = stop?.stop_status === 'ARRIVED';
  const take = async (step: () => Promise<boolean>) => {
    if (!(await step())) onFailed();
  };
  return (
    <View style={styles.footer}>
      {/* Also without a connection: the rider asks what there is to pay. */}
      {stop || steps.fare === undefined ? null : (
        <View style={styles.fare}>
          <Txt as="small" grow={1.25} color={TRIP_MUTED} style={styles.grow}>
            {stale ? 'Final fare when last checked' : 'Final fare on completion'}
          </Txt>
          <Txt grow={1.25} live style={tripGlance}>
            {money(steps.fare)}
          </Txt>
        </View>
      )}
      {stale ? (
        <TripButton
          primary
          title={action.busy ? 'Refreshing trip…' : 'Retry trip status'}
          disabled={action.busy}
          onPress={() => void action.run(trip.refresh)}
        />
      ) : stop ? (
        <TripButton
          primary
          title={action.busy ? 'Updating…' : arrived ? 'Leave this stop' : 'Arrived at next stop'}
          busy={action.busy}
          disabled={blocked}
          final
          onPress={() => void take(arrived ? steps.leaveStop : steps.arriveAtStop)}
        />
      ) : (
        <SlideComplete
          label={action.busy ? 'Updating…' : 'Slide to Complete Trip'}
          accentColor={TRIP_BLUE}
          disabled={!steps.canComplete}
          busy={action.busy}
          onComplete={() => void take(steps.complete)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { gap: space.s, pointerEvents: 'box-none' },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    padding: space.m,
    borderRadius: 18,
    backgroundColor: shared.white,
    ...shadow,
  },
  grow: { flex: 1 },
  buttons: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: space.s,
    pointerEvents: 'box-none',
  },
  footer: { gap: space.xs, paddingHorizontal: space.l, paddingVertical: space.m },
  fare: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  parts: { gap: space.l },
  hidden: { display: 'none' },
});
