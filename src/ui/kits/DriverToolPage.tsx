import type { ReactNode } from 'react';
import { Locked } from '../base/Locked';
import { Notice } from '../base/Notice';
import { ToneProvider } from '../base/Txt';
import { tones } from '../base/tokens';
import { FootedPage } from '../page/FootedPage';
import type { Tab } from '../page/TabBar';
import { TopBar } from '../page/TopBar';
import { DriverTabBar } from './DriverTabBar';

type Props = {
  title: string;
  onBack: () => void;
  onTab: (tab: Tab) => void;
  /** Stands above the page's button. */
  error: string;
  /** What the page holds is being sent. */
  busy: boolean;
  footer?: ReactNode;
  children: ReactNode;
};

/**
 * A page that opens over the driver's home and keeps the way to the other tabs. Phones reckon the room for the keyboard
 * from the top of the view around it, so there is none.
 */
export const DriverToolPage = ({ title, onBack, onTab, error, busy, footer, children }: Props) => (
  <ToneProvider value={tones.driver}>
    <FootedPage
      // Each of its views is read from the top.
      key={title}
      top={<TopBar line title={title} onBack={onBack} />}
      footer={
        error || footer ? (
          <>
            <Notice mood="bad" text={error} />
            {footer}
          </>
        ) : null
      }
    >
      <Locked on={busy}>{children}</Locked>
    </FootedPage>
    <DriverTabBar value="home" onChange={onTab} />
  </ToneProvider>
);
