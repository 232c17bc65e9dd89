import { AppState } from 'react-native';
import { type AuthEntry, restoreAuthEntry } from '../auth/rider/riderEntry';
import { appApi, appRole } from '../core/build';
import { forgetAnswer } from '../device/pushRegistration';
import { dutyCalls } from '../driver/duty/dutyCalls';
import { endInstallation, isNewInstallation } from '../platform/installation';
import { recallRide } from './keptRide';
import { passedCheck } from './passedCheck';
import { homeCalls } from './riderShell/homeCalls';
import type { Change } from './rootState';
import { loadHome } from './screens';
import { forgetLastPerson } from './signOut';
import { askAccount } from './verifyRole';

/** The reading of what the phone itself knows of who uses the app. */
export type Start = {
  ended: Promise<void>;
  /**
   * What the reading found, or null while it runs. The session is looked at with each call: a driver's phone may start
   * the app in the background, and the service may end the session before anybody opens the app.
   */
  known: () => Change | null;
  /** The phone held a session, which the service has ended before the app could hear of it. */
  refused: () => boolean;
};

let begun: Start | null = null;

/** Before anything is drawn: where this is quick, the first page on show is already the right one. */
export function beginStart() {
  begun = begin();
}

/** Android may close an app's window and let the app run on: whoever opens it again begins another one. */
export function takeStart(): Start {
  const start = begun ?? begin();
  begun = null;
  return start;
}

function begin(): Start {
  let known: (() => Change) | null = null;
  let signedIn = false;
  const ended = read().then(({ signInEntry, passed, held }) => {
    signedIn = held;
    known = () => {
      const { session } = appApi;
      // The service may have ended it since the home was drawn for it.
      if (!session) return { session, ready: true, verified: false, signInEntry };
      return session.user.id === passed ? { session, ready: true, verified: true } : { session };
    };
  });
  ended.catch(() => {
    // The root screen shows the failure if it has taken this start already. Otherwise it reads the phone's store anew.
    if (begun?.ended === ended) begun = null;
  });
  return { ended, known: () => known?.() ?? null, refused: () => signedIn && !appApi.session };
}

type Found = {
  /** Where the sign-in goes on, if one is due. */
  signInEntry: AuthEntry | null;
  /** Whose account passed its last check. */
  passed: string | null;
  held: boolean;
};

async function read(): Promise<Found> {
  // An iPhone keeps the secure store of an app that is deleted. Whoever installs it anew may be somebody else.
  if (isNewInstallation()) {
    await Promise.all([appApi.clear(), forgetLastPerson(appRole), forgetAnswer()]);
    await endInstallation().catch(() => undefined);
  }
  const [passed] = await Promise.all([passedCheck(appRole), appApi.restore()]);
  const held = appApi.session !== null;
  if (held) {
    loadHome();
    askAhead();
  }
  // Help is there from the first page on, also for somebody whom the service signs out before it tells of their ride.
  await recallRide(appRole, appApi.session?.user.id).catch(() => undefined);
  if (held || appRole === 'driver') return { signInEntry: null, passed, held };
  // When this fails, the sign-in tries again and says so.
  return { signInEntry: await restoreAuthEntry().catch(() => null), passed, held };
}

/** Hours may pass before anybody sees an app that the phone started in the background. */
function askAhead() {
  if (AppState.currentState === 'background') return;
  askAccount(appRole, {
    session: appApi.session,
    request: (path, method, body) => appApi.ahead(path, method, body),
  });
  for (const call of Object.values(appRole === 'rider' ? homeCalls : dutyCalls)) void appApi.ahead(call);
}
