import { useEffect, useRef, useState } from 'react';
import { beginAct } from '../../core/act';
import type { ApiClient } from '../../core/apiClient';
import type { Point } from '../../core/records/trip';
import { currentFix, reverseAddress } from '../../maps/location';
import type { MapCentre, MapPoint } from '../../maps/mapPoint';
import { locationIsOn } from '../../platform/location';
import { readPermission } from '../../platform/permissions';
import { locatePickup, losePickup, setPlace } from './planRoute';
import type { PlanStore } from './planStore';

type Attempt = {
  /** Counts the pickups chosen until then: a later choice outdates it. */
  readonly choices: number;
  wanted: boolean;
};

export const offText = 'Location access is off. Choose pickup manually.';

/**
 * Finds the pickup where the phone is, beside everything else that the rider does. `onLost` hears why a plan has lost the
 * pickup that was found before.
 */
export function usePickup(api: ApiClient, store: PlanStore, onLost: (reason: string) => void) {
  const [text, setText] = useState('Choose your pickup, or use your location.');
  const [hint, setHint] = useState('');
  const [center, setCenter] = useState<MapCentre>();
  const [attempt, setAttempt] = useState<Attempt | null>(null);
  const running = useRef<Attempt | null>(null);
  useEffect(
    () => () => {
      running.current = null;
    },
    [],
  );

  const centre = ({ lat, lng }: MapPoint) => setCenter((last) => ({ lat, lng, key: (last?.key ?? 0) + 1 }));

  /**
   * `wanted`: the rider asks for it, so it also replaces a pickup that was chosen. `anew`: what was found long ago
   * counts no more, even if nothing takes its place.
   */
  async function locate({ wanted = false, anew = false } = {}) {
    const { pickupChoices: choices } = store.get();
    if (running.current?.choices === choices) {
      running.current.wanted ||= wanted;
      return;
    }
    const act = beginAct(api);
    const mine: Attempt = { choices, wanted };
    const still = () => running.current === mine && store.get().pickupChoices === choices && act.isCurrent();
    running.current = mine;
    setAttempt(mine);
    setHint('');
    setText('Finding your location…');
    try {
      const fix = await currentFix();
      const address = await reverseAddress(fix);
      if (!still()) return;
      store.update((plan) => locatePickup(plan, { ...fix, address }, mine));
      centre(fix);
      setText('Location found. Check your pickup pin before continuing.');
    } catch {
      const reason = await whyNotFound();
      if (!still()) return;
      if (anew) store.update(losePickup);
      if (anew && store.get().open) onLost(reason);
      setText(reason);
      setHint('You can choose and name a pickup pin without sharing your location.');
    } finally {
      if (running.current === mine) {
        running.current = null;
        setAttempt(null);
      }
    }
  }

  return {
    text,
    hint,
    center,
    locating: attempt !== null,
    say: setText,
    centre,
    locate,
    /** For whoever comes back after a while: a pickup that the phone had found may be far from here. */
    renew() {
      if (store.get().pickupLocated) void locate({ anew: true });
    },
    /** A place that the rider chose, or null while they type another one. */
    choose(point: Point | null) {
      store.update((plan) => setPlace(plan, 'pickup', point));
      running.current = null;
      setAttempt(null);
      setHint('');
      if (!point) return;
      setText('Pickup selected manually.');
      centre(point);
    },
  };
}

async function whyNotFound(): Promise<string> {
  const allowed = await readPermission('location').then(
    ({ status }) => status === 'granted',
    () => false,
  );
  if (!allowed) return offText;
  return (await locationIsOn().catch(() => false))
    ? 'A fresh location is unavailable. Choose pickup manually.'
    : 'Phone location services are off. Choose pickup manually.';
}
