import { useEffect, useState } from 'react';
import { AppState } from 'react-native';
import type { Job } from '../core/records/trip';
import { useClockValue } from '../core/useClock';
import { useForeground } from '../core/useForeground';
import { useNewest } from '../core/useNewest';
import type { CourierPin, PinKind } from './courierPins';

/** When the PIN expires that a page last showed for a handover. The PIN itself is kept nowhere. */
const passedOn = new Map<string, number>();

type Parcel = Pick<Job, 'id' | 'driver_user_id'>;

/**
 * The PIN on the screen, which is kept nowhere else. It goes when it expires, when the app leaves the foreground, when
 * another handover is next, and when the page no longer needs it (`wanted`). An answer that comes later shows nothing.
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
    /** The last PIN has expired: whoever was told it needs a new one. */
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
