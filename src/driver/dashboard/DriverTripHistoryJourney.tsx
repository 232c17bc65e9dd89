/*
 * Fetches one job by its id and shows its addresses, fare and earnings under a top bar. One of
 * three bodies is drawn: the panel once there is a job, a retry button when there is only an
 * error, or else the loading text. A job already held wins over an error, so the panel stays in
 * place with the notice above it.
 */
import type { ReactNode } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { jobStatusLabel } from '../../core/trip';
import { usePolling } from '../../core/usePolling';
import { paymentMethodLabel } from '../../trip/payment';
import { readJobDetail } from '../../trip/tripRecords';
import { FootedPage } from '../../ui/FootedPage';
import { dateZA, timeZA, zar } from '../../ui/formats/driverFormats';
import { DriverPanel, DriverRow } from '../../ui/kits/driverKit';
import { Button, ErrorNotice } from '../../ui/kits/riderKit';
import { Loading } from '../../ui/Loading';
import { TopBar } from '../../ui/TopBar';

type Props = { api: Pick<ApiClient, 'request'>; id: string; header: ReactNode; onBack: () => void };

/** A past trip: where it went, and what it brought. */
export function DriverTripHistoryJourney({ api, id, header, onBack }: Props) {
  // The id becomes a single path segment, so it is encoded: a slash in it would otherwise point to
  // another route.
  const trip = usePolling(
    async () => readJobDetail(await api.request(`/v1/driver/jobs/${encodeURIComponent(id)}`)).job,
    id,
    60_000,
  );
  const job = trip.data;
  // A trip without a completion time is dated by its creation. Both are undefined before the job
  // arrives, but `at` is used only inside the branch that has a job.
  const at = job?.completed_at ?? job?.created_at;
  return (
    <FootedPage
      top={
        <>
          {header}
          <TopBar title="Trip details" onBack={onBack} />
        </>
      }
    >
      <ErrorNotice message={trip.error} />
      {job ? (
        <DriverPanel>
          <DriverRow label={jobStatusLabel(job)} value={`${dateZA(at)}, ${timeZA(at)}`} icon="clock" />
          <DriverRow label="Pickup" detail={job.pickup_address ?? 'Unavailable'} icon="pin" />
          <DriverRow label="Destination" detail={job.dropoff_address ?? 'Unavailable'} icon="pin" />
          <DriverRow
            label="Fare"
            value={zar(job.final_total_cents)}
            detail={paymentMethodLabel(job.payment_method)}
          />
          <DriverRow label="Your earnings" value={zar(job.final_driver_earnings_cents)} />
        </DriverPanel>
      ) : trip.error ? (
        <Button title="Try again" secondary onPress={() => void trip.refresh()} />
      ) : (
        <Loading text="Loading the trip…" />
      )}
    </FootedPage>
  );
}
