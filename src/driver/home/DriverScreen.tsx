import { type ReactNode, useEffect } from 'react';
import { Linking } from 'react-native';
import { attachPendingReferral } from '../../auth/pendingReferral';
import type { ApiClient } from '../../core/apiClient';
import { supportEmail } from '../../core/support';
import { Empty } from '../../ui/Empty';
import type { IconName } from '../../ui/Icon';
import { Page } from '../../ui/layout';
import { Button } from '../../ui/riderKit';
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

const pages: { [tab in Tab]?: { title: string; icon: IconName; heading: string; text: string } } = {
  history: {
    title: 'Trips',
    icon: 'calendar',
    heading: 'Your trips',
    text: 'Soon you’ll find every trip that you drive here.',
  },
  money: {
    title: 'Earnings',
    icon: 'chartBars',
    heading: 'Your earnings',
    text: 'Soon you’ll see here what each trip brings you.',
  },
  inbox: {
    title: 'Inbox',
    icon: 'email',
    heading: 'Your messages',
    text: 'Soon you’ll read what we write to you here.',
  },
  help: {
    title: 'Help',
    icon: 'help',
    heading: 'How can we help?',
    text: `Write to us at ${supportEmail}.`,
  },
};

export function DriverScreen({ api, tab, homeHeader, pageHeader }: Props) {
  useEffect(() => {
    attachPendingReferral(api).catch(() => undefined);
  }, [api]);

  const page = pages[tab];
  if (!page) {
    return (
      <Page key="home" header={homeHeader}>
        <Empty icon="car" title="Ready to drive?" text="Soon you’ll go online and get ride offers here." />
      </Page>
    );
  }
  return (
    <Page key={tab} header={pageHeader(page.title)}>
      <Empty icon={page.icon} title={page.heading} text={page.text}>
        {tab === 'help' ? (
          <Button
            title="Write an email"
            secondary
            onPress={() => void Linking.openURL(`mailto:${supportEmail}`).catch(() => undefined)}
          />
        ) : null}
      </Empty>
    </Page>
  );
}
