import * as v from 'valibot';
import type { ApiClient } from '../core/apiClient';
import type { Role } from '../core/buildConfig';
import { stopDriverBackground } from '../device/driverBackground';
import { unregisterNotifications } from '../device/notifications';
import { stopPhase7Overlay } from '../device/overlay';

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

const id = v.nullish(v.string());
const schema = v.object({
  runtime: v.object({ is_online: v.boolean() }),
  duty: v.nullish(v.object({ current_session_id: id, active_job_id: id })),
});

async function readDuty(api: ApiClient) {
  const answer = v.safeParse(schema, await api.request('/v1/driver/duty'));
  if (!answer.success) throw new Error(unconfirmed);
  const { runtime, duty } = answer.output;
  return {
    online: runtime.is_online || Boolean(duty?.current_session_id),
    onTrip: Boolean(duty?.active_job_id),
  };
}

/** Ends everything that this phone does for the user. The push registration goes while there is a session to ask with. */
export async function leavePhone(role: Role, api: ApiClient): Promise<void> {
  if (role === 'driver') await stopPhase7Overlay();
  await stopDriverBackground();
  await unregisterNotifications();
  await api.clear();
}
