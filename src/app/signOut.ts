import { saveEmailDraft } from '../auth/rider/riderEntry';
import { beginAct } from '../core/act';
import type { ApiClient } from '../core/apiClient';
import type { Role } from '../core/buildConfig';
import { stopDriverBackground } from '../device/driverBackground';
import { isOnline, loadDriverDuty } from '../device/driverDuty';
import { stopPhase7Overlay } from '../device/driverOverlay';
import { unregisterNotifications } from '../device/pushRegistration';
import { leaveRide } from './keptRide';

/** Each step needs the one before it: the phone lets go of a driver only once the service has. */
export async function signOut(role: Role, api: ApiClient): Promise<void> {
  if (role === 'driver') await leaveDuty(api);
  await leavePhone(role, api);
}

async function leaveDuty(api: ApiClient) {
  const before = await readDuty(api);
  if (before.onTrip) throw new Error('Finish your active ride before signing out.');
  if (before.online) await api.request('/v1/driver/go-offline', 'POST', { reason: 'Mobile sign out' });
  const after = await readDuty(api);
  if (after.online || after.onTrip) throw new Error(unconfirmed);
}

const unconfirmed = 'Could not confirm that you are offline. Refresh the dashboard and try again.';

async function readDuty(api: ApiClient) {
  const record = await loadDriverDuty(api);
  if (!record.runtime) throw new Error(unconfirmed);
  const { duty } = record;
  return {
    online: isOnline(record) || Boolean(duty?.current_session_id),
    onTrip: Boolean(duty?.active_job_id),
  };
}

/** Ends everything that this phone does for the user. The push registration goes while there is a session to ask with. */
export async function leavePhone(role: Role, api: ApiClient): Promise<void> {
  const act = beginAct(api);
  if (role === 'driver') await stopPhase7Overlay();
  await stopDriverBackground();
  // Each wait may be long enough for the session to end by itself, and for somebody else to sign in.
  act.check();
  await unregisterNotifications();
  act.check();
  await api.clear();
}

/**
 * The phone shows some records with nobody signed in: the ride of its last person, and a registration that waits for its
 * code. They go when that person signs out, and with the installation. The rest shows only once its person has signed in
 * again, and waits for that: a booking or a payment whose answer was lost, saved places, the wish for alerts.
 */
export const forgetLastPerson = (role: Role) =>
  Promise.all([leaveRide(role), role === 'rider' && saveEmailDraft(null)]);
