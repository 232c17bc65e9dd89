import type { ReactNode } from 'react';
import { Empty } from '../../ui/Empty';
import { Page } from '../../ui/layout';

/** The rider's money. So far rides are paid in cash, and only what is owed shows. */
export const RiderWallet = ({ notice }: { notice?: ReactNode }) => (
  <Page>
    {notice}
    <Empty icon="wallet" title="Wallet" text="Your payments can’t be shown here yet." />
  </Page>
);
