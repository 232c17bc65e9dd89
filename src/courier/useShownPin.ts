import { useEffect, useState } from 'react';
import { AppState } from 'react-native';
import type { Job } from '../core/records/trip';
import { useClockValue } from '../core/useClock';
import { useForeground } from '../core/useForeground';
import { useNewest } from '../core/useNewest';
import type { CourierPin, PinKind } from './courierPins';

/** Until when the PIN holds that was last passed on for a handover, on whichever page; what it was is kept nowhere. */
const passedOn = new Map<string, number>();

type Parcel = Pick<Job, 'id' | 'driver_user_id'>;

/**
 * The PIN on the screen, which is kept nowhere else. It goes once it has expired, the app leaves the foreground, the
 * parcel is to change hands otherwise, or the page no longer needs it (`wanted`); a late answer then shows nothing.
 */
export function useShownPin({ id, driver_user_id }: Parcel, kind: PinKind | null, wanted = true) {
  const handover = JSON.stringify([id, kind, driver_user_id]);
  const purpose = `${handover} ${wanted}`;
  const newest = useNewest();
  const [shown, setShown] = useState<{ pin: CourierPin | null; purpose: string }>({ pin: null, purpose });
  if (shown.purpose !== purpose) setShown({ pin: null, purpose });
  // biome-ignore lint/correctness/useExhaustiveDependencies: an answer for what was before comes too late
  useEffect(() => newest.drop, [newest, purpose]);
  const forget = () => {
    newest.drop();
    setShown((now) => ({ ...now, pin: null }));
  };
  useForeground(forget, forget);
  const valid = useClockValue((now) => shown.pin !== null && now < shown.pin.expiresAt);
  const expired = useClockValue((now) => now >= (passedOn.get(handover) ?? Number.POSITIVE_INFINITY));

  return {
    value: valid ? (shown.pin?.value ?? '') : '',
    /** Somebody may still hold the last one, which counts no more. */
    expired,
    async show(ask: () => Promise<CourierPin>) {
      const still = newest.begin();
      const pin = await ask();
      if (!still() || AppState.currentState !== 'active') return;
      passedOn.set(handover, pin.expiresAt);
      setShown({ pin, purpose });
    },
  };
}
