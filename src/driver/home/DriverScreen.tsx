import type { ReactNode } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';
import type { IconName } from '../../ui/Icon';
import { Page } from '../../ui/layout';
import type { Tab } from '../../ui/TabBar';
import type { Phase7Navigation } from './phase7Navigation';

type Props = {
  api: ApiClient;
  tab: Tab;
  onTab: (tab: Tab) => void;
  homeHeader: ReactNode;
  pageHeader: (title: string) => ReactNode;
  onSafety: () => void;
  onGuides: () => void;
  phase7Navigation: Phase7Navigation | null;
  onHomeImmersiveChange?: (immersive: boolean) => void;
};

const pages: { [tab in Tab]?: { title: string; icon: IconName; text: string } } = {
  history: { title: 'Trips', icon: 'calendar', text: 'Your trips' },
  money: { title: 'Earnings', icon: 'chartBars', text: 'Your earnings' },
  inbox: { title: 'Inbox', icon: 'email', text: 'Your messages' },
  help: { title: 'Help', icon: 'help', text: 'Your help requests' },
};

export function DriverScreen({ tab, homeHeader, pageHeader }: Props) {
  const page = pages[tab];
  if (!page) {
    return (
      <Page key="home" header={homeHeader}>
        <Empty icon="car" title="Ready to drive?" text="Ride offers can’t be received here yet." />
      </Page>
    );
  }
  return (
    <Page key={tab} header={pageHeader(page.title)}>
      <Empty icon={page.icon} title={page.text} text="They can’t be shown here yet." />
    </Page>
  );
}
