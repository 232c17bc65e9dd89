import { useEffect, useRef, useState } from 'react';
import { type AccountSection, driverSectionTitle } from '../core/records/accountSections';
import { NativeControls } from '../device/NativeControls';
import { ToneProvider, Txt } from '../ui/base/Txt';
import { tones } from '../ui/base/tokens';
import { ErrorNotice } from '../ui/kits/riderKit';
import { RiderMenuHeader } from '../ui/kits/riderMenuKit';
import { useBack } from '../ui/layers/useBack';
import { BackNames } from '../ui/page/BackLink';
import { PageHeader } from '../ui/page/headers';
import { Page } from '../ui/page/layout';
import type { ScrollHandle } from '../ui/page/Scroll';
import { TopBar } from '../ui/page/TopBar';
import { AccountScreen } from './account/AccountScreen';
import {
  backFromMenu,
  changeTab,
  driverBackLabel,
  openedFromHome,
  openNotifications,
  openSafety,
  showSection,
} from './navigation';
import { SignOutBlock } from './SignOutBlock';
import type { Root } from './useRoot';

export function AccountLayer({ root }: { root: Root }) {
  const { api, role, state, change, error, refreshPhoto } = root;
  const { section, menuAccountOpen } = state;
  /** The header then has the way back. */
  const leadsBack = menuAccountOpen || (role === 'rider' && section !== 'overview');

  const back = () => change((now) => backFromMenu(role, now));
  useBack(() => {
    if (!leadsBack) return false;
    back();
    return true;
  });

  const page = useRef<ScrollHandle>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: every section begins at the top
  useEffect(() => page.current?.toTop(), [section]);

  const [backNames, setBackNames] = useState<readonly string[]>([]);
  const signingOut = section === 'overview' && state.signOutOpen;
  return (
    <Page scroll={page} header={<Header root={root} back={leadsBack && back} inner={backNames.at(-1)} />}>
      {role === 'rider' && !leadsBack ? (
        <Txt as="title" header>
          Profile
        </Txt>
      ) : null}
      <ErrorNotice message={signingOut ? '' : error} />
      <BackNames value={role === 'driver' && leadsBack ? setBackNames : null}>
        <AccountScreen
          api={api}
          role={role}
          section={section}
          initialPlaceKind={state.initialPlaceKind}
          hideSectionBack={leadsBack}
          nativeControls={<NativeControls />}
          signOut={<SignOutBlock root={root} error={error} />}
          onSection={(next) => change((now) => showSection(role, now, next))}
          onTab={(tab) => change(changeTab(tab))}
          onDriverProfileChanged={refreshPhoto}
          onRequestLogout={() => change({ logoutDialogOpen: true })}
        />
      </BackNames>
    </Page>
  );
}

type HeaderProps = {
  root: Root;
  back: false | (() => void);
  /** What the way back from the open inner page is called. */
  inner: string | undefined;
};
function Header({ root: { role, state, change }, back, inner }: HeaderProps) {
  const { section } = state;
  if (role === 'rider') {
    return back ? (
      <RiderMenuHeader
        title={riderTitles[section] ?? 'Your account'}
        backLabel={
          section === 'overview' ? 'Back to menu' : openedFromHome(state) ? 'Back to Home' : 'Back to Profile'
        }
        onBack={back}
      />
    ) : null;
  }
  if (back) {
    return (
      <ToneProvider value={tones.driver}>
        <TopBar
          title={driverSectionTitle(section)}
          backLabel={inner ?? driverBackLabel(state)}
          onBack={back}
          line
        />
      </ToneProvider>
    );
  }
  return (
    <PageHeader
      title="Account"
      onNotifications={() => change(openNotifications(role))}
      onSafety={() => change(openSafety(role))}
    />
  );
}

const riderTitles: { [section in AccountSection]?: string } = {
  overview: 'Profile',
  places: 'Saved places',
  settings: 'Notifications & permissions',
};
