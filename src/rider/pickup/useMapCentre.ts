import { useState } from 'react';
import type { MapCentre } from '../../maps/mapPoint';

/** Where the map was last asked to go; asked for the same place again, it goes there again. */
export function useMapCentre() {
  const [centre, setCentre] = useState<MapCentre>();
  const show = (lat: number | null | undefined, lng: number | null | undefined) => {
    if (lat == null || lng == null) return;
    setCentre((last) => ({ lat, lng, key: (last?.key ?? 0) + 1 }));
  };
  return { centre, show };
}
