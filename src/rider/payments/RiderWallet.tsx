import { type ReactNode, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { monthAfter } from '../../ui/driverDays';
import { FundingButton } from '../../ui/FundingButton';
import { useBack } from '../../ui/layers/useBack';
import { RiderWalletHomeView } from './RiderWalletHomeView';
import type { WalletCard } from './savedCards';
import { useWallet } from './useWallet';
import { WalletMonthPicker } from './WalletMonthPicker';
import { type Information, InfoSheet, WalletSheet } from './WalletSheet';
import type { WalletAction } from './walletHome';
import { walletInformation } from './walletInformation';
import { walletMonthKey } from './walletMoney';
import type { WalletReader } from './walletSnapshot';

type Props = {
  api?: ApiClient;
  owner: string;
  onHome: () => void;
  /** Shows the receipts of the rider's trips. */
  onActivity: () => void;
  notice?: ReactNode;
  reader?: WalletReader;
};

/** The rider's money, and the ways to add to it. */
export function RiderWallet({ api, owner, onHome, onActivity, notice, reader }: Props) {
  const { month, setMonth, refresh, ...wallet } = useWallet({ api, owner, reader });
  const [info, setInfo] = useState<Information | null>(null);
  const [picking, setPicking] = useState(false);
  const currentMonth = walletMonthKey();
  useBack(onHome);

  const act = (action: WalletAction, card?: WalletCard) => setInfo(walletInformation(action, card));
  return (
    <>
      <RiderWalletHomeView
        {...wallet}
        month={month}
        currentMonth={currentMonth}
        profileState="unavailable"
        notice={notice}
        onMoveMonth={(by) => setMonth(monthAfter(month, by))}
        onMonthPicker={() => setPicking(true)}
        onAction={act}
        onRetry={refresh}
        onActivity={onActivity}
      />
      <InfoSheet info={info} onClose={() => setInfo(null)} />
      <WalletSheet
        open={picking}
        title="Choose month"
        onClose={() => setPicking(false)}
        foot={
          <FundingButton
            title="Cancel"
            label="Cancel month selection"
            secondary
            onPress={() => setPicking(false)}
          />
        }
      >
        <WalletMonthPicker
          month={month}
          currentMonth={currentMonth}
          onChoose={(next) => {
            setMonth(next);
            setPicking(false);
          }}
        />
      </WalletSheet>
    </>
  );
}
