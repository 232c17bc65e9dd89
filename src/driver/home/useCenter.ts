import { useState } from 'react';
import { serviceNow } from '../../core/serviceTime';
import { useClockValue } from '../../core/useClock';
import type { DutyLocation } from '../../device/driverDuty';
import { currentFix } from '../../maps/location';
import type { MapCentre } from '../../maps/mapPoint';
import { isFresh } from './carPosition';

/**
 * Where the map looks: first at the car, then wherever the driver moves it, until they ask for their own place. Whoever
 * was `away`, on a ride or on another page, has the car looked for anew: it is elsewhere by now.
 */
export function useCenter(car: DutyLocation | null | undefined, away: boolean) {
  /** When the phone last couldn't tell where it is. */
  const [lostAt, setLostAt] = useState(0);
  const found = useClockValue((now) => isFresh(car, now) && Date.parse(car?.recorded_at ?? '') > lostAt);
  const [center, setCenter] = useState<MapCentre>();
  const [locating, setLocating] = useState(false);
  const fresh = useClockValue((now) => isFresh(car, now));
  const [wasAway, setWasAway] = useState(away);
  if (wasAway !== away) {
    setWasAway(away);
    setCenter(undefined);
  } else if (!center && car && fresh) {
    // A place where the map has looked before needs a key of its own.
    setCenter({ lat: car.lat, lng: car.lng, key: Date.parse(car.recorded_at ?? '') });
  }

  const recenter = async () => {
    setLostAt(0);
    setLocating(true);
    try {
      const { lat, lng } = await currentFix();
      setCenter({ lat, lng, key: Date.now() });
    } catch {
      setLostAt(serviceNow());
    }
    setLocating(false);
  };
  return {
    center,
    locating,
    recenter: () => void recenter(),
    error: lostAt > 0 && !found ? 'Could not find your location. Check location permissions and retry.' : '',
  };
}
