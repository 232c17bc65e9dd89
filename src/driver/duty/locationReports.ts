import type { ApiClient } from '../../core/apiClient';
import { subscribeDriverConnection } from '../../core/connection';
import { errorMessage } from '../../core/errorMessage';
import { serviceNow } from '../../core/serviceTime';
import { supportsDriverBackground, trackingStatus } from '../../device/driverBackground';
import { inForeground, onForeground } from '../../device/foreground';
import { currentFix } from '../../maps/location';
import { keepAwake } from '../../platform/keepAwake';

/** When the backend last had the driver's position, and why it hasn't now. */
export type Report = { at: number; error: string };

const every = 15_000;
/** After this long, a report no longer says where the driver is. */
export const freshFor = 30_000;

/**
 * Returns the function to call when the driver goes online, which returns the one for when they go offline. In between,
 * the screen stays on, and the backend hears where the car is: from here, or from the background task if that runs.
 */
export function createReports(api: ApiClient, tell: (change: Partial<Report>) => void) {
  let running = false;

  async function report(isOn: () => boolean) {
    if (!isOn() || running || !inForeground()) return;
    running = true;
    try {
      const task = supportsDriverBackground ? await trackingStatus().catch(() => null) : null;
      // The task has reported lately enough to last until the next round.
      if (task?.running && serviceNow() - task.gpsAt < every) {
        if (isOn()) tell({ at: task.gpsAt, error: task.error });
        return;
      }
      const fix = await currentFix({ quietly: true });
      if (!isOn()) return;
      await api.request('/v1/driver/location', 'POST', fix);
      if (isOn()) tell({ at: serviceNow(), error: '' });
    } catch (error) {
      if (isOn()) tell({ error: errorMessage(error) });
    } finally {
      running = false;
    }
  }

  return () => {
    let on = true;
    const now = () => void report(() => on);
    let letSleep = keepAwake();
    const stopListening = onForeground(() => {
      // Android forgets to keep the screen on when it builds the screen anew.
      letSleep();
      letSleep = keepAwake();
      now();
    });
    // A driver whose last report failed can't accept offers. So the next one goes out as soon as there is a line.
    const stopWaiting = subscribeDriverConnection((line) => line === 'online' && now());
    const timer = setInterval(now, every);
    now();
    return () => {
      on = false;
      clearInterval(timer);
      stopWaiting();
      stopListening();
      letSleep();
    };
  };
}
