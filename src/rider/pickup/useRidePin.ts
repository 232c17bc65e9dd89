import { useEffect, useState } from 'react';
import { AppState } from 'react-native';
import { beginAct } from '../../core/act';
import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import { serviceNow } from '../../core/serviceTime';
import { useClockValue } from '../../core/useClock';
import { useForeground } from '../../core/useForeground';
import { useNewest } from '../../core/useNewest';
import type { JobDetail } from '../../trip/tripRecords';
import { type PickupPin, pickupCanGeneratePin, validatePickupPin } from './pickupRules';

type Props = {
  api: ApiClient;
  job: Job;
  active: boolean;
  stale: boolean;
  /** The rider found that driver and car are the right ones. */
  confirmed: boolean;
  /** Reads the trip again, and nothing else; gives nothing when that failed. */
  refresh: () => Promise<JobDetail | undefined>;
  /** A new PIN has come on the screen. */
  onShown: () => void;
};

const pauses = [500, 1000, 2000, 4000];

const nothing = {
  /** Only ever here: no log, no store, no other screen gets to see it. */
  pin: null as PickupPin | null,
  /** The rider has asked for a PIN for this driver before. */
  issued: false,
  /** The answer to the last request was lost: nobody knows whether there is a PIN. */
  uncertain: false,
  notice: '',
};

/** The PIN that starts the ride: for this driver, fresh, and gone as soon as anything about it changes. */
export function useRidePin({ api, job, active, stale, confirmed, refresh, onShown }: Props) {
  const driver = job.driver_user_id ?? '';
  const [state, setState] = useState({ ...nothing, driver });
  // Another driver starts all of this anew, and a late answer for the one before changes nothing.
  if (state.driver !== driver) setState({ ...nothing, driver });
  const change = (changes: Partial<typeof nothing>) =>
    setState((now) => (now.driver === driver ? { ...now, ...changes } : now));

  const newest = useNewest();
  const forget = () => {
    newest.drop();
    change({ pin: null });
  };
  useForeground(forget, forget);

  const allowed = active && pickupCanGeneratePin(job);
  // biome-ignore lint/correctness/useExhaustiveDependencies: an answer for what was before comes too late
  useEffect(() => newest.drop, [newest, driver, allowed]);
  if (state.pin && !allowed) change({ pin: null });

  const expired = useClockValue((now) => state.pin !== null && now >= state.pin.expiresAt);
  if (expired) {
    change({ pin: null, notice: 'This PIN expired. Generate a new PIN only when you are with your driver.' });
  }

  async function generate() {
    if (stale || !allowed || !confirmed || state.uncertain)
      throw new Error('Confirm the driver and vehicle details before revealing your trip PIN.');
    const act = beginAct(api);
    const still = newest.begin();
    change({ pin: null, issued: true, notice: '' });
    try {
      const pin = validatePickupPin(
        await api.request(`/v1/jobs/${encodeURIComponent(job.id)}/start-pin`, 'POST', {}),
      );
      const current = () => still() && act.isCurrent() && AppState.currentState === 'active';
      let now = (await refresh())?.job;
      // The line may break at this very moment. The PIN has been made, and only waits for the trip to be read.
      for (const pause of pauses) {
        if (now || !current()) break;
        await new Promise((resolve) => setTimeout(resolve, pause));
        now = (await refresh())?.job;
      }
      if (!current()) return;
      if (now?.id !== job.id || now.driver_user_id !== driver || !pickupCanGeneratePin(now))
        throw new Error(
          'Pickup changed while your PIN was being created. Refresh the trip and check the driver again.',
        );
      if (pin.expiresAt <= serviceNow())
        throw new Error('This PIN expired before it could be shown. Refresh and generate a new one.');
      change({ pin, uncertain: false });
      onShown();
    } catch (error) {
      if (still()) {
        change({
          pin: null,
          uncertain: true,
          notice: 'The PIN result is not confirmed. Check pickup status before generating another PIN.',
        });
      }
      throw error;
    }
  }

  /** After a lost answer: that PIN is never shown, and once the trip was read, the rider may ask for another. */
  async function reconcile() {
    const now = (await refresh())?.job;
    if (now?.id !== job.id)
      throw new Error('Pickup status is unavailable. Keep this ride open and try again.');
    change({
      pin: null,
      uncertain: false,
      notice: now.start_pin_verified_at
        ? ''
        : 'Pickup status refreshed. An earlier PIN is not shown again; you can explicitly generate a new one.',
    });
  }

  // The PIN stays on the screen while the line is down: the rider stands at the car and has to read it out.
  const shown = state.pin && allowed && !expired ? state.pin : null;
  return {
    value: shown?.value ?? '',
    expiresAt: shown?.expiresAt ?? 0,
    issued: state.issued,
    uncertain: state.uncertain,
    notice: state.notice,
    generate,
    reconcile,
    forget,
  };
}
export type RidePin = ReturnType<typeof useRidePin>;
