import type { ComponentProps } from 'react';
import { ToneProvider } from '../base/Txt';
import { tones } from '../base/tokens';
import { TopBar } from '../page/TopBar';

type Props = Pick<ComponentProps<typeof TopBar>, 'title' | 'onBack' | 'backLabel' | 'right'>;

/** The head of the pages that lie under the wallet. */
export const FundingHeader = ({ backLabel = 'Back to Wallet', ...bar }: Props) => (
  <ToneProvider value={tones.menu}>
    <TopBar {...bar} backLabel={backLabel} />
  </ToneProvider>
);
