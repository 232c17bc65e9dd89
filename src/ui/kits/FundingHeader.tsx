import { type HeaderProps, RiderMenuHeader } from './riderMenuKit';

/** The head of the pages that lie under the wallet. */
export const FundingHeader = ({ backLabel = 'Back to Wallet', ...bar }: HeaderProps) => (
  <RiderMenuHeader {...bar} backLabel={backLabel} />
);
