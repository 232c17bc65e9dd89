import React, { lazy, type ReactNode, useState } from 'react';
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import type { MeProfile } from '../../core/meProfile';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { Empty } from '../../ui/Empty';
import { Page, shadow } from '../../ui/layout';
import type { Tab } from '../../ui/TabBar';
import { RiderMenu } from '../account/RiderMenu';

export type RiderMenuHost = {
  /** A new value other than 0 opens the menu. */
  openToken: number;
  profile: MeProfile | null;
  onVisibilityChange: (visible: boolean) => void;
  onAccount: (section: AccountSection) => void;
  onLogOut: () => void;
};

type Props = {
  api: ApiClient;
  tab: Tab;
  onTab: (tab: Tab) => void;
  homeHeader?: ReactNode;
  pageHeader?: (title: string) => ReactNode;
  onHomeImmersiveChange?: (immersive: boolean) => void;
  onSignOut: () => void;
  onAccount: (placeKind: string) => void;
  menu?: RiderMenuHost;
  /** Only the rider's earlier trips, while the profile is still being set up. */
  setupRestricted?: boolean;
};

export const RiderScreen = ({ api, tab, homeHeader, menu, setupRestricted = false }: Props) => (
  <>
    {setupRestricted || tab === 'history' ? (
      <Page key="history">
        <Empty icon="trips" title="Activity" text="Your trips can’t be shown here yet." />
      </Page>
    ) : tab === 'money' ? (
      <Page key="money">
        <Empty icon="wallet" title="Wallet" text="Your payments can’t be shown here yet." />
      </Page>
    ) : (
      <Home header={homeHeader} />
    )}
    {menu && !setupRestricted ? <RiderMenu api={api} {...menu} /> : null}
  </>
);

// Header and words are there at once; the map follows.
const HomeMap = lazy(async () => ({ default: (await import('./HomeMap')).HomeMap }));

function Home({ header }: { header: ReactNode }) {
  const [height, setHeight] = useState(0);
  const [covered, setCovered] = useState(0);
  // While another page shows, this one has no size; the map stays as it was.
  const measure =
    (keep: (height: number) => void) =>
    ({ nativeEvent: { layout } }: LayoutChangeEvent) =>
      layout.height > 0 && keep(layout.height);
  return (
    <View style={styles.home} onLayout={measure(setHeight)}>
      <View style={styles.map}>
        <React.Suspense fallback={null}>
          {height > 0 && covered > 0 ? <HomeMap height={height} bottomInset={covered} /> : null}
        </React.Suspense>
      </View>
      {header}
      <View style={styles.foot} onLayout={measure(setCovered)}>
        <Txt as="title" header>
          Where to?
        </Txt>
        <Txt muted>Rides can’t be booked here yet.</Txt>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  home: { flex: 1, backgroundColor: shared.page },
  map: { position: 'absolute', top: 0, left: 0, right: 0 },
  foot: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    padding: space.l,
    gap: space.xs,
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
    backgroundColor: shared.white,
    ...shadow,
  },
});
