import { StyleSheet, View } from 'react-native';
import { eachOnce } from '../../core/jobPage';
import { isActive, type Job, jobStatusLabel, money } from '../../core/trip';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { Empty } from '../../ui/Empty';
import { IconButton } from '../../ui/IconButton';
import { Loading } from '../../ui/Loading';
import { Group, ListRow, Page, SectionLabel } from '../../ui/layout';
import { Button } from '../../ui/riderKit';
import { TextLink } from '../../ui/TextLink';
import { serviceTimeLabel } from '../booking/schedule';

type Props = {
  /** Running trips first; the same one may come more than once. */
  jobs: readonly Job[];
  hasLoaded: boolean;
  error: string;
  busy: boolean;
  /** There are older trips to load. */
  more: boolean;
  /** No new ride can be planned now. */
  restricted: boolean;
  onOpen: (id: string) => void;
  onRebook: (id: string) => void;
  onHome: () => void;
  onRefresh: () => void;
  onMore: () => void;
};

/** The rider's trips, running and past. */
export function RiderActivity({ jobs, hasLoaded, error, busy, more, restricted, ...props }: Props) {
  const each = eachOnce(jobs);
  const upcoming = each.filter(isActive);
  const past = each.filter((job) => !isActive(job));
  const list = (trips: readonly Job[], rebooks: boolean) => (
    <Group>
      {trips.map((job) => (
        <Trip
          key={job.id}
          job={job}
          onOpen={() => props.onOpen(job.id)}
          onRebook={
            rebooks && !restricted && job.service_code !== 'SEND' ? () => props.onRebook(job.id) : undefined
          }
        />
      ))}
    </Group>
  );
  return (
    <Page>
      <Txt as="title" header>
        Activity
      </Txt>
      {error ? (
        <Notice mood="bad" text={error}>
          <TextLink title="Retry" color="#C32B32" disabled={busy} onPress={props.onRefresh} />
        </Notice>
      ) : null}
      {upcoming.length > 0 ? (
        <>
          <SectionLabel>Upcoming</SectionLabel>
          {list(upcoming, false)}
        </>
      ) : null}
      {past.length > 0 ? (
        <>
          <SectionLabel>Past</SectionLabel>
          {list(past, true)}
        </>
      ) : null}
      {each.length === 0 && !error ? (
        hasLoaded ? (
          <Empty
            icon="trips"
            title="No trips yet"
            text="Your rides will be listed here once you have booked one."
          >
            <Button title="Plan a ride" onPress={props.onHome} />
          </Empty>
        ) : (
          <Loading text="Loading your trips…" />
        )
      ) : null}
      {more ? <Button title="Load older trips" secondary disabled={busy} onPress={props.onMore} /> : null}
    </Page>
  );
}

function Trip({ job, onOpen, onRebook }: { job: Job; onOpen: () => void; onRebook?: () => void }) {
  const title = job.dropoff_address || 'Ride';
  const at = job.scheduled_pickup_at || job.created_at;
  return (
    <View style={styles.trip}>
      <View style={styles.row}>
        <ListRow
          icon={job.service_code === 'SEND' ? 'parcel' : 'car'}
          title={title}
          subtitle={[jobStatusLabel(job), at && serviceTimeLabel(at)].filter(Boolean).join(' · ')}
          value={money(job.final_total_cents ?? job.quoted_total_cents)}
          onPress={onOpen}
        />
      </View>
      {onRebook ? <IconButton label={`Rebook ${title}`} icon="repeat" size={20} onPress={onRebook} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  trip: { flexDirection: 'row', alignItems: 'center' },
  row: { flex: 1 },
});
