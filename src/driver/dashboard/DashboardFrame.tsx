import type { ReactNode } from 'react';
import { ToneProvider } from '../../ui/base/Txt';
import { shared, tones } from '../../ui/base/tokens';
import { DriverTabBar } from '../../ui/kits/DriverTabBar';
import { FootedPage } from '../../ui/page/FootedPage';
import type { Tab } from '../../ui/page/TabBar';
import { TopBar } from '../../ui/page/TopBar';

type Props = {
  header?: ReactNode;
  title: string;
  backLabel?: string;
  right?: ReactNode;
  tab?: Tab;
  onBack: () => void;
  onTab: (tab: Tab) => void;
  footer?: ReactNode;
  children: ReactNode;
};

/** A page opened from the driver's home. It takes the home's place, so that offers, check-ins and help lie above it. */
export const DashboardFrame = ({ header, tab = 'home', onTab, footer, children, ...bar }: Props) => (
  <ToneProvider value={tones.driver}>
    <FootedPage
      fill={shared.page}
      footer={footer}
      top={
        <>
          {header}
          <TopBar line {...bar} />
        </>
      }
    >
      {children}
    </FootedPage>
    <DriverTabBar value={tab} onChange={onTab} />
  </ToneProvider>
);
