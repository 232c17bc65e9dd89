import { useDeferredValue, useEffect, useSyncExternalStore } from 'react';
import type { Role } from '../core/buildConfig';
import { getDriverInboxUnread, subscribeDriverInboxUnread } from '../core/records/driverInbox';
import type { MeProfile } from '../core/records/meProfile';
import { listenForNotifications } from '../device/listenForNotifications';
import { useMenuOpen } from '../ui/layers/useTopLevel';
import { HomeHeader } from '../ui/page/headers';
import { SafeArea } from '../ui/page/SafeArea';
import { TabBar } from '../ui/page/TabBar';
import { Shown } from '../ui/Shown';
import { useBegun } from '../ui/useBegun';
import { AccountLayer } from './AccountLayer';
import { DriverWatch } from './DriverWatch';
import { isLeaving } from './LogOutDialog';
import {
  askSignOut,
  askSignOutFromMenu,
  interrupt,
  managePlaces,
  openGuides,
  openMenu,
  openNotifications,
  openProfile,
  openSafety,
  pressTab,
  riderMenuNavigate,
} from './navigation';
import { OutcomeBar } from './OutcomeBar';
import { screens } from './screens';
import type { Root } from './useRoot';

/**
 * The role's own shell and the account pages, side by side. The shell keeps its state while somebody is on an account
 * page; such a page keeps its own only while a ride takes its person away.
 */
export function MainShell({ root }: { root: Root }) {
  const { role, state, change } = root;
  const { tab, menuAccountOpen, homeImmersive } = state;
  const inbox = useSyncExternalStore(subscribeDriverInboxUnread, getDriverInboxUnread);
  const onAccount = tab === 'account';
  const accountBegun = useBegun(onAccount);
  const settled = useDeferredValue(true, false);
  // If the home can't be drawn, neither can the menu: the tabs are the way out then.
  const menuOpen = useMenuOpen();
  const fullScreen =
    (tab === 'home' && homeImmersive) || (role === 'rider' ? menuOpen : onAccount && menuAccountOpen);

  return (
    <SafeArea role="main">
      {role === 'driver' ? <DriverWatch root={root} /> : null}
      {settled ? <NoticeWatch /> : null}
      <OutcomeBar />
      <Shown when={!onAccount} shows={tab}>
        {role === 'rider' ? <Rider root={root} /> : <Driver root={root} />}
      </Shown>
      {accountBegun ? (
        <Shown when={onAccount} rests>
          <AccountLayer root={root} />
        </Shown>
      ) : null}
      {fullScreen ? null : (
        <TabBar
          role={role}
          value={tab}
          unreadCount={role === 'driver' ? inbox : 0}
          onChange={(pressed) => change(pressTab(pressed))}
        />
      )}
    </SafeArea>
  );
}

/** Notices can wait until the home is drawn. */
function NoticeWatch() {
  useEffect(() => listenForNotifications(), []);
  return null;
}

/**
 * Gives the element itself, not a component around it: the rider's home adds to its properties. It takes only what the
 * header shows, so that the same element comes back while that stays: for a new one, the whole home is drawn anew.
 */
const homeHeader = (role: Role, profile: MeProfile | null, change: Root['change'], hidden = false) => (
  <HomeHeader
    role={role}
    profile={profile}
    hidden={hidden}
    onMenu={() => change(openMenu)}
    onProfile={() => change(openProfile(role))}
    onNotifications={() => change(openNotifications(role))}
    onSafety={() => change(openSafety(role))}
  />
);

function Rider({ root }: { root: Root }) {
  const { api, role, state, change } = root;
  return (
    <screens.RiderScreen
      api={api}
      tab={state.tab}
      onTab={(tab) => change(interrupt(tab))}
      homeHeader={homeHeader(role, state.profile, change, state.menuVisible)}
      onHomeImmersiveChange={(homeImmersive) => change({ homeImmersive })}
      onSignOut={() => change(askSignOut)}
      onAccount={(placeKind) => change(managePlaces(placeKind))}
      menu={{
        open: state.menuVisible,
        onClose: () => change({ menuVisible: false }),
        profile: state.profile,
        onAccount: (section) => change(riderMenuNavigate(section)),
        onLogOut: () => change(askSignOutFromMenu),
      }}
    />
  );
}

function Driver({ root }: { root: Root }) {
  const { api, role, state, change } = root;
  const onSafety = () => change(openSafety(role));
  return (
    <screens.DriverScreen
      api={api}
      tab={state.tab}
      // Also a trip that begins by itself: it opens beneath neither the menu nor the question whether to log out.
      onTab={(tab) =>
        change((now) => ({
          ...interrupt(tab)(now),
          menuVisible: false,
          logoutDialogOpen: isLeaving(root) && state.logoutDialogOpen,
        }))
      }
      homeHeader={homeHeader(role, state.profile, change)}
      wish={state.driverWish}
      onWishFulfilled={() => change({ driverWish: null })}
      onSafety={onSafety}
      onGuides={() => change(openGuides)}
      onHomeImmersiveChange={(homeImmersive) => change({ homeImmersive })}
    />
  );
}
