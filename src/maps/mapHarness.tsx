import { type ComponentType, useEffect, useState } from 'react';
import { View as Screen } from 'react-native';
import type { ApiClient } from '../core/apiClient';
import { appApi } from '../core/build';
import type { Job, Point } from '../core/records/trip';
import { LayerHost } from '../ui/layers/LayerHost';
import { RideMap } from './RideMap';
import { type FieldKey, RiderDestinationEntry } from './RiderDestinationEntry';
import { TripMap } from './TripMap';
import { useTripTracking } from './tripTracking';

// The browser tests of the maps draw this in place of the root screen: a map at a time, as a signed-in user has it.

declare global {
  interface Window {
    maps: { show: (name: keyof typeof views, props: object) => void };
  }
}

function TrackedTrip({ job }: { job: Job }) {
  return <TripMap job={job} stops={[]} driverMode={false} tracking={useTripTracking(job)} height={160} />;
}

type Fields<T> = Partial<Record<FieldKey, T>>;

/** As little of a booking planner as the destination search needs. */
export function Planner({ api = appApi }: { api?: ApiClient }) {
  const [active, setActive] = useState<FieldKey>('destination');
  const [points, setPoints] = useState<Fields<Point | null>>({});
  const [drafts, setDrafts] = useState<Fields<string>>({});
  const [stops, setStops] = useState(0);
  const none = () => undefined;
  return (
    <RiderDestinationEntry
      api={api}
      activeKey={active}
      pickup={points.pickup ?? null}
      destination={points.destination ?? null}
      stops={Array.from({ length: stops }, (_, index) => points[`stop-${index}`] ?? null)}
      drafts={drafts}
      disabled={false}
      onActive={setActive}
      onPoint={(key, point) => setPoints((before) => ({ ...before, [key]: point }))}
      onDraft={(key, text) => setDrafts((before) => ({ ...before, [key]: text }))}
      onAddStop={() => setStops(stops + 1)}
      onRemoveStop={() => setStops(stops - 1)}
      onLocate={none}
      onSelected={none}
    />
  );
}

const views = { Planner, RideMap, TrackedTrip };

export function App() {
  const [shown, setShown] = useState<{ name: keyof typeof views; props: object }>();
  useEffect(() => {
    void appApi.restore().then(() => {
      window.maps = { show: (name, props) => setShown({ name, props }) };
    });
  }, []);
  const View = shown && (views[shown.name] as ComponentType<object>);
  return (
    <LayerHost>
      <Screen role="main">{View ? <View {...shown.props} /> : null}</Screen>
    </LayerHost>
  );
}
