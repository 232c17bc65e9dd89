import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import { type Stop, validPoint } from '../../core/records/trip';
import { useClockValue } from '../../core/useClock';
import { RideMap } from '../../maps/RideMap';
import { validChangeFare } from '../../trip/journey';
import { inDoubt, isToldInFull, mostStops, type RouteChange } from '../../trip/routeChange';
import { minutes } from '../../trip/timing';
import type { RouteRequest } from '../../trip/useRouteRequest';
import { Box } from '../../ui/base/Box';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { radius, space } from '../../ui/base/tokens';
import { money } from '../../ui/formats/money';
import { PickupButton } from '../../ui/kits/pickupKit';
import { Foot } from '../../ui/page/Foot';
import { journeyColours as colours } from './journeyKit';
import { RiderPlaceField } from './RiderPlaceField';
import type { PlaceDraft, RouteMode } from './usePlaceDrafts';

type Props = {
  request: RouteRequest;
  stops: readonly Stop[];
  mode: RouteMode;
  draft: PlaceDraft;
  onDraft: (changes: Partial<PlaceDraft>) => void;
  /** Closes the page. */
  onDone: () => void;
};

/** Where a rider asks for another stop or destination on the way, and answers what the driver asks for. */
export function RiderRouteChange(props: Props) {
  const { request, mode } = props;
  const { job, used, change, fresh, busy, ended } = request;
  const message = words(request);
  // While the rider's answer is on its way, the request may be gone before it is known how it ended.
  const [settling, setSettling] = useState(false);
  if (settling !== Boolean(change) && !(settling && busy)) setSettling(Boolean(change));
  if (!change && (ended || message)) return <Outcome {...props} message={message} />;
  return (
    <>
      <Txt color={colours.ink}>
        {mode === 'stops'
          ? `${used} of ${mostStops} stops used. Visited stops still count toward this limit.`
          : `Current destination: ${job.dropoff_address || 'Unavailable'}`}
      </Txt>
      <Notice text="Both you and your driver must agree to the updated fare. Previewing or accepting a route request does not collect a payment." />
      {fresh ? null : (
        <Notice mood="bad" text="Refresh the trip and route requests before making a change." />
      )}
      {change ? (
        <Pending key={change.id} request={request} change={change} />
      ) : settling ? null : (
        <NewPlace {...props} />
      )}
      {request.doubt ? <Notice text={inDoubt} /> : null}
      {message ? (
        <Txt alert color={colours.ink}>
          {message}
        </Txt>
      ) : null}
      <PickupButton title="Refresh route requests" disabled={busy} onPress={request.onRefresh} />
    </>
  );
}

/** How a request ended. Until the rider has read that, no other one can be made; whoever leaves the page has read it. */
function Outcome({ request, message, onDone }: Pick<Props, 'request' | 'onDone'> & { message: string }) {
  const { ended, onEndRead } = request;
  const leave = useEffectEvent(onEndRead);
  useEffect(() => () => leave(), []);
  return (
    <>
      {ended ? (
        <Txt as="heading" live color={colours.ink}>
          {ended}
        </Txt>
      ) : null}
      {message ? (
        <Txt alert color={colours.ink}>
          {message}
        </Txt>
      ) : null}
      <PickupButton primary title="Got it" onPress={onDone} />
    </>
  );
}

/** What became of the rider's last step. It is worked out from the request, so it never stands beneath the next one. */
function words({ change, mine, sent, beforeOwn, answered }: RouteRequest): string {
  if (answered) return 'Confirmation recorded. The refreshed trip shows the route that was accepted.';
  if (answered === false)
    return 'Request withdrawn or rejected. Check the refreshed trip for the current route.';
  if (beforeOwn) return 'Your driver has a pending request. Review it before creating another change.';
  if (!change || !mine) return '';
  return sent
    ? 'Request sent. Your current route changes only after your driver accepts.'
    : 'Review this saved preview before sending it to your driver.';
}

const fareHolds = (job: RouteRequest['job'], change: RouteChange) =>
  validChangeFare(change) && change.quoted_total_before_cents === job.quoted_total_cents;

type PendingProps = { request: RouteRequest; change: RouteChange };

/** The rider's yes, with the fare that it is for, and their no. */
function Answers({ request, change }: PendingProps) {
  const { job, mine: own, sent, blocked } = request;
  const holds = fareHolds(job, change);
  return (
    <>
      {own === sent ? null : (
        <>
          {holds ? <Proposed change={change} /> : null}
          <PickupButton
            primary
            title={own ? 'Agree to fare and send request' : 'Accept route and new fare'}
            disabled={blocked || !holds || !isToldInFull(change)}
            final
            onPress={() => (own ? request.onSend() : request.onAnswer(true))}
          />
        </>
      )}
      <PickupButton
        title={own ? 'Withdraw route request' : 'Reject route request'}
        disabled={blocked}
        final
        onPress={() => request.onAnswer(false)}
      />
    </>
  );
}

function Pending({ request, change }: PendingProps) {
  const { job, mine: own, sent, busy, revised } = request;
  const ownTitle = sent ? 'Waiting for your driver' : 'Review your route request';
  return (
    <>
      <Txt as="heading" header color={colours.ink}>
        {own ? ownTitle : 'Your driver requested a route change'}
      </Txt>
      {change.new_dropoff_address ? (
        <Txt color={colours.ink}>{`Destination: ${change.new_dropoff_address}`}</Txt>
      ) : null}
      {change.proposed_stops.map(({ address }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a stop is known by its number only
        <Txt key={at} color={colours.ink}>{`Stop ${at + 1}: ${address ?? ''}`}</Txt>
      ))}
      {isToldInFull(change) ? null : (
        <Notice
          mood="bad"
          text="The proposed route details could not be confirmed. Refresh before agreeing."
        />
      )}
      {fareHolds(job, change) ? (
        <Box pad={14} gap={space.s} round={radius.m} border={colours.line}>
          <Amount label="Current estimate" cents={change.quoted_total_before_cents} />
          {own === sent ? <Proposed change={change} /> : null}
          <Amount label="Transport fare change" cents={change.transport_fare_delta_cents} />
        </Box>
      ) : (
        <Notice mood="bad" text="The stored fare changed. Refresh before confirming this request." />
      )}
      <Muted
        text={
          revised
            ? `Proposed remaining route: ${(revised.metres / 1000).toFixed(1)} km · about ${minutes(revised.seconds)} min.`
            : 'A fresh revised ETA is unavailable. Your current route stays in place until both people agree.'
        }
      />
      <Expiry at={change.expires_at} />
      <Foot>
        {/* New buttons for each request and once it is sent: a second press, meant for what stood there, does nothing. */}
        <Answers key={`${change.id} ${sent && !busy}`} request={request} change={change} />
      </Foot>
    </>
  );
}

const Amount = ({ label, cents }: { label: string; cents: number | null | undefined }) => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', gap: space.s }}>
    <Txt color={colours.ink}>{label}</Txt>
    <Txt as="value" color={colours.ink}>
      {money(cents)}
    </Txt>
  </View>
);

const Proposed = ({ change }: { change: RouteChange }) => (
  <Amount label="Proposed estimate" cents={change.quoted_total_after_cents} />
);

const Muted = ({ text }: { text: string }) => (
  <Txt as="small" color={colours.muted}>
    {text}
  </Txt>
);

function Expiry({ at }: { at: string | null | undefined }) {
  const seconds = useClockValue((now) => Math.max(0, Math.floor((Date.parse(at ?? '') - now) / 1000)));
  return (
    <Muted
      text={`Expires in ${seconds} seconds. Waiting and confirmed tolls may still change the final fare.`}
    />
  );
}

function NewPlace({ request, stops, mode, draft, onDraft }: Props) {
  const { full, blocked, doubt } = request;
  if (mode === 'stops' && full) return <Notice text="This ride has reached its three-stop limit." />;
  if (mode === 'destination' && stops.some(({ stop_status }) => stop_status === 'ARRIVED'))
    return <Notice text="Wait until the current stop has been left before changing the destination." />;
  const { point, text } = draft;
  return (
    <>
      <RiderPlaceField
        label={mode === 'stops' ? 'Additional stop' : 'Destination'}
        value={point}
        draft={text}
        onDraft={(typed) => onDraft({ text: typed })}
        onChange={(chosen) => onDraft({ point: chosen })}
        disabled={blocked || doubt}
      />
      {point ? (
        <>
          <RideMap
            homeStyle
            height={170}
            topInset={0}
            markers={[{ lat: point.lat, lng: point.lng, label: 'Proposed location', kind: 'destination' }]}
          />
          <Foot>
            <PickupButton
              primary
              title="Review route and fare"
              disabled={blocked || doubt || !validPoint(point)}
              onPress={() => request.ask(mode === 'stops' ? { stop: point } : { destination: point })}
            />
          </Foot>
        </>
      ) : null}
    </>
  );
}
