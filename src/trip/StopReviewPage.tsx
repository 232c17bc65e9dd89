import { useWindowDimensions, View } from 'react-native';
import type { MapMarker } from '../maps/mapPoint';
import { RideMap } from '../maps/RideMap';
import type { TripTracking } from '../maps/tripTracking';
import { Txt } from '../ui/base/Txt';
import { space } from '../ui/base/tokens';
import { money } from '../ui/formats/money';
import { Problem, TripButton, TripInfoRow, TripSection, TripTopbar } from '../ui/kits/driverTripKit';
import { Layer } from '../ui/layers/Layer';
import { FootedPage } from '../ui/page/FootedPage';
import { addsStop, mostStops, proposedPlace, type RouteChange } from './routeChange';
import type { StopRequest } from './useStopRequest';

type Props = {
  request: StopRequest;
  tracking: TripTracking;
  /** Why the last answer failed. */
  error: string;
  onSafety: () => void;
};

/** Shows a driver which stop or destination the rider asks for, and takes the driver's yes or no. */
export function StopReviewPage({ request, ...props }: Props) {
  const { change, reviewing } = request;
  return (
    <Layer open={reviewing} label="Review stop request" onClose={() => request.onReview(false)}>
      {change ? <StopReview key={change.id} request={request} change={change} {...props} /> : null}
    </Layer>
  );
}

const stopWords = {
  title: 'Review stop request',
  asked: 'Rider requested a stop',
  missing: 'Proposed stop location not provided',
  marker: 'Proposed stop',
  decline: 'Decline Stop',
  confirm: 'Confirm Stop',
};
const destinationWords = {
  title: 'Review route request',
  asked: 'Rider requested a new destination',
  missing: 'Proposed destination not provided',
  marker: 'Proposed destination',
  decline: 'Decline Change',
  confirm: 'Confirm Change',
};

export function StopReview({ request, change, tracking, error, onSafety }: Props & { change: RouteChange }) {
  const { job, used, blocked } = request;
  const { height, fontScale } = useWindowDimensions();
  const say = addsStop(change) ? stopWords : destinationWords;
  const place = proposedPlace(change);
  const at = (lat: unknown, lng: unknown, label: string, kind: MapMarker['kind']) =>
    typeof lat === 'number' && typeof lng === 'number' ? [{ lat, lng, label, kind }] : [];
  return (
    <FootedPage
      top={<TripTopbar title={say.title} onBack={() => request.onReview(false)} onSafety={onSafety} />}
      footer={
        <>
          {/* What the driver agrees to is read before the button that does so, on every phone. */}
          <TripInfoRow
            icon="money"
            label="Updated rider fare"
            value={money(change.quoted_total_after_cents)}
          />
          <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s }}>
            <View style={half}>
              <TripButton
                title={say.decline}
                disabled={blocked}
                final
                onPress={() => request.onAnswer(false)}
              />
            </View>
            <View style={half}>
              <TripButton
                primary
                title={say.confirm}
                disabled={blocked}
                final
                onPress={() => request.onAnswer(true)}
              />
            </View>
          </View>
          <Txt as="small" muted center>
            Declining keeps the existing route and fare. Confirm only while safely stopped.
          </Txt>
        </>
      }
    >
      <View style={{ marginHorizontal: -space.l, marginTop: -space.l }}>
        <RideMap
          fullBleed
          // Where there is little room, what the rider asks for comes before the way there.
          height={height / fontScale < 700 ? 130 : 245}
          topInset={0}
          route={tracking.route?.geometry ?? null}
          markers={[
            ...at(job.pickup_lat, job.pickup_lng, 'Pickup', 'pickup'),
            ...at(job.dropoff_lat, job.dropoff_lng, 'Destination', 'destination'),
            ...at(place?.lat, place?.lng, place?.address || say.marker, 'stop'),
          ]}
        />
      </View>
      <Problem text={request.error || error} />
      <TripSection>
        <Txt as="heading" header>
          {say.asked}
        </Txt>
        <Txt>{place?.address || say.missing}</Txt>
        {addsStop(change) ? (
          <Txt as="small" muted>
            {`${used} of ${mostStops} stops used`}
          </Txt>
        ) : null}
      </TripSection>
      <TripSection>
        <TripInfoRow icon="clock" label="Additional travel time" value="Revised ETA not available" muted />
        <TripInfoRow label="Previous quote" value={money(change.quoted_total_before_cents)} muted />
        <Txt as="small" muted>
          {`The map shows the currently confirmed route and the ${say.marker.toLowerCase()} marker. Vuro will update the route only after both parties confirm. No unverified proposed route is drawn.`}
        </Txt>
      </TripSection>
    </FootedPage>
  );
}

const half = { flexGrow: 1 };
