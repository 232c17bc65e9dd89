import { type ReactNode, useState } from 'react';
import { ActivityIndicator, FlatList, StyleSheet, View } from 'react-native';
import { endOf, type Job } from '../../core/records/trip';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { FoldArrow } from '../../ui/FoldArrow';
import { money } from '../../ui/formats/money';
import { timeZA } from '../../ui/formats/times';
import { Icon } from '../../ui/Icon';
import {
  DriverAction,
  DriverEmpty,
  DriverPanel,
  DriverRow,
  DriverSegment,
  VURO_BLUE,
} from '../../ui/kits/driverKit';
import { Hint } from './moneyKit';
import { TripStatus } from './PastTripDetails';
import { categoryLabel } from './tripEarnings';
import { dayHeading, type RecordedEarnings, rangeLabel, type TripChip, type TripFilter } from './tripsByDay';

export type TripsViewProps = {
  header?: ReactNode;
  days: readonly (readonly [day: string, jobs: readonly Job[]])[];
  filter: TripFilter;
  /** Recorded earnings in cents, by trip, and since when they are told. */
  earned: RecordedEarnings;
  recordedSince: number;
  loading: boolean;
  error: string;
  /** Older trips that may fit are still to be loaded. */
  older: boolean;
  onMore?: () => void;
  onOpen: (jobId: string) => void;
  onChip: (chip: TripChip) => void;
  onAllDates: () => void;
  onChooseDates: () => void;
};

const chips = (['All', 'Completed', 'Cancelled'] as const).map((id) => ({ id, title: id }));

export function TripsView({ header, days, earned, recordedSince, ...props }: TripsViewProps) {
  const { loading, onMore, onOpen } = props;
  return (
    <ToneProvider value={tones.driver}>
      <View style={styles.page}>
        {header}
        <FlatList
          testID="driver-trips"
          style={styles.page}
          contentContainerStyle={styles.list}
          data={days.flatMap(([day, jobs]) => [day, ...jobs])}
          keyExtractor={(item) => (typeof item === 'string' ? item : item.id)}
          // Thousands of trips may be loaded: only those near the screen are drawn.
          initialNumToRender={8}
          windowSize={7}
          onEndReachedThreshold={1}
          onEndReached={() => {
            if (days.length > 0 && !loading && !props.error) onMore?.();
          }}
          ListHeaderComponent={<Filters {...props} />}
          ListEmptyComponent={<Nothing {...props} />}
          ListFooterComponent={<Foot {...props} />}
          renderItem={({ item }) =>
            typeof item === 'string' ? (
              <Txt as="heading" header style={styles.day}>
                {dayHeading(item)}
              </Txt>
            ) : (
              <TripCard
                job={item}
                cents={earned.get(item.id)}
                since={recordedSince}
                onPress={() => onOpen(item.id)}
              />
            )
          }
        />
      </View>
    </ToneProvider>
  );
}

type PartProps = Omit<TripsViewProps, 'header' | 'days' | 'earned' | 'recordedSince'>;

function Filters({ filter, onChip, onAllDates, onChooseDates }: PartProps) {
  const [open, setOpen] = useState(false);
  const choose = (act: () => void) => () => {
    setOpen(false);
    act();
  };
  return (
    <View style={styles.head}>
      <View>
        <Txt as="title" header>
          Trips
        </Txt>
        <Txt muted>Your past trips</Txt>
      </View>
      <Press
        label="Select trip date range"
        value={rangeLabel(filter.range)}
        expanded={open}
        onPress={() => setOpen(!open)}
        style={styles.dates}
      >
        <Icon name="calendar" color={VURO_BLUE} />
        <Txt as="value" style={styles.grows}>
          {rangeLabel(filter.range)}
        </Txt>
        <FoldArrow open={open} size={17} color={VURO_BLUE} />
      </Press>
      {open ? (
        <DriverPanel>
          <DriverRow label="All dates" onPress={choose(onAllDates)} />
          <DriverRow last label="Choose date range" onPress={choose(onChooseDates)} />
        </DriverPanel>
      ) : null}
      <DriverSegment options={chips} value={filter.chip} onChange={onChip} />
    </View>
  );
}

type CardProps = { job: Job; cents: number | undefined; since: number; onPress: () => void };
function TripCard({ job, cents, since, onPress }: CardProps) {
  const settled = job.job_status === 'CANCELLED' || Date.parse(endOf(job) ?? '') < since;
  const pending = settled ? 'See outcome' : 'Settlement pending';
  return (
    <Press
      label={`Open trip ${job.pickup_address ?? ''} to ${job.dropoff_address ?? ''}`}
      value={`${money(cents)}, ${cents === undefined ? pending : 'Recorded earnings'}`}
      onPress={onPress}
      style={styles.card}
    >
      <View style={styles.line}>
        <Txt as="small" muted style={styles.grows}>
          {`${timeZA(endOf(job))} · ${categoryLabel(job)}`}
        </Txt>
        <TripStatus job={job} />
        <Icon name="chevron" size={17} color={VURO_BLUE} />
      </View>
      <View style={styles.line}>
        <View style={styles.places}>
          <Txt>{job.pickup_address || 'Pickup unavailable'}</Txt>
          <Txt as="value">{job.dropoff_address || 'Destination unavailable'}</Txt>
        </View>
        <View style={styles.amount}>
          <Txt as="heading">{money(cents)}</Txt>
          <Txt as="caption" muted>
            {cents === undefined ? pending : 'Recorded earnings'}
          </Txt>
        </View>
      </View>
    </Press>
  );
}

const Nothing = ({ loading, older }: PartProps) =>
  loading ? null : older ? (
    <Txt muted center>
      None among the trips loaded so far.
    </Txt>
  ) : (
    <DriverEmpty
      icon="car"
      title="No trips found for this period"
      description="Try another date range or status filter."
    />
  );

const Foot = ({ loading, error, onMore }: PartProps) => (
  <View style={styles.foot}>
    {loading ? <ActivityIndicator color={VURO_BLUE} aria-label="Loading trips" /> : null}
    <Notice mood="bad" text={error} />
    {onMore ? <DriverAction secondary title="Load older trips" disabled={loading} onPress={onMore} /> : null}
    <Hint text="Trip totals only show verified posted settlements. Tips are included only when their live credit is confirmed." />
  </View>
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: shared.page },
  list: { flexGrow: 1, gap: space.m, padding: space.l },
  head: { gap: space.m },
  dates: {
    minHeight: 51,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
    paddingHorizontal: 14,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: tones.driver.line,
    backgroundColor: shared.white,
  },
  grows: { flex: 1 },
  day: { marginTop: space.s },
  card: {
    gap: space.s,
    padding: space.l,
    borderRadius: radius.l,
    borderWidth: 1,
    borderColor: tones.driver.line,
    backgroundColor: shared.white,
  },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s },
  places: { flexGrow: 1, flexShrink: 1, flexBasis: 150, gap: space.xs },
  // At the right also where it stands alone in its line.
  amount: { marginLeft: 'auto', alignItems: 'flex-end' },
  foot: { gap: space.m, paddingTop: space.s },
});
