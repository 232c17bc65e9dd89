import { beginAct } from '../../core/act';
import type { ApiClient } from '../../core/apiClient';
import { stopDriverBackground } from '../../device/driverBackground';
import { isOnline } from '../../device/driverDuty';
import { currentFix } from '../../maps/location';
import { type DutySnapshot, drivenTogether } from './dutySnapshot';

/** Takes the driver online or offline; during a ride, offline after it. Returns what the driver has to know. */
export async function changeDuty(
  api: ApiClient,
  snapshot: DutySnapshot,
  onReported: () => void,
): Promise<string> {
  const online = isOnline(snapshot);
  if (snapshot.duty?.active_job_id) {
    if (!online) return 'Finish your active ride before changing availability.';
    await api.request('/v1/driver/break-after-job', 'POST', { enabled: true });
    return 'New requests will stop after you finish the current ride. Your ride continues.';
  }
  if (drivenTogether(snapshot)) return 'Finish your shared ride before changing availability.';
  if (online) {
    await api.request('/v1/driver/go-offline', 'POST', { reason: 'Driver ended mobile session' });
    await stopDriverBackground();
    return '';
  }
  const act = beginAct(api);
  const fix = await currentFix();
  act.check();
  await api.request('/v1/driver/go-online', 'POST', fix);
  onReported();
  return '';
}

/** The backend takes drivers offline when it hears nothing of them for ten minutes. Clocks differ by a little. */
const silence = 590_000;

/** Whether the driver went offline like that, and not because somebody wanted it. */
export const endedInSilence = ({ session, location }: Pick<DutySnapshot, 'session' | 'location'>) =>
  Date.parse(session?.ended_at ?? '') - Date.parse(location?.recorded_at ?? '') >= silence;
