import { type ReactNode, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { usePolling } from '../../core/usePolling';
import { readCashStatus } from '../../courier/cashStatus';
import { DriverTripHistoryJourney } from '../../driver/earnings/DriverTripHistoryJourney';
import { readJobDetail } from '../../trip/tripRecords';
import { onDemand } from '../../ui/onDemand';
import { TripLoading } from '../TripLoading';

const TripScreen = onDemand(async () => (await import('../TripScreen')).TripScreen);

type Props = {
  api: ApiClient;
  id: string;
  /** RIDE or SEND, where it is known already */
  service: string | null | undefined;
  header: ReactNode;
  active: boolean;
  onBack: () => void;
  onOpenLive: () => void;
  onSupport: (topic: string, jobId: string) => void;
  onChanged: () => Promise<unknown>;
};

/** A trip that is over. A parcel for which money is still owed opens as it was driven: there, late cash is recorded. */
export function PastTrip({ service, ...props }: Props) {
  const { active, onChanged, ...page } = props;
  return service === 'RIDE' ? <DriverTripHistoryJourney {...page} /> : <PerhapsOwed {...props} />;
}

function PerhapsOwed({ active, onChanged, ...page }: Omit<Props, 'service'>) {
  const { data, error, refresh } = usePolling(() => isOwed(page), page.id, 60_000);
  // Whoever records the cash here stays to see that it was recorded.
  const [owed, setOwed] = useState(false);
  if (data && !owed) setOwed(true);
  if (owed)
    return (
      <TripScreen
        {...page}
        role="driver"
        active={active}
        onChanged={onChanged}
        onImmersiveChange={() => undefined}
      />
    );
  if (data === false) return <DriverTripHistoryJourney {...page} />;
  return <TripLoading {...page} role="driver" error={error} onRefresh={refresh} />;
}

async function isOwed({ api, id }: Pick<Props, 'api' | 'id'>): Promise<boolean> {
  const path = encodeURIComponent(id);
  const { job } = readJobDetail(await api.request(`/v1/driver/jobs/${path}`));
  if (job.service_code !== 'SEND' || job.job_status !== 'COMPLETED') return false;
  const cash = readCashStatus(await api.request(`/v1/courier/jobs/${path}/cash-status`), id);
  return cash.delivered_unpaid === true || cash.returned_unpaid === true;
}
