import { type ReactNode, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import type { CommandStore } from '../../core/sending/command';
import { useClockValue } from '../../core/useClock';
import type { ReadState } from '../../core/useReading';
import { monthAfter } from '../../ui/formats/days';
import { FundingButton } from '../../ui/kits/FundingButton';
import { type Information, InfoSheet, WalletSheet } from '../../ui/kits/WalletSheet';
import { useBack } from '../../ui/layers/useBack';
import { RiderSharedAccess } from '../access/RiderSharedAccess';
import type { SharedPort, SharedStore } from '../access/sharedRequest';
import { RiderAddPaystackCard } from '../cards/RiderAddPaystackCard';
import type { CardManagementPort, CardRemovalCommand, WalletCard } from '../cards/savedCards';
import { createPaystackCardManagementPort } from '../cards/savedCardsClient';
import { RiderRideProfiles } from '../profiles/RiderRideProfiles';
import {
  currentRideProfile,
  type ProfilePort,
  type ProfileSwitch,
  personalProfileSnapshot,
} from '../profiles/rideProfile';
import type { RideProfilesPage } from '../profiles/rideProfilesProps';
import type { AutoRefillPort, AutoRefillStore } from './autoRefillStore';
import type { FundingPort, FundingStore } from './funding';
import { RiderAddFunds } from './RiderAddFunds';
import { RiderAutoRefill } from './RiderAutoRefill';
import { RiderCardManagement } from './RiderCardManagement';
import { RiderWalletHomeView } from './RiderWalletHomeView';
import { useWallet } from './useWallet';
import { WalletMonthPicker } from './WalletMonthPicker';
import type { WalletAction } from './walletHome';
import { walletInformation } from './walletInformation';
import type { WalletReader } from './walletSnapshot';
import { walletMonthKey } from './walletSnapshot';

type Props = {
  api?: ApiClient;
  owner: string;
  onHome: () => void;
  /** Shows the receipts of the rider's trips. */
  onActivity: () => void;
  notice?: ReactNode;
  reader?: WalletReader;
  /** A service without a port doesn't exist yet, and the wallet says so. */
  fundingPort?: FundingPort;
  fundingStore?: FundingStore;
  autoRefillPort?: AutoRefillPort;
  autoRefillStore?: AutoRefillStore;
  cardManagementPort?: CardManagementPort;
  cardManagementStore?: CommandStore<CardRemovalCommand>;
  profilePort?: ProfilePort;
  profileStore?: CommandStore<ProfileSwitch>;
  sharedPort?: SharedPort;
  sharedStore?: SharedStore;
};

/** The rider's money, and the ways to add to it. */
export function RiderWallet({ api, owner, onHome, onActivity, notice, reader, ...given }: Props) {
  const { month, setMonth, refresh, onRemoved, ...wallet } = useWallet({ api, owner, reader });
  const [info, setInfo] = useState<Information | null>(null);
  const [picking, setPicking] = useState(false);
  const [flow, setFlow] = useState<WalletAction | null>(null);
  const [profiles, setProfiles] = useState(() => personalProfileSnapshot(owner));
  const [profileState, setProfileState] = useState<ReadState>(given.profilePort ? 'loading' : 'unavailable');
  const currentMonth = useClockValue(walletMonthKey);
  useBack(onHome);

  const cards = given.cardManagementPort ?? (api && createPaystackCardManagementPort(api, owner));
  const cardManagement = { cardManagementPort: cards, cardManagementStore: given.cardManagementStore };
  const refills = { autoRefillPort: given.autoRefillPort, autoRefillStore: given.autoRefillStore };
  const opens: Partial<Record<WalletAction, boolean>> = {
    funds: Boolean(given.fundingPort),
    refill: Boolean(given.autoRefillPort),
    cards: Boolean(cards),
    'add-card': Boolean(api),
    personal: true,
    business: true,
    'add-business': true,
    shared: true,
  };
  const act = (action: WalletAction, card?: WalletCard) =>
    opens[action] ? setFlow(action) : setInfo(walletInformation(action, card));
  const profilePage = flow ? profilePages[flow] : undefined;
  const flowProps = (action: WalletAction) => ({
    visible: flow === action,
    onClose() {
      setFlow(null);
      // Whatever was begun there may have changed something, confirmed or not.
      refresh();
    },
  });
  return (
    <>
      <RiderWalletHomeView
        {...wallet}
        month={month}
        currentMonth={currentMonth}
        rideProfile={currentRideProfile(profiles)}
        profileState={profileState}
        profileSelectionKnown={!given.profilePort || profiles.connected}
        notice={notice}
        canFund={Boolean(given.fundingPort)}
        onMoveMonth={(by) => setMonth(monthAfter(month, by))}
        onMonthPicker={() => setPicking(true)}
        onAction={act}
        onRetry={refresh}
        onActivity={onActivity}
      />
      <RiderAddFunds
        {...flowProps('funds')}
        {...cardManagement}
        {...refills}
        owner={owner}
        port={given.fundingPort}
        store={given.fundingStore}
        onConfirmed={refresh}
      />
      <RiderAutoRefill
        {...flowProps('refill')}
        {...cardManagement}
        owner={owner}
        port={given.autoRefillPort}
        store={given.autoRefillStore}
        onConfirmed={refresh}
      />
      <RiderCardManagement
        {...flowProps('cards')}
        owner={owner}
        port={cards}
        store={given.cardManagementStore}
        {...refills}
        onRemoved={({ cards: left }) => onRemoved(left)}
      />
      {api ? <RiderAddPaystackCard {...flowProps('add-card')} api={api} onChanged={refresh} /> : null}
      <RiderRideProfiles
        key={owner}
        owner={owner}
        visible={profilePage !== undefined}
        entry={profilePage ?? 'business'}
        port={given.profilePort}
        store={given.profileStore}
        onSnapshot={setProfiles}
        onState={setProfileState}
        onClose={() => setFlow(null)}
      />
      <RiderSharedAccess
        key={`${owner} shared`}
        owner={owner}
        visible={flow === 'shared'}
        port={given.sharedPort}
        store={given.sharedStore}
        onClose={() => setFlow(null)}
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

const profilePages: Partial<Record<WalletAction, RideProfilesPage>> = {
  personal: 'personal',
  business: 'business',
  'add-business': 'signup',
};
