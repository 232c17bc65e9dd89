import { useEffect, useState } from 'react';
import type { Point } from '../../core/trip';
import { BookingMap } from '../../maps/BookingMap';
import { currentFix } from '../../maps/location';

/** The streets around the rider with the drivers nearby, or the city while the phone doesn't tell its position. */
export function HomeMap({ height, bottomInset }: { height: number; bottomInset: number }) {
  const [here, setHere] = useState<Point | null>(null);
  useEffect(() => {
    currentFix().then(
      ({ lat, lng }) => setHere({ lat, lng, address: '' }),
      () => undefined,
    );
  }, []);
  return (
    <BookingMap
      homeMode
      fullBleed
      pickup={here}
      center={here ?? undefined}
      destination={null}
      stops={[]}
      route={null}
      height={height}
      bottomInset={bottomInset}
    />
  );
}
