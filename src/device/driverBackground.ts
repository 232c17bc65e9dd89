import { Platform } from 'react-native';
import { beginAct } from '../core/act';
import { hasStatus } from '../core/apiError';
import { appApi, appRole } from '../core/build';
import { createBus } from '../core/bus';
import { errorMessage } from '../core/errorMessage';
import { createQueue } from '../core/queue';
import { positionTime } from '../core/serviceTime';
import {
  type Delivery,
  defineLocationTask,
  locationUpdatesStarted,
  startLocationUpdates,
  stopLocationUpdates,
} from '../platform/backgroundLocation';
import { inGeneralClient } from '../platform/device';
import { askPermission, readPermission } from '../platform/permissions';
import { eligibleSession, loadDriverDuty } from './driverDuty';
import { backInForeground, inForeground } from './foreground';
import { freshLocation, newestFresh } from './freshLocation';
import { changeTracking, readTracking, saveTracking } from './trackingRecord';

export type TrackingStatus = { enabled: boolean; running: boolean; gpsAt: number; error: string };

const task = 'vuro-driver-location-v034';

export const supportsDriverBackground = appRole === 'driver' && !inGeneralClient;

const inTurn = createQueue();

/** Raised by every stop, so that a report which waits notices that it may no longer be sent. */
let stops = 0;
let reporting = false;
/** When the last report began to ask the backend. */
let askedAt = 0;

async function stop() {
  stops += 1;
  if (supportsDriverBackground) await stopLocationUpdates(task);
}

const allowed = async () => (await readPermission('backgroundLocation')).status === 'granted';

export async function enableDriverBackground(): Promise<void> {
  if (!supportsDriverBackground || !inForeground()) {
    throw new Error('Open the installed Android Driver app to enable background location.');
  }
  const act = beginAct(appApi);
  if (!act.isCurrent()) throw new Error('Sign in before enabling location.');
  const foreground = await askPermission('location');
  if (foreground.status !== 'granted' || !foreground.precise) {
    throw new Error('Allow precise location for VURO Driver.');
  }
  // iPhones drop a prompt that comes while the one before is still closing.
  await backInForeground();
  const background = await askPermission('backgroundLocation');
  if (background.status !== 'granted') {
    throw new Error('In Android location settings, select Allow all the time, then return to VURO Driver.');
  }
  await backInForeground();
  act.check();
  await saveTracking({ userId: act.userId, enabled: true, sessionId: null, gpsAt: 0, error: '' });
  await reconcileDriverBackground();
}

/** Starts or stops the reports to match what the driver allowed and the duty session that the backend knows. */
export async function reconcileDriverBackground(): Promise<void> {
  if (!supportsDriverBackground || !inForeground()) return;
  await inTurn(async () => {
    const state = await readTracking();
    const userId = appApi.session?.user.id;
    if (!state?.enabled || !userId || state.userId !== userId) return stop();

    if (!(await allowed())) {
      await stop();
      return changeTracking(() => ({
        sessionId: null,
        error: 'Background location permission is needed.',
      }));
    }

    const sessionId = eligibleSession(await loadDriverDuty(appApi), userId);
    if (!sessionId) {
      await stop();
      return changeTracking(() => ({ sessionId: null }));
    }
    if ((await locationUpdatesStarted(task)) && (await readTracking())?.sessionId === sessionId) return;
    await stop();
    await changeTracking(() => ({ sessionId, error: '' }));
    await startLocationUpdates(task, {
      title: 'VURO Driver is on duty',
      body: 'Your location is shared while on duty. Open VURO to go offline.',
      color: '#056bf6',
    });
  });
}

/** For the end of a duty session and for sign-outs: the driver's consent stays for the next session. */
export async function stopDriverBackground(): Promise<void> {
  // A report that waits is held back at once, not only when the queue comes to this stop.
  stops += 1;
  await inTurn(async () => {
    await stop();
    // Nothing runs any more: the driver can sign out even if the phone can't read or write the record.
    await changeTracking(() => ({ sessionId: null })).catch(() => {});
  });
}

export async function trackingStatus(): Promise<TrackingStatus> {
  const saved = await readTracking();
  const state = saved?.userId === appApi.session?.user.id ? saved : null;
  return {
    // Where the phone no longer allows it, the driver is offered to enable it anew.
    enabled: state?.enabled === true && (await allowed()),
    running: supportsDriverBackground && (await locationUpdatesStarted(task)),
    gpsAt: state?.gpsAt ?? 0,
    error: state?.error ?? '',
  };
}

const woken = createBus();
/**
 * Calls whenever the phone has a new position. Behind another app Android stops all timers, and a driver's emergency
 * alert goes on by these calls.
 */
export const onPositionReport = woken.subscribe;

/** The task's body, also run while no screen is there. A delivery that comes during a report is dropped. */
export async function reportPosition(delivery: Delivery): Promise<void> {
  woken.tell();
  if (reporting || tooSoon()) return;
  reporting = true;
  const begun = stops;
  const stopped = () => stops !== begun;
  try {
    await report(delivery, stopped);
  } catch (error) {
    if (hasStatus(error, 401) && !stopped()) await stop();
    await changeTracking(() => (stopped() ? undefined : { error: errorMessage(error) }));
  } finally {
    reporting = false;
  }
}

/** iOS knows no interval and delivers every second. */
const tooSoon = () => Platform.OS === 'ios' && Math.abs(Date.now() - askedAt) < 15_000;

async function report({ readings, failed }: Delivery, stopped: () => boolean) {
  const state = await readTracking();
  if (stopped()) return;
  if (!state?.enabled || !state.sessionId) return stop();
  const { userId, sessionId } = state;
  const note = (change: { error: string; gpsAt?: number }) =>
    changeTracking(() => (stopped() ? undefined : change));

  if (failed) return note({ error: 'Android location service needs attention. Open VURO Driver.' });

  await appApi.restore();
  if (stopped()) return;
  const act = beginAct(appApi);
  if (act.userId !== userId) return stop();

  const reading = newestFresh(readings);
  if (!reading) return note({ error: 'Waiting for a fresh, accurate GPS position.' });

  askedAt = Date.now();
  const duty = await loadDriverDuty(appApi);
  if (stopped()) return;
  if (!eligibleSession(duty, userId, sessionId)) {
    await stop();
    return changeTracking((now) => (now.sessionId === sessionId ? { sessionId: null } : undefined));
  }

  // The backend may have taken long to answer, and the position be too old by now.
  const fix = freshLocation(reading);
  if (!fix || !act.isCurrent()) return;
  const gpsAt = positionTime(reading.timestamp);
  await appApi.request('/v1/driver/location', 'POST', { ...fix, recorded_at: gpsAt });
  await note({ gpsAt, error: '' });
}

if (appRole === 'driver') defineLocationTask(task, reportPosition);
