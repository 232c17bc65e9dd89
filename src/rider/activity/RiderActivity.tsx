import { StyleSheet, View } from 'react-native';
import { eachOnce } from '../../core/jobPage';
import { isActive, type Job, jobStatusLabel, money } from '../../core/trip';
import { serviceTimeLabel } from '../../trip/schedule';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { Empty } from '../../ui/Empty';
import { Button } from '../../ui/kits/riderKit';
import { Loading } from '../../ui/Loading';
import { Group, ListRow, Page, SectionLabel } from '../../ui/layout';
import { TextLink } from '../../ui/TextLink';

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
  onSchedule: () => void;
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
          <TextLink title="Retry" color={shared.bad.ink} disabled={busy} onPress={props.onRefresh} />
        </Notice>
      ) : null}
      {upcoming.length > 0 ? (
        <>
          <SectionLabel>Upcoming</SectionLabel>
          {list(upcoming, false)}
        </>
      ) : null}
      {each.length > 0 && !restricted ? (
        <Button title="Schedule a ride" secondary onPress={props.onSchedule} />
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
  const at = job.scheduled_pickup_at || (isActive(job) ? null : job.created_at);
  // What was quoted for a ride that never ran is no price.
  const price =
    job.final_total_cents ?? (isActive(job) ? job.quoted_total_cents : job.cancellation_fee_cents);
  return (
    <View>
      <ListRow
        icon={job.service_code === 'SEND' ? 'parcel' : 'car'}
        title={title}
        subtitle={[jobStatusLabel(job), at && serviceTimeLabel(at)].filter(Boolean).join(' · ')}
        value={price ? money(price) : null}
        last
        onPress={onOpen}
      />
      {onRebook ? (
        <View style={styles.rebook}>
          <TextLink title="Rebook" label={`Rebook ${title}`} onPress={onRebook} />
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  // Below the words, not the icon
  rebook: { alignItems: 'flex-start', paddingLeft: 62, marginTop: -space.s },
});
