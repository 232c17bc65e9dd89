import { Keyboard, View } from 'react-native';
import { type AccountSection, driverSectionTitle } from '../core/accountSections';
import { NativeControls } from '../device/NativeControls';
import { Txt } from '../ui/base/Txt';
import { PageHeader } from '../ui/headers';
import { useBack } from '../ui/layers/useBack';
import { Page, RoundButton } from '../ui/layoutKit';
import { ErrorNotice } from '../ui/riderKit';
import { RiderMenuHeader } from '../ui/riderMenuKit';
import { AccountScreen } from './account/AccountScreen';
import { backFromMenu, changeTab, openNotifications, openSafety, showSection } from './navigation';
import { SignOutBlock } from './SignOutBlock';
import type { Root } from './useRoot';

export function AccountLayer({ root }: { root: Root }) {
  const { api, role, state, change, error, refreshPhoto } = root;
  const { section, menuAccountOpen } = state;
  const driverMenu = role === 'driver' && menuAccountOpen;

  const back = () => {
    if (Keyboard.isVisible()) Keyboard.dismiss();
    else change((now) => backFromMenu(role, now));
  };
  useBack(() => {
    if (!menuAccountOpen) return false;
    back();
    return true;
  });

  return (
    // Each page that the driver's menu opens starts at its top; otherwise they share one.
    <Page key={driverMenu ? section : 'account'} header={<Header root={root} back={back} />}>
      <ErrorNotice message={error} />
      <AccountScreen
        api={api}
        role={role}
        section={section}
        initialPlaceKind={state.initialPlaceKind}
        hideSectionBack={driverMenu}
        nativeControls={<NativeControls />}
        signOut={<SignOutBlock root={root} />}
        onSection={(next) => change((now) => showSection(role, now, next))}
        onTab={(tab) => change(changeTab(tab))}
        onDriverProfileChanged={refreshPhoto}
        onRequestLogout={() => change({ logoutDialogOpen: true })}
      />
    </Page>
  );
}

function Header({ root: { role, state, change }, back }: { root: Root; back: () => void }) {
  const { section, menuAccountOpen } = state;
  if (role === 'rider') {
    return menuAccountOpen ? (
      <RiderMenuHeader title={riderTitles[section] ?? 'Your account'} onBack={back} />
    ) : null;
  }
  if (menuAccountOpen) {
    return (
      <View style={{ flexDirection: 'row', alignItems: 'center', minHeight: 56, paddingHorizontal: 8 }}>
        <RoundButton
          label={section.startsWith('portal-') ? 'Back to Driver Portal' : 'Back to Home'}
          icon="back"
          onPress={back}
        />
        <Txt as="title" header>
          {driverSectionTitle(section)}
        </Txt>
      </View>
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
  settings: 'Notifications & permissions',
};
