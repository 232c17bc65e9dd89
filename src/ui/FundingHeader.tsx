import { ToneProvider } from './base/Txt';
import { tones } from './base/tokens';
import { TopBar } from './TopBar';

type Props = { title: string; onBack: () => void; backLabel?: string };

/** The head of the pages that lie under the wallet. */
export const FundingHeader = ({ backLabel = 'Back to Wallet', ...bar }: Props) => (
  <ToneProvider value={tones.menu}>
    <TopBar {...bar} backLabel={backLabel} />
  </ToneProvider>
);
