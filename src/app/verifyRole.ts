import { rememberRiderAccount, saveEmailDraft } from '../auth/rider/riderEntry';
import { beginAct } from '../core/act';
import type { ApiClient } from '../core/apiClient';
import { ApiError, hasStatus, isRefusal } from '../core/apiError';
import type { Role } from '../core/buildConfig';
import { readMe } from '../core/records/meProfile';
import { isActiveDriver, type OnboardingState, onboardingState } from '../driver/onboarding/onboardingState';
import { readCourierPending } from '../rider/courier/pending';
import { loadProfileSetup } from '../rider/security/profileSetup';
import { recallTrips } from './driverShell/keptTrips';
import { keepLastPerson, recallRunningRide } from './keptRide';
import { keepPassedCheck } from './passedCheck';
import { readPending } from './riderShell/pendingBooking';
import { isUnderWay, tripUnderWay } from './riderShell/riderRides';
import type { Change } from './rootState';
import { rideInReach } from './runningRide';

/**
 * Makes the check that stands between a sign-in and the main shell. The secure profile may start one while another
 * runs: then only the newest counts, and the older ends as that one does.
 */
export function createRoleCheck(role: Role, api: ApiClient, change: (change: Change) => void) {
  let runs = 0;
  let newest: Promise<void> = Promise.resolve();

  return (): Promise<void> => {
    const run = ++runs;
    const act = beginAct(api);
    const isNewest = () => run === runs && act.isCurrent();
    const keep: Keep = (found, { passed = false } = {}) => {
      if (!isNewest()) throw new ApiError('SESSION_CHANGED');
      change(found);
      if (found.verified !== undefined)
        void keepPassedCheck(role, passed ? act.userId : null).catch(() => undefined);
    };
    newest = check(role, api, keep)
      .finally(() => isNewest() && change({ checked: true }))
      .catch((error) => {
        if (run === runs || !act.isCurrent()) throw error;
        return newest;
      });
    return newest;
  };
}

/**
 * `passed` tells that the account is in order. Others get in only for the ride that they are on: a suspended driver, or
 * a rider whose profile isn't complete.
 */
type Keep = (found: Change, options?: { passed?: boolean }) => void;

/** All that the check needs, asked at once: on a slow line, each answer takes its time. */
export function askAccount(role: Role, api: Pick<ApiClient, 'request' | 'session'>) {
  const asked = {
    initialState: role === 'driver' ? readApplication(api) : null,
    profile: readMe(api),
    active: api.request(`/v1/${role}/jobs?scope=active&limit=10`),
    profileSetup: role === 'rider' ? loadProfileSetup(api) : null,
  };
  // The first answer that fails ends the check; that later ones fail, too, is nobody's concern.
  void Promise.allSettled(Object.values(asked));
  return asked;
}

/** A failure leaves what was found before it; `verified` changes only with a result. */
async function check(role: Role, api: ApiClient, keep: Keep): Promise<void> {
  const asked = askAccount(role, api);
  const userId = api.session?.user.id ?? '';

  const initialState = await asked.initialState;
  const profile = await asked.profile;
  if (!profile.roles.includes(role.toUpperCase())) {
    await api.clear();
    throw new Error(`This account does not have access to the ${role} app.`);
  }
  keep({ profile });
  // Not sooner: somebody on the way who takes their account of the other app by mistake finds their ride again.
  void keepLastPerson(role, userId).catch(() => undefined);
  // The draft of a registration holds a name, a number and an e-mail address: it has served once the account is there.
  if (role === 'rider') void saveEmailDraft(null).catch(() => undefined);
  if (initialState && !isActiveDriver(initialState)) {
    // Whoever has somebody in the car drives on, whatever was decided about the account meanwhile, and still learns
    // what to collect.
    const drives = await Promise.allSettled([
      recallTrips(userId).then((trips) => trips.length > 0),
      recallRunningRide(role, userId).then(Boolean),
      asked.active.then(({ jobs }) => Array.isArray(jobs) && jobs.length > 0),
      api.request('/v1/driver/ride-share/journeys/active').then(({ journey }) => Boolean(journey)),
    ]);
    const driving = drives.some((one) => one.status === 'fulfilled' && one.value);
    const unread = drives.find((one) => one.status === 'rejected' && !isRefusal(one.reason));
    if (!driving && unread?.status === 'rejected') throw unread.reason;
    return keep({ initialState, contactRequired: false, verified: driving });
  }

  const { jobs } = await asked.active;
  if (!Array.isArray(jobs)) {
    throw new Error('The mobile API is not available yet. Complete the API deployment first.');
  }
  const asksForNumber = role === 'rider' && profile.onboarding.contact_phone_required === true;
  // No form for a phone number stands between a rider and the ride that they are on.
  if (asksForNumber && jobs.length === 0 && rideInReach() === null) {
    return keep({ contactRequired: true, verified: false });
  }
  keep({ initialState: null, contactRequired: false });

  if (role === 'rider') {
    // A photo that was turned down, or another phone that was linked, waits until the ride is over and its fare read.
    tripUnderWay.set(jobs.some(isUnderWay));
    const riding = () => tripUnderWay.get() || rideInReach() !== null;
    const [profileSetup, ...saved] = await Promise.all([
      // Nobody is kept from their ride because this can't be read: they may need the PIN.
      asked.profileSetup?.catch((error) => {
        if (!riding()) throw error;
        return null;
      }),
      isThere(readPending(userId)),
      isThere(readCourierPending(userId)),
    ]);
    const hasExistingTrips =
      jobs.length > 0 || Number(profile.reputation.completed_jobs) > 0 || saved.includes(true);
    keep({ hasExistingTrips, profileSetup });
    if (!profileSetup?.completed) return keep({ verified: riding() });
    keep({ showingExistingTrips: false });
    void rememberRiderAccount().catch(() => undefined);
  }
  keep({ verified: true }, { passed: true });
}

async function readApplication(api: Pick<ApiClient, 'request'>): Promise<OnboardingState | null> {
  try {
    return onboardingState(await api.request('/v1/driver/onboarding/state'));
  } catch (error) {
    if (hasStatus(error, 404)) return null;
    throw error;
  }
}

/** A saved request that cannot be read is still one: the booking screens say what is wrong with it. */
const isThere = (saved: Promise<unknown>): Promise<boolean> => saved.then(Boolean, () => true);
