import { useEffect, useEffectEvent, useState } from 'react';
import { ApiError } from '../core/apiError';
import { appApi, appRole } from '../core/build';
import { type DriverConnection, getDriverConnection, subscribeDriverConnection } from '../core/connection';
import { setDriverInboxUnread } from '../core/driverInbox';
import { useAction } from '../core/useAction';
import { useForeground } from '../core/useForeground';
import { stopDriverBackground } from '../device/driverBackground';
import { setDriverPhase7Unread } from '../device/driverNoticeCentre';
import { isActiveDriver } from '../driver/onboarding/onboardingState';
import { endInstallation, isNewInstallation } from '../platform/installation';
import { deleteLeftPictures } from '../platform/leftPictures';
import { hideNativeSplash } from '../platform/splash';
import { readDriverPhoto } from './driverPhoto';
import { atStart, type Change, connectionChanged, type RootState, sessionChanged } from './rootState';
import { leavePhone, signOut } from './signOut';
import { createRoleCheck } from './verifyRole';

export type Root = ReturnType<typeof useRoot>;

/** The root screen's state, and what acts on it. Start-up, account check and sign-out run one at a time a person. */
export function useRoot() {
  const [state, setState] = useState(() => atStart(appRole));
  const [change] = useState(() => (next: Change | ((state: RootState) => Change)) => {
    setState((now) => ({ ...now, ...(typeof next === 'function' ? next(now) : next) }));
  });
  const [verifyRole] = useState(() => createRoleCheck(appRole, appApi, change));
  const { busy, error, run, setError } = useAction(() => appApi.epoch);
  /** What ends after its person has left is no news to whoever sees the sign-in by then. */
  const act = (action: () => Promise<void>) =>
    run(() =>
      action().catch((failure) => {
        if (!(failure instanceof ApiError && failure.code === 'SESSION_CHANGED')) throw failure;
      }),
    );

  const open = useEffectEvent(() =>
    act(async () => {
      // An iPhone keeps the session of an app that is deleted. Whoever installs it anew begins signed out.
      if (isNewInstallation()) {
        await appApi.clear();
        await endInstallation().catch(() => undefined);
      }
      await appApi.restore();
      if (appApi.session) await verifyRole();
    }),
  );

  useEffect(() => {
    const splash = setTimeout(hideNativeSplash, 700);
    // Only drivers are asked again for a photo that never arrived.
    deleteLeftPictures(appRole === 'driver').catch(() => undefined);
    appApi.onSession = (session) => {
      change((now) => sessionChanged(now, session));
      if (session) return;
      setDriverInboxUnread(0);
      setDriverPhase7Unread(0);
      stopDriverBackground().catch(() => undefined);
    };
    void open().then(() => change({ ready: true }));
    return () => {
      clearTimeout(splash);
      appApi.onSession = () => {};
    };
  }, [change]);

  useEffect(() => {
    const follow = (connection: DriverConnection) => {
      if (appRole === 'driver') change(connectionChanged(connection));
      // What failed for want of a connection is no news once it is back.
      if (connection === 'online') setError('');
    };
    follow(getDriverConnection());
    return subscribeDriverConnection(follow);
  }, [change, setError]);

  const verify = () => act(verifyRole);

  useForeground(() => {
    if (appRole === 'rider' && state.verified) void verify();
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
    signOut: () =>
      act(async () => {
        await signOut(appRole, appApi);
        change({ signOutOpen: false, logoutDialogOpen: false });
      }),
    /** An active driver who meets the application, because a check went wrong, may be online. */
    leaveOnboarding: () =>
      act(() =>
        state.initialState && isActiveDriver(state.initialState)
          ? signOut(appRole, appApi)
          : leavePhone(appRole, appApi),
      ),
    refreshPhoto: async () => change(await readDriverPhoto(appApi)),
  };
}
