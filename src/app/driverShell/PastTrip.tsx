import { type ReactNode, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { isCompleted, type Job } from '../../core/records/trip';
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

/** A trip that is over. Where a parcel's cash is still due, its driver records it on the page of the delivery. */
export function PastTrip({ service, ...props }: Props) {
  const { active, onChanged, ...page } = props;
  return service === 'RIDE' ? <DriverTripHistoryJourney {...page} /> : <PerhapsOwed {...props} />;
}

function PerhapsOwed({ active, onChanged, ...page }: Omit<Props, 'service'>) {
  const { data, error, refresh } = usePolling(() => load(page), page.id, 60_000);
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
        onHelp={() => page.onSupport('TRIPS_PASSENGERS', page.id)}
        onImmersiveChange={() => undefined}
      />
    );
  if (data === false) return <DriverTripHistoryJourney {...page} />;
  return <TripLoading {...page} role="driver" error={error} onRefresh={refresh} />;
}

async function load({ api, id }: Pick<Props, 'api' | 'id'>): Promise<boolean> {
  const { job } = readJobDetail(await api.request(`/v1/driver/jobs/${encodeURIComponent(id)}`));
  if (job.service_code !== 'SEND') return false;
  if (job.job_status !== 'CANCELLED') return isOwed(api, job);
  // It was cancelled after its driver had taken the cash: the parcel's page says that they keep it.
  const cash = await cashOf(api, id).catch(() => null);
  return Boolean(cash?.support_refund_cents);
}

/** Whether cash for a parcel is still to be recorded. */
export async function isOwed(api: ApiClient, job: Job): Promise<boolean> {
  if (job.service_code !== 'SEND' || !isCompleted(job)) return false;
  const cash = await cashOf(api, job.id);
  return cash.delivered_unpaid === true || cash.returned_unpaid === true;
}

const cashOf = async (api: ApiClient, id: string) =>
  readCashStatus(await api.request(`/v1/courier/jobs/${encodeURIComponent(id)}/cash-status`), id);
