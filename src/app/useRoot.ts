import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { beginAct } from '../core/act';
import { ApiError } from '../core/apiError';
import { appApi, appRole } from '../core/build';
import { type DriverConnection, getDriverConnection, subscribeDriverConnection } from '../core/connection';
import { errorMessage } from '../core/errorMessage';
import { setDriverInboxUnread } from '../core/records/driverInbox';
import { useAction } from '../core/useAction';
import { useForeground } from '../core/useForeground';
import { useLineBack } from '../core/useLineBack';
import { stopDriverBackground } from '../device/driverBackground';
import { setDriverPhase7Unread } from '../device/driverNoticeCentre';
import { deleteLeftPictures } from '../platform/files/leftPictures';
import { hideNativeSplash } from '../platform/splash';
import { readDriverPhoto } from './driverPhoto';
import { recallRide, useKeptRide } from './keptRide';
import {
  atStart,
  type Change,
  changed,
  connectionChanged,
  type RootState,
  sessionChanged,
} from './rootState';
import { knownRide, loseSession, rideInReach } from './runningRide';
import { loadHome } from './screens';
import { forgetLastPerson, leavePhone, signOut } from './signOut';
import { takeStart } from './start';
import { createRoleCheck } from './verifyRole';

export type Root = ReturnType<typeof useRoot>;

/**
 * The root screen's state, and what acts on it. Of the start, the account check and the sign-out, one runs at a time
 * for each person.
 */
export function useRoot() {
  const [start] = useState(takeStart);
  const [state, setState] = useState(() => ({ ...atStart(appRole), ...start.known() }));
  const [change] = useState(() => (next: Change | ((state: RootState) => Change)) => {
    setState((now) => changed(now, typeof next === 'function' ? next(now) : next));
  });
  const [verifyRole] = useState(() => createRoleCheck(appRole, appApi, change));
  const { busy, error, run, setError } = useAction({ owner: () => appApi.epoch });
  /**
   * What fails for somebody who has signed out meanwhile isn't told on the sign-in page, where the next person may be
   * by now. Whom the service has signed out reads that once, from `onRefused`.
   */
  const act = (action: () => Promise<void>) =>
    run(() =>
      action().catch((failure) => {
        const left = !appApi.session || failure.code === 'SESSION_CHANGED';
        if (!(failure instanceof ApiError && left)) throw failure;
      }),
    );

  useKeptRide(appRole, state.session?.user.id);

  /** Somebody signs out by choice, and not the service. */
  const leaving = useRef(false);

  const open = useEffectEvent(() =>
    act(async () => {
      await start.ended;
      change(start.known() ?? {});
      if (start.refused()) appApi.onRefused();
      if (!appApi.session) return leaveDriver();
      const { isCurrent } = beginAct(appApi);
      await verifyRole().catch((failure) => {
        // The home that opened meanwhile, because the last check had passed, is no longer taken for granted. Nobody
        // loses the page of their ride for that.
        if (isCurrent() && !knownRide.get().open) change({ verified: false });
        throw failure;
      });
    }),
  );

  useEffect(() => {
    const splash = setTimeout(hideNativeSplash, 700);
    // Android may end the app while somebody picks a photo. Only a driver's page takes it afterwards.
    deleteLeftPictures(appRole === 'driver').catch(() => undefined);
    appApi.onSession = (session) => {
      change((now) => sessionChanged(now, session));
      if (session) return loadHome();
      leaveDriver();
      if (leaving.current) return void forgetLastPerson(appRole).catch(() => undefined);
      loseSession();
      // A rider on the way may have tried their driver's account, which doesn't open this app: their ride is still on.
      recallRide(appRole).catch(() => undefined);
    };
    // During a ride, the sign-in page tells that beside the button for help.
    appApi.onRefused = () => {
      if (!leaving.current && !rideInReach()) setError(errorMessage(new ApiError('SIGN_IN_REQUIRED')));
    };
    void open().then(() => change({ ready: true }));
    return () => {
      clearTimeout(splash);
      appApi.onSession = () => {};
      appApi.onRefused = () => {};
    };
  }, [change, setError]);

  useEffect(() => {
    const follow = (connection: DriverConnection) => {
      if (appRole === 'driver') change(connectionChanged(connection, Boolean(knownRide.get().running)));
      // What failed for want of a connection is no news once it is back.
      if (connection === 'online') setError('');
    };
    follow(getDriverConnection());
    return subscribeDriverConnection(follow);
  }, [change, setError]);

  const verify = () => act(verifyRole);
  const leave = (way: typeof signOut) =>
    act(async () => {
      leaving.current = true;
      await way(appRole, appApi)
        .catch((failure) => {
          // If the service has ended the session, the person is signed out, as they wished. Only that the phone can't
          // delete it is told.
          if (appApi.session || !(failure instanceof ApiError)) throw failure;
        })
        .finally(() => {
          leaving.current = false;
        });
      change({ signOutOpen: false, logoutDialogOpen: false });
    });

  useForeground(() => {
    if (appRole === 'rider' && state.verified) void verify();
  });
  // The first check failed during a ride: its page is there, but not yet what the account holds.
  useLineBack(() => {
    if (state.verified && !state.profile) void verify();
  });

  return {
    role: appRole,
    api: appApi,
    state,
    change,
    busy,
    error,
    clearError: () => setError(''),
    /** Runs the account check as the root's action; its failure shows on the root's own pages. */
    verify,
    /** The check itself, whose failure goes back to the caller. */
    verifyRole,
    /**
     * The check that the app repeats by itself: an error that shows stays until it succeeds. A rider whom it signs out
     * of the driver's app reads why.
     */
    retry: () =>
      verifyRole().then(
        () => setError(''),
        (failure) => {
          if (!appApi.session && !(failure instanceof ApiError)) setError(errorMessage(failure));
        },
      ),
    signOut: () => leave(signOut),
    /** For an applicant, who can't be on duty yet. */
    leaveOnboarding: () => leave(leavePhone),
    refreshPhoto: async () => change(await readDriverPhoto(appApi)),
  };
}

/** Unread messages and position reports are a driver's own, and would outlast the session. */
function leaveDriver() {
  setDriverInboxUnread(0);
  setDriverPhase7Unread(0);
  stopDriverBackground().catch(() => undefined);
}
