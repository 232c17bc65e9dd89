import { StyleSheet, View } from 'react-native';
import { useClockValue } from '../core/useClock';
import { LocationField } from '../maps/LocationField';
import { Txt } from '../ui/base/Txt';
import { money } from '../ui/formats/money';
import { Button, Card, Copy, colors, ErrorNotice, Heading } from '../ui/kits/riderKit';
import { addsStop, inDoubt, mostStops, type RouteChange } from './routeChange';
import type { StopRequest } from './useStopRequest';

/**
 * Where rider or driver asks for one more stop, and the other one says yes or no. Where the card is out of sight, the
 * page around it has to say that a request waits.
 */
export function StopRequestCard({ request }: { request: StopRequest }) {
  const { used, change, busy } = request;
  return (
    <Card>
      <Heading>{heading(request)}</Heading>
      <Copy>
        {`${used} of ${mostStops} stops used. ${Math.max(0, mostStops - used)} remaining. The destination does not count as a stop.`}
      </Copy>
      <Copy muted>
        Either person can request a stop. Both must confirm the updated fare before the route changes. Use
        these controls while safely stopped.
      </Copy>
      <ErrorNotice message={request.error} />
      {request.ended ? (
        <Txt as="value" live>
          {request.ended}
        </Txt>
      ) : null}
      {change ? (
        <Pending key={change.id} request={request} change={change} />
      ) : (
        <NextStop request={request} />
      )}
      <Button secondary title="Refresh stop requests" disabled={busy} onPress={request.onRefresh} />
    </Card>
  );
}

function heading({ job, role, change, mine }: StopRequest): string {
  if (!change) return job.job_status === 'IN_PROGRESS' ? 'Stops' : 'Add a stop before pickup';
  if (mine) return 'Stop change pending';
  const other = role === 'driver' ? 'Rider' : 'Driver';
  return `${other} requested ${addsStop(change) ? 'a stop' : 'a new destination'}`;
}

function Pending({ request, change }: { request: StopRequest; change: RouteChange }) {
  const { role, mine, sent, asked, busy, blocked } = request;
  const party = role === 'driver' ? 'rider' : 'driver';
  const what = addsStop(change) ? 'stop' : 'route';
  const own = sent ? `Waiting for your ${party}` : 'Review your stop request';
  return (
    <View style={styles.pending}>
      <Txt as="value" live>
        {mine ? own : `Your ${party} requested a change`}
      </Txt>
      {change.proposed_stops.map(({ address }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a stop is known by its number only
        <Copy key={at}>{`${at + 1}. ${address ?? ''}`}</Copy>
      ))}
      {change.new_dropoff_address ? <Copy>{`Destination: ${change.new_dropoff_address}`}</Copy> : null}
      <Copy>{`Fare change: ${money(change.transport_fare_delta_cents)}`}</Copy>
      <Copy>
        {`Current quote: ${money(change.quoted_total_before_cents)} · New quote: ${money(change.quoted_total_after_cents)}`}
      </Copy>
      <Expiry at={change.expires_at} />
      {mine && !sent ? (
        <Button title="Agree to fare and send request" disabled={blocked} final onPress={request.onSend} />
      ) : null}
      {asked && role === 'driver' ? (
        <Button title={`Review ${what} request`} disabled={blocked} onPress={() => request.onReview(true)} />
      ) : null}
      {asked && role === 'rider' ? (
        <Button
          title="Accept stop and new fare"
          disabled={blocked}
          final
          onPress={() => request.onAnswer(true)}
        />
      ) : null}
      {/* This moves to where "Agree" was just pressed. As a new button it ignores the second tap of a double tap. */}
      <Button
        key={String(sent && !busy)}
        secondary
        title={`${mine ? 'Withdraw' : 'Reject'} ${what} request`}
        disabled={blocked}
        final
        onPress={() => request.onAnswer(false)}
      />
    </View>
  );
}

/** Counts down by itself, so that the card isn't drawn anew every second. */
function Expiry({ at }: { at: string | null | undefined }) {
  const seconds = useClockValue((now) => Math.max(0, Math.ceil((Date.parse(at ?? '') - now) / 1000)));
  return (
    <Copy muted>
      {`Waiting and confirmed tolls may still apply. No payment is posted by accepting this request. Expires in ${seconds} seconds.`}
    </Copy>
  );
}

function NextStop({ request }: { request: StopRequest }) {
  const { full, adding, busy, blocked, place, doubt } = request;
  return (
    <>
      {full ? (
        <Copy>This ride has reached its three-stop limit, including stops already visited.</Copy>
      ) : adding ? (
        <>
          <LocationField
            label="Additional stop"
            value={place}
            onChange={request.onPlace}
            disabled={busy}
            autoFocus
          />
          <Copy muted>The new stop goes after the remaining stops and before the destination.</Copy>
          <Button
            title="Review stop and fare"
            disabled={blocked || doubt || !place}
            onPress={request.onPreview}
          />
          {doubt ? <Copy>{inDoubt}</Copy> : null}
          <Button secondary title="Keep current route" disabled={busy} onPress={request.onKeep} />
        </>
      ) : (
        <Button secondary title="Add a stop" disabled={blocked} onPress={request.onAdd} />
      )}
      <Copy muted>
        After a stop is accepted, you can add another until all three are used. A rejected or expired request
        leaves the route unchanged.
      </Copy>
    </>
  );
}

const styles = StyleSheet.create({
  pending: { gap: 12, paddingTop: 12, borderTopWidth: 1, borderTopColor: colors.line },
});
