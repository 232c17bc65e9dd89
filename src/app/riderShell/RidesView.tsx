import type { ReactNode } from 'react';
import { View } from 'react-native';
import { endAddress, type Job, jobStatusLabel } from '../../core/records/trip';
import type { MapMarker } from '../../maps/mapPoint';
import { mapGround } from '../../maps/page/pageLook';
import { RideMap } from '../../maps/RideMap';
import type { RideSharePlan } from '../../rider/booking/plan';
import { Notice } from '../../ui/base/Notice';
import { Button, Copy, ErrorNotice, Heading } from '../../ui/kits/riderKit';
import { MapStage } from '../../ui/MapStage';
import { Group, ListRow } from '../../ui/page/layout';

type Props = {
  header?: ReactNode;
  error: string;
  /** What has to be settled before a ride can be booked: unpaid deliveries, saved requests */
  notices?: ReactNode;
  /** Running and scheduled rides; absent until they are known, or while a saved request comes first */
  rides: readonly Job[] | undefined;
  /** A shared ride stands in no list. */
  shared?: RideSharePlan;
  listed: boolean;
  more: boolean;
  mayBook: boolean;
  /** Why nothing can be booked although no ride is listed that runs, such as for a shared one booked on another phone. */
  why?: string;
  /** Another ride came between the rider and what they were planning. */
  interrupted?: boolean;
  busy: boolean;
  onOpen: (id: string) => void;
  onBook: () => void;
  onRefresh: () => void;
};

/** Stands in for the planner while no new ride can be planned: what runs already, and what is in the way. */
export function RidesView({ header, error, notices, rides, listed, more, mayBook, busy, ...props }: Props) {
  return (
    <MapStage
      header={header}
      headerBar
      map={(height, bottomInset) =>
        // Until the rides are known, there is no map: most often the planner comes next, and brings its own.
        rides ? (
          <RideMap
            markers={placesOf(rides, props.shared)}
            homeStyle
            fit
            fullBleed
            height={height}
            bottomInset={bottomInset}
          />
        ) : (
          <View style={{ height, backgroundColor: mapGround() }} />
        )
      }
    >
      <ErrorNotice message={error} />
      {notices}
      {listed ? (
        <>
          <Heading>Your rides</Heading>
          {props.interrupted ? (
            <Notice
              icon="info"
              text="Another ride of yours has begun. What you were planning is kept, and opens again once that ride is over."
            />
          ) : null}
          {rides || error ? null : <Copy muted>Loading your existing rides…</Copy>}
          {rides?.length === 0 ? <Copy muted>No active or scheduled rides.</Copy> : null}
          {rides && rides.length > 0 ? (
            <Group>
              {rides.map((job) => {
                const title = endAddress(job) || 'Ride';
                const status = jobStatusLabel(job);
                return (
                  <ListRow
                    key={job.id}
                    icon="car"
                    title={title}
                    subtitle={status}
                    label={`${title} · ${status}`}
                    onPress={() => props.onOpen(job.id)}
                  />
                );
              })}
            </Group>
          ) : null}
          {more ? <Copy muted>More active or scheduled rides are available in Activity.</Copy> : null}
          {rides ? <Button title="Book a ride" disabled={!mayBook} onPress={props.onBook} /> : null}
          {props.why ? <Copy muted>{props.why}</Copy> : null}
        </>
      ) : null}
      {rides || error ? (
        <Button title="Refresh my rides" secondary disabled={busy} onPress={props.onRefresh} />
      ) : null}
    </MapStage>
  );
}

const placesOf = (rides: readonly Job[], shared?: RideSharePlan): MapMarker[] => [
  ...rides.flatMap((job) => [
    ...at(job.pickup_lat, job.pickup_lng, 'Pickup', 'pickup'),
    ...at(job.dropoff_lat, job.dropoff_lng, 'Destination', 'destination'),
  ]),
  ...at(shared?.pickup.lat, shared?.pickup.lng, 'Pickup', 'pickup'),
  ...at(shared?.destination.lat, shared?.destination.lng, 'Destination', 'destination'),
];

type Degrees = number | null | undefined;
const at = (lat: Degrees, lng: Degrees, label: string, kind: MapMarker['kind']): MapMarker[] =>
  lat == null || lng == null ? [] : [{ lat, lng, label, kind }];
