/*
 * Lists trips as rows that open by id, with a button for older ones when `onMore` is given. An
 * empty list gives way to the loading text or an invitation.
 */
import { type Job, jobStatusLabel } from '../../core/trip';
import { Empty } from '../../ui/Empty';
import { dateZA, zar } from '../../ui/formats/driverFormats';
import { Button, ErrorNotice } from '../../ui/kits/riderKit';
import { Loading } from '../../ui/Loading';
import { Group, ListRow } from '../../ui/layout';

type Props = {
  jobs: readonly Job[];
  loading: boolean;
  /** Why no older ones came. */
  error?: string;
  onOpen: (jobId: string) => void;
  /** Absent when there are no older ones. */
  onMore?: () => void;
};

/**
 * Earnings of 0 still print as an amount, since only null and undefined leave the value blank. An
 * empty address counts as missing, because it is tested with `||`.
 */
export function DriverTripsHistory({ jobs, loading, error = '', onOpen, onMore }: Props) {
  // Loading replaces the page only when there are no rows. With rows present it just marks the
  // button as busy, so the list stays readable while older trips come.
  if (jobs.length === 0) {
    if (loading) return <Loading text="Loading your trips…" />;
    return <Empty icon="calendar" title="Your trips" text="You’ll find every trip that you drive here." />;
  }
  return (
    <>
      <Group>
        {jobs.map((job) => (
          <ListRow
            key={job.id}
            icon={job.service_code === 'SEND' ? 'parcel' : 'car'}
            title={job.dropoff_address || 'Destination unavailable'}
            subtitle={`${dateZA(job.completed_at ?? job.created_at)} · ${jobStatusLabel(job)}`}
            value={job.final_driver_earnings_cents == null ? undefined : zar(job.final_driver_earnings_cents)}
            onPress={() => onOpen(job.id)}
          />
        ))}
      </Group>
      <ErrorNotice message={error} />
      {onMore ? <Button title="Load older trips" secondary busy={loading} onPress={onMore} /> : null}
    </>
  );
}
