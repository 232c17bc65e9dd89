import { jobStatusLabel, money } from '../core/trip';
import type { OpenTripProps } from '../trip/tripRecords';
import { useBack } from '../ui/layers/useBack';
import { Group, ListRow, Page } from '../ui/layout';
import { Button, ErrorNotice, Heading } from '../ui/riderKit';

/** A delivery as far as its job tells; acting on it comes with the courier service. */
export function CourierTripScreen({ trip, header, active = true, onBack }: OpenTripProps) {
  useBack(() => active && onBack());
  const job = trip.data?.job;
  if (!job) return null;
  return (
    <Page header={header}>
      <Heading>{jobStatusLabel(job)}</Heading>
      <ErrorNotice message={trip.error} />
      <Group>
        <ListRow icon="pin" title={job.pickup_address || 'Pickup'} subtitle="Pickup" />
        <ListRow icon="navigation" title={job.dropoff_address || 'Destination'} subtitle="Destination" />
        <ListRow
          icon="wallet"
          title={money(job.final_total_cents ?? job.quoted_total_cents)}
          subtitle="Price"
        />
      </Group>
      <Button title="Back to my trips" secondary onPress={onBack} />
    </Page>
  );
}
