import { useSyncExternalStore } from 'react';
import { getDriverPhase7Unread, subscribeDriverPhase7Unread } from '../device/driverNoticeCentre';
import { DriverEmergencyScreen } from '../driver/safety/DriverEmergencyScreen';
import { DriverHamburgerMenu } from './DriverHamburgerMenu';
import { LaunchIntro } from './LaunchIntro';
import { LogOutDialog } from './LogOutDialog';
import { addEmergencyContact, driverMenuNavigate } from './navigation';
import { DriverOfflineScreen, RiderOfflineScreen } from './offlineScreens';
import type { Root } from './useRoot';

/** What lies above the page. Each knows its own height, so that help always comes out on top. */
export function Overlays({ root }: { root: Root }) {
  const { api, role, state, change, verify } = root;
  const unread = useSyncExternalStore(subscribeDriverPhase7Unread, getDriverPhase7Unread);
  const { session, verified, introShowing, driverOffline } = state;
  return (
    <>
      {role === 'driver' && session ? (
        <>
          {verified && !introShowing && !driverOffline ? (
            <DriverHamburgerMenu
              api={api}
              visible={state.menuVisible}
              profile={state.profile}
              unread={unread}
              onClose={() => change({ menuVisible: false })}
              onNavigate={(item) => change(driverMenuNavigate(item))}
              onLogOut={() => change({ logoutDialogOpen: true })}
            />
          ) : null}
          <LogOutDialog root={root} />
          <DriverEmergencyScreen
            api={api}
            visible={state.emergencyVisible}
            onClose={() => change({ emergencyVisible: false })}
            onAddContact={() => change(addEmergencyContact)}
          />
          <DriverOfflineScreen api={api} active={verified && !introShowing} />
        </>
      ) : null}
      {introShowing ? <LaunchIntro role={role} onDone={() => change({ introShowing: false })} /> : null}
      {role === 'rider' ? (
        <RiderOfflineScreen
          api={api}
          active={!introShowing}
          onRecovered={() => {
            if (session && !verified) void verify();
          }}
        />
      ) : null}
    </>
  );
}
