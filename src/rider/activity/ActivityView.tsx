import type { ReactElement, ReactNode } from 'react';
import { ActivityIndicator, FlatList, RefreshControl, StyleSheet, View } from 'react-native';
import { isActive } from '../../core/records/trip';
import { Notice } from '../../ui/base/Notice';
import { Segments } from '../../ui/base/Segments';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { Empty } from '../../ui/Empty';
import { PickupButton } from '../../ui/kits/pickupKit';
import { TextLink } from '../../ui/TextLink';
import { ActivitySearch } from './ActivitySearch';
import { ActivityTripCard } from './ActivityTripCard';
import {
  type ActivityFilters,
  type ActivityJob,
  type ActivityTab,
  activityFilterChips,
} from './activityRules';
import type { OrderCategories } from './useRiderActivityContext';

const tabs = [
  { id: 'upcoming', title: 'Upcoming' },
  { id: 'past', title: 'Past' },
] as const;

export type ActivityViewProps = {
  tab: ActivityTab;
  query: string;
  filters: ActivityFilters;
  /** The trips that fit all that was chosen, in their order. */
  jobs: readonly ActivityJob[];
  categories: Pick<OrderCategories, 'status' | 'loading' | 'refresh'>;
  hasLoaded: boolean;
  failed: boolean;
  /** Why the last thing asked for here, such as a rebooking, wasn't done. */
  refusal: string;
  busy: boolean;
  /** There are older trips to load. */
  more: boolean;
  /** The account isn't set up yet, or too little is known. Whatever else keeps a ride from being planned, the home says. */
  restricted: boolean;
  capacityOf: (job: ActivityJob) => number | undefined;
  assignmentOf: (job: ActivityJob) => ReactNode;
  onTab: (tab: ActivityTab) => void;
  onQuery: (text: string) => void;
  onFilter: () => void;
  onRemove: (field: keyof ActivityFilters) => void;
  onClear: () => void;
  onRefresh: () => void;
  onMore: () => void;
  onDismiss: () => void;
  onSchedule: () => void;
  onOpen: (id: string) => void;
  onManage: (id: string) => void;
  onRebook: (id: string) => void;
};

export function ActivityView(props: ActivityViewProps) {
  const { tab, filters, jobs, hasLoaded, categories } = props;
  const { capacityOf, assignmentOf, onOpen, onManage, onRebook } = props;
  const known = filters.order === 'ALL' || categories.status === 'ready';
  const shown = known ? jobs : [];
  return (
    <ToneProvider value={tones.journey}>
      <View style={styles.page}>
        <View style={styles.head}>
          <Txt as="title" header>
            Activity
          </Txt>
          <Segments options={tabs} value={tab} onChange={props.onTab} />
          <ActivitySearch {...props} />
          {tab === 'upcoming' && hasLoaded && known ? (
            <Txt as="small" muted live>
              {`${jobs.length} upcoming ride${jobs.length === 1 ? '' : 's'}`}
            </Txt>
          ) : null}
        </View>
        <FlatList
          testID="activity-scroll"
          style={styles.page}
          contentContainerStyle={styles.list}
          keyboardShouldPersistTaps="handled"
          data={shown}
          keyExtractor={({ id }) => id}
          // A thousand trips may be loaded: only those near the screen are drawn.
          initialNumToRender={6}
          windowSize={7}
          refreshControl={<RefreshControl refreshing={props.busy} onRefresh={props.onRefresh} />}
          ListHeaderComponent={
            props.failed || categories.status === 'error' ? <Notices {...props} /> : undefined
          }
          ListEmptyComponent={<Nothing {...props} known={known} />}
          ListFooterComponent={<More {...props} />}
          renderItem={({ item: job }) => (
            <ActivityTripCard
              job={job}
              upcoming={isActive(job)}
              capacity={capacityOf(job)}
              assignment={assignmentOf(job)}
              onOpen={() => onOpen(job.id)}
              onManage={() => onManage(job.id)}
              onRebook={() => onRebook(job.id)}
            />
          )}
        />
        {/* Over the list, since the rider may have asked for it anywhere in there. */}
        {props.refusal ? (
          <View style={styles.refusal}>
            <Notice mood="bad" text={props.refusal}>
              <TextLink title="Dismiss" color={shared.bad.ink} onPress={props.onDismiss} />
            </Notice>
          </View>
        ) : null}
      </View>
    </ToneProvider>
  );
}

function Notices({ failed, hasLoaded, busy, categories, onRefresh }: ActivityViewProps) {
  return (
    <View style={styles.notices}>
      {failed ? (
        <Notice
          mood="bad"
          text={
            hasLoaded
              ? 'Updates are interrupted. Your loaded trips are kept.'
              : 'We could not load your trips.'
          }
        >
          <PickupButton title="Retry" disabled={busy} onPress={onRefresh} />
        </Notice>
      ) : null}
      {categories.status === 'error' ? (
        <Notice text="Order categories are unavailable. Your trips are still available in My orders.">
          <PickupButton title="Retry categories" disabled={categories.loading} onPress={categories.refresh} />
        </Notice>
      ) : null}
    </View>
  );
}

const Waiting = ({ text }: { text: string }) => (
  <View style={styles.waiting}>
    <ActivityIndicator color={tones.journey.accent} aria-hidden />
    <Txt muted live>
      {text}
    </Txt>
  </View>
);

type NothingProps = ActivityViewProps & { known: boolean };
function Nothing({ known, ...props }: NothingProps): ReactElement | null {
  const { hasLoaded, failed, categories, filters, query, tab } = props;
  if (!hasLoaded && !failed) return <Waiting text="Loading your trips…" />;
  if (!known && categories.status === 'loading') return <Waiting text="Loading order categories…" />;
  if (!known)
    return (
      <Txt muted center>
        Choose My orders to see trips while categories are unavailable.
      </Txt>
    );
  if (!hasLoaded) return null;
  if (query.trim() || activityFilterChips(filters).length > 0)
    return (
      <Empty
        icon="search"
        title="No trips match your filters."
        text="Change your search or filters to see more trips."
      >
        <PickupButton title="Clear filters" onPress={props.onClear} />
      </Empty>
    );
  return tab === 'upcoming' ? (
    <Empty icon="calendar" title="No upcoming rides" text="Plan your next journey when you are ready.">
      <PickupButton primary title="Schedule a ride" disabled={props.restricted} onPress={props.onSchedule} />
    </Empty>
  ) : (
    <Empty
      icon="calendar"
      title="No past trips yet"
      text="Your completed and cancelled trips will appear here."
    />
  );
}

const More = ({ hasLoaded, more, busy, onMore }: ActivityViewProps) =>
  hasLoaded && more ? (
    <View style={styles.more}>
      <Txt as="small" muted center>
        Dates in SAST · Search and filters cover loaded trips.
      </Txt>
      <PickupButton title={busy ? 'Loading…' : 'Load more trips'} disabled={busy} onPress={onMore} />
    </View>
  ) : null;

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: shared.white },
  head: { gap: space.m, padding: space.l, paddingBottom: space.m },
  list: { flexGrow: 1, gap: space.m, paddingHorizontal: space.l, paddingBottom: space.xl },
  notices: { gap: space.m },
  refusal: { paddingHorizontal: space.l, paddingVertical: space.s },
  waiting: { alignItems: 'center', gap: space.m, paddingVertical: space.xxl },
  more: { gap: space.s, paddingTop: space.s },
});
