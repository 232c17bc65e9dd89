import { type ReactNode, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import type { AccountSection } from '../../core/records/accountSections';
import type { MeProfile } from '../../core/records/meProfile';
import { RiderMenu } from '../../rider/menu/RiderMenu';
import { useRiderSecurityMessages } from '../../rider/security/useRiderSecurityMessages';
import { useOutOfSight } from '../../trip/rideInSight';
import { Loading } from '../../ui/Loading';
import { Awaited, onDemand } from '../../ui/onDemand';
import { PageBoundary } from '../../ui/page/PageBoundary';
import type { Tab } from '../../ui/page/TabBar';
import { Shown } from '../../ui/Shown';
import { useRideInReach } from '../runningRide';
import { CourierBalanceCard } from './CourierBalanceCard';
import { DeclinedRide } from './DeclinedRide';
import { FaresDueCard } from './FaresDueCard';
import { RiderHomeTab } from './RiderHomeTab';
import { useRiderShell } from './useRiderShell';

const RiderActivity = onDemand(
  async () => (await import('../../rider/activity/RiderActivity')).RiderActivity,
);
const RiderRideBar = onDemand(async () => (await import('./RiderRideBar')).RiderRideBar);
const RiderWallet = onDemand(async () => (await import('../../rider/wallet/RiderWallet')).RiderWallet);

export type RiderMenuConnections = {
  open: boolean;
  onClose: () => void;
  profile: MeProfile | null;
  onAccount: (section: AccountSection) => void;
  onLogOut: () => void;
};

export type RiderScreenProps = {
  api: ApiClient;
  tab: Tab;
  onTab: (tab: Tab) => void;
  homeHeader?: ReactNode;
  onHomeImmersiveChange?: (immersive: boolean) => void;
  onSignOut: () => void;
  onAccount: (placeKind: string) => void;
  menu?: RiderMenuConnections;
  /** Only the rider's earlier trips, while the profile is still being set up. */
  setupRestricted?: boolean;
};

/** The rider's home, activity and wallet. What belongs to the rider stays as it is while another tab shows. */
export function RiderScreen(props: RiderScreenProps) {
  const { api, tab, onTab, menu, setupRestricted = false } = props;
  const rider = useRiderShell({ api, tab, onTab, restricted: setupRestricted });
  const { action, rides, balance } = rider;
  const messages = useRiderSecurityMessages(api, !setupRestricted, rider.showMap, menu?.onClose);
  const ride = useRideInReach();
  const outOfSight = useOutOfSight(ride, { covered: messages.visible });
  const [owner] = useState(() => api.session?.user.id ?? '');
  const run = (act: () => Promise<unknown>) => void action.run(act);
  const debts = (
    <>
      <CourierBalanceCard
        data={balance.data}
        error={balance.error}
        onOpen={(id) => rider.openTrip(id)}
        onRefresh={() => void balance.refresh()}
      />
      <DeclinedRide api={api} jobs={rides.data?.active.jobs ?? []} onOpen={(id) => rider.openTrip(id)} />
      <FaresDueCard fares={rider.faresDue} onOpen={(id) => rider.openTrip(id)} />
    </>
  );
  return (
    <>
      <Shown when={tab === 'home'}>
        <RiderHomeTab {...props} rider={rider} debts={debts} messages={messages} />
      </Shown>
      <Shown late when={tab === 'history'}>
        <RiderActivity
          api={api}
          owner={owner}
          active={tab === 'history'}
          jobs={rider.jobs}
          hasLoaded={rides.data?.recentLoaded ?? false}
          error={rides.error || (rides.data?.recentError ?? '')}
          refusal={action.error}
          onDismiss={() => action.setError('')}
          busy={action.busy}
          more={rider.moreTrips}
          restricted={setupRestricted || !rider.decided}
          onOpen={(id) => rider.openTrip(id)}
          onManage={(id) => rider.openTrip(id, { details: true })}
          onRebook={(id) => run(() => rider.rebookActivity(id))}
          onSchedule={rider.scheduleActivity}
          onHome={() => onTab('home')}
          onRefresh={() => run(rider.refreshHistory)}
          onMore={() => run(rider.loadOlderHistory)}
        />
      </Shown>
      {tab === 'money' ? (
        <PageBoundary>
          <Awaited fallback={<Loading />}>
            <RiderWallet
              api={api}
              owner={owner}
              notice={debts}
              onHome={() => onTab('home')}
              onActivity={() => onTab('history')}
            />
          </Awaited>
        </PageBoundary>
      ) : null}
      {menu && !setupRestricted ? (
        <RiderMenu
          api={api}
          {...menu}
          onMessages={messages.open}
          jobs={rider.jobs}
          onActivity={() => onTab('history')}
        />
      ) : null}
      {messages.modal}
      {ride && outOfSight ? (
        <Awaited fallback={null}>
          <RiderRideBar
            api={api}
            ride={ride}
            job={rider.jobs.find(({ id }) => id === ride)}
            onOpen={() => {
              menu?.onClose();
              if (messages.visible) messages.close();
              rider.openTrip(ride);
            }}
          />
        </Awaited>
      ) : null}
    </>
  );
}
