import { useState } from 'react';
import { View } from 'react-native';
import { money } from '../../core/trip';
import { useClockValue } from '../../core/useClock';
import { RideMap } from '../../maps/RideMap';
import { mostStops, type RouteChange } from '../../trip/routeChange';
import { minutes } from '../../trip/timing';
import { Box } from '../../ui/base/Box';
import { Txt } from '../../ui/base/Txt';
import { radius, space } from '../../ui/base/tokens';
import { PickupButton, PickupNotice } from '../../ui/kits/pickupKit';
import { journeyColours as colours } from './journeyKit';
import { RiderPlaceField } from './RiderPlaceField';
import {
  type PlaceDraft,
  type RouteChangeProps,
  type RouteChangeState,
  useRouteChange,
} from './useRouteChange';

/** Where a rider asks for another stop or destination on the way, and answers what the driver asks for. */
export const RiderRouteChange = (props: RouteChangeProps) => (
  <RouteChangeView {...useRouteChange(props)} draft={props.draft} onDraft={props.onDraft} />
);

type ViewProps = RouteChangeState & { draft: PlaceDraft; onDraft: (changes: Partial<PlaceDraft>) => void };
export function RouteChangeView(view: ViewProps) {
  const { job, mode, used, change, fresh, busy, message } = view;
  // Nobody who reads how a request ended wants the keyboard then.
  const [answered, setAnswered] = useState(false);
  if (change && !answered) setAnswered(true);
  return (
    <>
      <Txt color={colours.ink}>
        {mode === 'stops'
          ? `${used} of ${mostStops} stops used. Visited stops still count toward this limit.`
          : `Current destination: ${job.dropoff_address || 'Unavailable'}`}
      </Txt>
      <PickupNotice text="Both you and your driver must agree to the updated fare. Previewing or accepting a route request does not collect a payment." />
      {fresh ? null : (
        <PickupNotice error text="Refresh the trip and route requests before making a change." />
      )}
      {change ? <Pending view={view} change={change} /> : <NewPlace view={view} autoFocus={!answered} />}
      {view.uncertain ? (
        <PickupNotice text="A previous preview result is uncertain. Checking status does not create another request." />
      ) : null}
      {message ? (
        <Txt alert color={colours.ink}>
          {message}
        </Txt>
      ) : null}
      <PickupButton title="Refresh route requests" disabled={busy} onPress={view.reconcile} />
    </>
  );
}

function Pending({ view, change }: { view: ViewProps; change: RouteChange }) {
  const { own, sent, blocked, fareHolds, routeHolds, revised, mutate } = view;
  const ownTitle = sent ? 'Waiting for your driver' : 'Review your route request';
  const agree = own
    ? !sent && { title: 'Agree to fare and send request', step: 'send' as const }
    : sent && { title: 'Accept route and new fare', step: 'accept' as const };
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
      {routeHolds ? null : (
        <PickupNotice
          error
          text="The proposed route details could not be confirmed. Refresh before agreeing."
        />
      )}
      {fareHolds ? (
        <Box pad={14} gap={space.s} round={radius.m} border={colours.line}>
          <Amount label="Current estimate" cents={change.quoted_total_before_cents} />
          <Amount label="Proposed estimate" cents={change.quoted_total_after_cents} />
          <Amount label="Transport fare change" cents={change.transport_fare_delta_cents} />
        </Box>
      ) : (
        <PickupNotice error text="The stored fare changed. Refresh before confirming this request." />
      )}
      <Muted
        text={
          revised
            ? `Proposed remaining route: ${(revised.metres / 1000).toFixed(1)} km · about ${minutes(revised.seconds)} min.`
            : 'A fresh revised ETA is unavailable. Your current route stays in place until both people agree.'
        }
      />
      <Expiry at={change.expires_at} />
      {agree ? (
        <PickupButton
          primary
          title={agree.title}
          disabled={blocked || !fareHolds || !routeHolds}
          onPress={() => mutate(agree.step)}
        />
      ) : null}
      <PickupButton
        title={own ? 'Withdraw route request' : 'Reject route request'}
        disabled={blocked}
        onPress={() => mutate('reject')}
      />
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

function NewPlace({ view, autoFocus }: { view: ViewProps; autoFocus: boolean }) {
  const { mode, full, held, blocked, uncertain, draft, onDraft } = view;
  if (full) return <PickupNotice text="This ride has reached its three-stop limit." />;
  if (held)
    return <PickupNotice text="Wait until the current stop has been left before changing the destination." />;
  const { point, text } = draft;
  return (
    <>
      <RiderPlaceField
        label={mode === 'stops' ? 'Additional stop' : 'Destination'}
        value={point}
        draft={text}
        onDraft={(typed) => onDraft({ text: typed })}
        onChange={(chosen) => onDraft({ point: chosen })}
        onSelected={view.forgetRevised}
        disabled={blocked || uncertain}
        autoFocus={autoFocus}
      />
      {point ? (
        <RideMap
          homeStyle
          height={170}
          topInset={0}
          markers={[{ lat: point.lat, lng: point.lng, label: 'Proposed location', kind: 'destination' }]}
        />
      ) : null}
      <PickupButton
        primary
        title="Review route and fare"
        disabled={blocked || uncertain || !point}
        onPress={view.preview}
      />
    </>
  );
}
