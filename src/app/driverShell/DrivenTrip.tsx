import { type ReactNode, useEffect, useEffectEvent } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { DriverCompletionView } from '../../driver/trip/DriverCompletionView';
import type { TripReceipt } from '../../trip/tripRecords';
import { useBack } from '../../ui/layers/useBack';
import { onDemand } from '../../ui/onDemand';
import type { DrivenPage } from './shellTrips';
import type { ShellTrips } from './useShellTrips';

const TripScreen = onDemand(async () => (await import('../TripScreen')).TripScreen);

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
};

/** The trip that a driver is on, and then how it ended, for as long as the driver wants to see that. */
export function DrivenTrip({ api, page, trips, header, active, refresh, onImmersive, ...on }: Props) {
  const { id, receipt } = page;
  const leave = () => {
    trips.leave();
    void refresh();
  };
  if (receipt)
    return (
      <Receipt
        receipt={receipt}
        active={active}
        onImmersive={onImmersive}
        onBack={leave}
        onEarnings={() => trips.openPast(id)}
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
      onCollect={(cents) => trips.collect(id, cents)}
      onCompleted={(done) => {
        if (done.service !== 'RIDE') trips.deliver(done);
        void refresh();
      }}
      onDriverEmergency={on.onSafety}
      onDriverEarnings={trips.openPast}
      onHelp={on.onHelp}
    />
  );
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
    immerse(true);
    return () => immerse(false);
  }, []);
  useBack(() => active && receipt.onBack());
  return <DriverCompletionView {...receipt} />;
}
