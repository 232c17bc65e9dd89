/*
 * Draws polled rows through the app's own request, polling and row code, under a heading that is
 * there before the data. The refresh is also put on globalThis as poll, so code outside React can
 * ask for the rows again.
 */
import { useEffect } from 'react';
import { ScrollView } from 'react-native';
import { appApi } from '../src/core/build';
import { usePolling } from '../src/core/usePolling';
import { Row } from '../src/ui/base/Row';
import { Txt } from '../src/ui/base/Txt';

type Trip = { id: string; title: string; detail: string; value: string };

/** A list as the app's screens poll and draw it. */
export function App() {
  const { data, refresh } = usePolling(load, 'rows', 3_600_000);
  // Runs again when refresh changes, so poll does not keep an old one.
  useEffect(() => {
    Object.assign(globalThis, { poll: refresh });
  }, [refresh]);
  return (
    <ScrollView>
      <Txt header>Ready</Txt>
      {data?.map((trip) => (
        <TripRow key={trip.id} trip={trip} />
      ))}
    </ScrollView>
  );
}

/**
 * Outside the component, so it stays the same function between renders. The cast checks nothing at
 * run time.
 */
const load = async () => (await appApi.send('/bench/rows', 'GET')).rows as Trip[];

function TripRow({ trip }: { trip: Trip }) {
  return <Row title={trip.title} detail={trip.detail} value={trip.value} />;
}
