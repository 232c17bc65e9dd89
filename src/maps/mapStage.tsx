import { type ComponentType, useEffect, useState } from 'react';
import { View as Screen } from 'react-native';
import { appApi } from '../core/build';
import type { Job } from '../core/trip';
import { LayerHost } from '../ui/layers/LayerHost';
import { BookingMap } from './BookingMap';
import { LocationPicker } from './LocationPicker';
import { RideMap } from './RideMap';
import { TripMap } from './TripMap';
import { useTripTracking } from './tripTracking';

// The browser tests of the maps draw this in place of the root screen: a map at a time, as a signed-in user has it.

type Show = (name: keyof typeof views, props: object) => void;
declare global {
  interface Window {
    maps: { signIn: (email: string, password: string) => Promise<void>; show: Show; heard: unknown[] };
  }
}

function TrackedTrip({ job }: { job: Job }) {
  return <TripMap job={job} stops={[]} driverMode={false} tracking={useTripTracking(job)} height={160} />;
}

const views = { RideMap, BookingMap, LocationPicker, TrackedTrip };

export function App() {
  const [shown, setShown] = useState<{ name: keyof typeof views; props: object }>();
  useEffect(() => {
    const heard: unknown[] = [];
    const hear = (value?: unknown) => heard.push(value);
    window.maps = {
      signIn: (email, password) => appApi.login(email, password),
      show: (name, props) =>
        setShown({ name, props: { onConfirm: hear, onClose: () => setShown(undefined), ...props } }),
      heard,
    };
  }, []);
  const View = shown && (views[shown.name] as ComponentType<object>);
  return (
    <LayerHost>
      <Screen role="main">{View ? <View {...shown.props} /> : null}</Screen>
    </LayerHost>
  );
}
