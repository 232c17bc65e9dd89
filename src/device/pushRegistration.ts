import { type Act, beginAct } from '../core/act';
import { hasStatus } from '../core/apiError';
import { appApi, appRole, appVersion, pushProjectId } from '../core/build';
import { readLocalValue, writeLocalValue } from '../core/localStore';
import { randomUUID } from '../platform/crypto';
import { inGeneralClient } from '../platform/device';
import {
  clearNotices,
  dropPushToken,
  ownPushProject,
  prepareChannel,
  pushToken,
} from '../platform/notifications';
import { askPermission, readPermission } from '../platform/permissions';
import { backInForeground, inForeground } from './foreground';
import { forgetNotices } from './noticeMemory';
import { pushIdentity, savedPushIdentity } from './pushIdentity';

export const supportsPush = !inGeneralClient;

export type NotificationStatus = { enabled: boolean; registered: boolean; permission: boolean };

const halfAnHour = 1_800_000;
const patience = 20_000;

const never = { isCurrent: () => false, at: 0 };
/** In which session the phone was registered, and when: without one, the backend sends nothing here. */
let registered = never;
/** Gives true when the phone was registered, false when that was not due. */
let flight: Promise<boolean> | null = null;
let signingOut = false;
let giveUpToken = () => {};

const preferenceKey = (userId: string) => `vuro.${appRole}.push.enabled.${userId}`;
const wanted = async (userId: string) => (await readLocalValue(preferenceKey(userId))) === 'true';

export const notificationsAllowed = async () => (await readPermission('notifications')).status === 'granted';

/** Whether this user asked for alerts on this phone, and the phone allows them. */
export const alertsWanted = async (userId: string) => (await wanted(userId)) && notificationsAllowed();

export async function prepareChannels(): Promise<void> {
  await prepareChannel({
    id: 'vuro-rides',
    name: 'VURO ride alerts',
    vibration: [0, 250, 250, 250],
    sound: 'default',
  });
  if (appRole === 'rider') return;
  await prepareChannel({
    id: 'vuro-driver-offers-v344',
    name: 'VURO incoming rides',
    description: 'Time-limited ride requests',
    vibration: [0, 350, 120, 350],
    sound: 'vuro_offer.wav',
    alarm: true,
    discreet: true,
  });
}

export async function notificationStatus(): Promise<NotificationStatus> {
  if (!supportsPush) return { enabled: false, registered: false, permission: false };
  const userId = appApi.session?.user.id;
  return {
    enabled: userId !== undefined && (await wanted(userId)),
    registered: registered.isCurrent(),
    permission: await notificationsAllowed(),
  };
}

/** Tells the backend where to push to, when the user wants alerts and the last time is a while ago. */
export async function registerSavedNotifications({ force = false } = {}): Promise<void> {
  const act = beginAct(appApi);
  if (!supportsPush || !inForeground() || !act.isCurrent() || signingOut) return;
  const joined = flight !== null;
  flight ??= register(act, force)
    .catch((error) => {
      // The backend still has to hear of the change: the next occasion registers again, however recent the last time is.
      if (force) registered = never;
      throw error;
    })
    .finally(() => {
      flight = null;
    });
  // The registration that was under way may have begun before the user wanted alerts, or for the person before.
  if (!(await flight) && joined) await registerSavedNotifications({ force });
}

async function register(act: Act, force: boolean): Promise<boolean> {
  if (!(await alertsWanted(act.userId))) return false;
  await prepareChannels();
  const due = force || !registered.isCurrent() || Date.now() - registered.at >= halfAnHour;
  if (!due) return false;

  const projectId = pushProjectId ?? ownPushProject;
  if (!projectId) throw new Error('The installed app is missing its push project link.');
  const identity = await pushIdentity();
  const expoPushToken = await tokenInTime(projectId);
  if (!act.isCurrent() || signingOut) return false;
  await appApi.request('/v1/mobile/push-installations', 'POST', {
    ...identity,
    appRole,
    projectId,
    expoPushToken,
    // The backend knows no other; the token itself says to which kind of phone it leads.
    platform: 'android',
    appVersion: appVersion ?? '0.34.4',
  });
  registered = { isCurrent: act.isCurrent, at: Date.now() };
  return true;
}

/** The phone's push service may never answer. */
function tokenInTime(projectId: string): Promise<string> {
  return new Promise((resolve, reject) => {
    const fail = () =>
      reject(
        new Error('This phone could not be registered for alerts. Check your connection and try again.'),
      );
    const timer = setTimeout(fail, patience);
    giveUpToken = fail;
    if (signingOut) fail();
    pushToken(projectId)
      .then(resolve, fail)
      .finally(() => clearTimeout(timer));
  });
}

/** Whoever uses the phone: it is the phone that is asked. */
const askedKey = `vuro.${appRole}.push.asked.v1`;
/** With a deleted app, the phone forgets what it was answered. */
export const forgetAnswer = () => writeLocalValue(askedKey, null);

export async function enableNotifications(): Promise<void> {
  const act = beginAct(appApi);
  if (!supportsPush || !act.isCurrent())
    throw new Error('Use the installed Android app to enable notifications.');
  await prepareChannels();
  await writeLocalValue(askedKey, 'true');
  if ((await askPermission('notifications')).status !== 'granted') {
    throw new Error('Allow notifications in Android settings, then return to VURO.');
  }
  await backInForeground();
  act.check();
  await writeLocalValue(preferenceKey(act.userId), 'true');
  await registerSavedNotifications({ force: true });
}

/**
 * Has the phone put its own question, now that there is something to be told of. Whoever says no isn't asked again, and
 * finds the switch in the settings. The phone doesn't remember that by itself: Android calls alerts refused before
 * anybody was asked, and lets an app ask once more after a refusal.
 */
export async function askForAlerts(): Promise<void> {
  if (!supportsPush || !inForeground()) return;
  const { canAsk } = await readPermission('notifications');
  if (canAsk && (await readLocalValue(askedKey)) === null) await enableNotifications();
}

/**
 * People wait for offers and for their car with the phone in a pocket. Where it already allows alerts, because they did
 * so in its settings or before they signed out, or because an older Android asks nobody, those are switched on without
 * a question.
 */
export async function followPermission(): Promise<void> {
  const { userId, isCurrent } = beginAct(appApi);
  if (!userId || (await wanted(userId)) || !(await notificationsAllowed())) return;
  if (isCurrent() && !signingOut) await writeLocalValue(preferenceKey(userId), 'true');
}

export async function sendNotificationTest(): Promise<void> {
  await registerSavedNotifications({ force: true });
  const body = { ...(await pushIdentity()), requestId: randomUUID() };
  const { queued } = await appApi.request('/v1/mobile/push-test', 'POST', body);
  if (queued !== true) throw new Error('Enable notifications before sending a test.');
}

/** Call it before the session ends: the backend forgets the phone only for its signed-in user. */
export async function unregisterNotifications(): Promise<void> {
  const act = beginAct(appApi);
  const { userId } = act;
  if (!supportsPush || !userId) return;
  // Nothing may register this phone again behind the removal.
  signingOut = true;
  try {
    giveUpToken();
    await flight?.catch(() => {});
    act.check();
    // People can sign out even if the phone can't read or write this.
    if (await wanted(userId).catch(() => true)) await removeInstallation();
    await writeLocalValue(preferenceKey(userId), 'false').catch(() => {});
    registered = never;
    forgetNotices();
    await clearNotices().catch(() => {});
  } finally {
    signingOut = false;
  }
}

async function removeInstallation() {
  const identity = await savedPushIdentity().catch(() => 'unreadable' as const);
  if (!identity) return;
  if (identity === 'unreadable') {
    // The backend takes the removal only with the lost secret, so the phone's address is made void instead.
    await Promise.race([dropPushToken().catch(() => {}), new Promise((end) => setTimeout(end, 5000))]);
    return;
  }
  const { installationId, installationSecret } = identity;
  try {
    await appApi.request(`/v1/mobile/push-installations/${encodeURIComponent(installationId)}`, 'DELETE', {
      installationSecret,
    });
  } catch (error) {
    if (!hasStatus(error, 404)) throw error;
  }
}
