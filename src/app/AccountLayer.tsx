import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { type AccountSection, driverSectionTitle } from '../core/accountSections';
import { NativeControls } from '../device/NativeControls';
import { Txt } from '../ui/base/Txt';
import { shared, space } from '../ui/base/tokens';
import { VURO_LINE, VURO_NAVY } from '../ui/driverKit';
import { PageHeader } from '../ui/headers';
import { IconButton } from '../ui/IconButton';
import { hideKeyboard } from '../ui/keyboard';
import { useBack } from '../ui/layers/useBack';
import { Page } from '../ui/layout';
import { ErrorNotice } from '../ui/riderKit';
import { RiderMenuHeader } from '../ui/riderMenuKit';
import type { ScrollHandle } from '../ui/Scroll';
import { AccountScreen } from './account/AccountScreen';
import { backFromMenu, changeTab, openNotifications, openSafety, showSection } from './navigation';
import { SignOutBlock } from './SignOutBlock';
import type { Root } from './useRoot';

export function AccountLayer({ root }: { root: Root }) {
  const { api, role, state, change, error, refreshPhoto } = root;
  const { section, menuAccountOpen } = state;
  const driverMenu = role === 'driver' && menuAccountOpen;

  const back = () => {
    if (!hideKeyboard()) change((now) => backFromMenu(role, now));
  };
  useBack(() => {
    if (!menuAccountOpen) return false;
    back();
    return true;
  });

  const page = useRef<ScrollHandle>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: every section begins at the top
  useEffect(() => page.current?.toTop(), [section]);

  const signingOut = section === 'overview' && state.signOutOpen;
  return (
    <Page key={driverMenu ? section : 'account'} scroll={page} header={<Header root={root} back={back} />}>
      <ErrorNotice message={signingOut ? '' : error} />
      <AccountScreen
        api={api}
        role={role}
        section={section}
        initialPlaceKind={state.initialPlaceKind}
        hideSectionBack={driverMenu}
        nativeControls={<NativeControls />}
        signOut={<SignOutBlock root={root} error={error} />}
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
      <View style={styles.header}>
        <IconButton
          label={section.startsWith('portal-') ? 'Back to Driver Portal' : 'Back to Home'}
          icon="back"
          size={24}
          color={VURO_NAVY}
          onPress={back}
        />
        <Txt as="title" header color={VURO_NAVY} style={styles.title}>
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

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 60,
    paddingHorizontal: space.s,
    backgroundColor: shared.white,
    borderBottomWidth: 1,
    borderBottomColor: VURO_LINE,
  },
  title: { flex: 1 },
});
