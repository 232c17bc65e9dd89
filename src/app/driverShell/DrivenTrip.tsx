import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { endedLately, isActive } from '../../core/records/trip';
import { DriverCompletionView } from '../../driver/trip/DriverCompletionView';
import { cashToCollect, rideOutcome } from '../../driver/trip/outcome';
import type { JobDetail, TripReceipt } from '../../trip/tripRecords';
import { Loading } from '../../ui/Loading';
import { useBack } from '../../ui/layers/useBack';
import { Awaited, onDemand } from '../../ui/onDemand';
import type { Tab } from '../../ui/page/TabBar';
import { Shown } from '../../ui/Shown';
import { isOwed } from './PastTrip';
import type { DrivenPage } from './shellTrips';
import type { ShellTrips } from './useShellTrips';

const TripScreen = onDemand(async () => (await import('../TripScreen')).TripScreen);
const Earnings = onDemand(
  async () => (await import('../../driver/dashboard/DriverExpandedPhaseScreens')).DriverExpandedPhaseScreens,
);

type Props = {
  api: ApiClient;
  page: DrivenPage;
  trips: ShellTrips;
  header: ReactNode;
  /** It is what the driver sees. */
  active: boolean;
  refresh: () => Promise<unknown>;
  onImmersive: (immersive: boolean) => void;
  onSafety: () => void;
  onHelp: () => void;
  onTab: (tab: Tab) => void;
};
type PagesProps = Omit<Props, 'onTab'> & { onEarnings: () => void };

/** The trip that a driver is on, and then how it ended, for as long as the driver wants to see that. */
export function DrivenTrip(props: Props) {
  const { api, page, trips, header } = props;
  /** The driver reads what they earned with this trip, in place of its page. */
  const [earnings, setEarnings] = useState(false);
  const close = () => setEarnings(false);
  return (
    <>
      <Shown when={!earnings}>
        <TripPages {...props} onEarnings={() => setEarnings(true)} />
      </Shown>
      {earnings ? (
        <Awaited fallback={<Loading />}>
          <Earnings
            api={api}
            header={header}
            section="activity"
            initialId={page.id}
            allowance={null}
            onClose={close}
            onTab={(tab) => {
              if (tab !== 'home') return props.onTab(tab);
              close();
              trips.goHome();
            }}
            onRating={close}
            onOpenRide={trips.openLive}
            onOpenTrip={trips.openPast}
          />
        </Awaited>
      ) : null}
    </>
  );
}

function TripPages({ api, page, trips, header, active, refresh, onImmersive, ...on }: PagesProps) {
  const { id, receipt } = page;
  const leave = () => {
    trips.leave(id);
    void refresh();
  };
  if (receipt)
    return (
      <Receipt
        receipt={receipt}
        active={active}
        onImmersive={onImmersive}
        onBack={leave}
        onEarnings={on.onEarnings}
      />
    );
  return (
    <TripScreen
      api={api}
      id={id}
      role="driver"
      header={header}
      active={active}
      onImmersiveChange={onImmersive}
      onBack={leave}
      onChanged={refresh}
      onCollect={(cash) => trips.tell(id, { cash })}
      onFound={async (trip) => {
        if (trip && (await isNews(api, trip))) return;
        trips.tell(id, { cash: 0 });
        leave();
      }}
      onCompleted={(done) => {
        if (done.service !== 'RIDE') trips.tell(id, { receipt: done, cash: 0 });
        void refresh();
      }}
      onDriverEmergency={on.onSafety}
      onDriverEarnings={on.onEarnings}
      onHelp={on.onHelp}
    />
  );
}

/**
 * Whether the page of a trip that the phone remembers still has something to say: the trip runs, has just ended, or its
 * cash is due. A ride that was paid by card days ago opens no page.
 */
async function isNews(api: ApiClient, { job, ending }: JobDetail): Promise<boolean> {
  if (isActive(job) || endedLately(job)) return true;
  if (job.service_code === 'SEND') return isOwed(api, job).catch(() => true);
  return cashToCollect(job, rideOutcome(job), ending) !== 0;
}

type ReceiptProps = {
  receipt: TripReceipt;
  active: boolean;
  onImmersive: (immersive: boolean) => void;
  onBack: () => void;
  onEarnings: () => void;
};
function Receipt({ active, onImmersive, ...receipt }: ReceiptProps) {
  const immerse = useEffectEvent(onImmersive);
  useEffect(() => {
    if (!active) return undefined;
    immerse(true);
    return () => immerse(false);
  }, [active]);
  useBack(() => active && receipt.onBack());
  return <DriverCompletionView {...receipt} />;
}
