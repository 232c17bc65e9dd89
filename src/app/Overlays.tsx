import { useSyncExternalStore } from 'react';
import { View } from 'react-native';
import { getDriverPhase7Unread, subscribeDriverPhase7Unread } from '../device/driverNoticeCentre';
import { DriverEmergencyScreen } from '../driver/safety/DriverEmergencyScreen';
import { space } from '../ui/base/tokens';
import { FaultExit } from '../ui/layers/FaultExit';
import { Layer } from '../ui/layers/Layer';
import { Awaited } from '../ui/onDemand';
import { PageBoundary } from '../ui/page/PageBoundary';
import { useBegun } from '../ui/useBegun';
import { LaunchIntro } from './LaunchIntro';
import { LogOutDialog } from './LogOutDialog';
import { addEmergencyContact, driverMenuNavigate } from './navigation';
import { DriverOfflineScreen, RiderOfflineScreen } from './offlineScreens';
import { RideSafety } from './RideSafety';
import { useRideInReach } from './runningRide';
import { SetupWatch } from './SetupWatch';
import { screens } from './screens';
import type { Root } from './useRoot';

/** What lies above the page. Each knows its own height, so that help always comes out on top. */
export function Overlays({ root }: { root: Root }) {
  const { api, role, state, change, verify } = root;
  const unread = useSyncExternalStore(subscribeDriverPhase7Unread, getDriverPhase7Unread);
  const { session, verified, introShowing, driverOffline } = state;
  const ride = useRideInReach();
  const menuBegun = useBegun(state.menuVisible);
  const logOutBegun = useBegun(state.logoutDialogOpen);
  const closeHelp = () => change({ emergencyVisible: false });
  return (
    <>
      {role === 'driver' && session ? (
        <>
          {menuBegun && verified && !introShowing && !driverOffline ? (
            <PageBoundary instead={null}>
              <Awaited>
                <screens.DriverHamburgerMenu
                  api={api}
                  visible={state.menuVisible}
                  profile={state.profile}
                  unread={unread}
                  onClose={() => change({ menuVisible: false })}
                  onNavigate={(item) => change(driverMenuNavigate(item))}
                  onLogOut={() => change({ logoutDialogOpen: true })}
                />
              </Awaited>
            </PageBoundary>
          ) : null}
          {logOutBegun ? <LogOutDialog root={root} /> : null}
          <DriverOfflineScreen api={api} active={verified && !introShowing} ride={ride} />
        </>
      ) : null}
      {/* Whoever asked for help keeps it, also when the session ends meanwhile. */}
      {role === 'driver' && (session || state.emergencyVisible) ? (
        <PageBoundary
          instead={
            <Layer level="emergency" open={state.emergencyVisible} label="Emergency" onClose={closeHelp}>
              <View style={{ padding: space.l }}>
                <FaultExit level="emergency" onClose={closeHelp} />
              </View>
            </Layer>
          }
        >
          <DriverEmergencyScreen
            api={api}
            visible={state.emergencyVisible}
            signedOut={!session}
            ride={ride}
            onClose={closeHelp}
            onAddContact={() => change(addEmergencyContact)}
          />
        </PageBoundary>
      ) : null}
      {introShowing ? <LaunchIntro role={role} onDone={() => change({ introShowing: false })} /> : null}
      {role === 'rider' ? <RideSafety /> : null}
      {session && state.profileSetup?.completed === false ? <SetupWatch root={root} /> : null}
      {role === 'rider' ? (
        <RiderOfflineScreen
          api={api}
          active={!introShowing}
          ride={ride}
          onRecovered={() => {
            if (session && !verified) void verify();
          }}
        />
      ) : null}
    </>
  );
}
