import type { ReactNode } from 'react';
import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import type { MeProfile } from '../../core/meProfile';
import { Empty } from '../../ui/Empty';
import { Page } from '../../ui/layout';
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
      <Page key="home" header={homeHeader}>
        <Empty icon="car" title="Where to?" text="Rides can’t be booked here yet." />
      </Page>
    )}
    {menu && !setupRestricted ? <RiderMenu api={api} {...menu} /> : null}
  </>
);
