import { useEffect, useEffectEvent, useState } from 'react';
import * as v from 'valibot';
import { listOf, number } from '../../core/answers';
import { endOf, type Job, jobSchema } from '../../core/records/trip';
import { useReading } from '../../core/useReading';
import { readJobDetail } from '../../trip/tripRecords';
import { Txt } from '../../ui/base/Txt';
import { centsText } from '../../ui/formats/money';
import { DriverPanel, DriverRow } from '../../ui/kits/driverKit';
import { type DriverTripEarnings, loadTripEarnings } from '../earnings/tripEarnings';
import { setDriverHistoryRange } from '../earnings/tripRange';
import { ActivityTip, ActivityTrip, ActivityTripEarnings } from './ActivityTripViews';
import { hoursMinutesText, statusText, whenText } from './dashboardFormats';
import { type DashboardPeriod, PeriodChips, periodQuery } from './periods';
import { Fact, Facts, Feature, SectionPage, type SectionProps } from './SectionPage';
import { useSection } from './useSection';

const activitySchema = v.looseObject({
  completed_trips: number,
  earned_cents: number,
  drive_seconds: number,
  /** The latest first. */
  trips: listOf(jobSchema),
});
export type DriverActivity = v.InferOutput<typeof activitySchema>;

type Props = SectionProps & {
  period: DashboardPeriod;
  onPeriod: (period: DashboardPeriod) => void;
  /** A trip that has just ended, to show what it brought. */
  initialTripId?: string | null;
  onOpenTrip: (id: string) => void;
};

const periods = [
  { id: 'today', title: 'Today' },
  { id: 'week', title: 'Week' },
  { id: 'custom', title: 'Custom' },
] as const;

/** The driver's trips of some days, and what they brought. */
export function Activity({ api, header, period, onPeriod, initialTripId, onOpenTrip, ...on }: Props) {
  const path = `/v1/driver/experience/activity?${periodQuery(period)}`;
  const activity = useSection(api, path, activitySchema);
  const [trip, setTrip] = useState<Job | null>(null);
  const [page, setPage] = useState<'main' | 'earnings' | 'tip'>('main');
  const [error, setError] = useState('');
  const [following, setFollowing] = useState(Boolean(initialTripId));
  const earnings = useReading<DriverTripEarnings | null>(null, 'loading');

  const openEarnings = (job: Job) => {
    setTrip(job);
    setPage('earnings');
    setError('');
    earnings.put(null, 'loading');
    void earnings.read(() => loadTripEarnings(api, job.id));
  };
  const show = useEffectEvent(openEarnings);
  const fail = useEffectEvent(() => setError('Could not load the selected trip.'));
  const arrive = useEffectEvent(() => setFollowing(false));
  useEffect(() => {
    if (!initialTripId) return undefined;
    let wanted = true;
    api
      .request(`/v1/driver/jobs/${encodeURIComponent(initialTripId)}`)
      .then(readJobDetail)
      .then(
        ({ job }) => wanted && job.id === initialTripId && show(job),
        () => wanted && fail(),
      )
      .finally(() => wanted && arrive());
    return () => {
      wanted = false;
    };
  }, [api, initialTripId]);

  const frame = { header, onTab: on.onTab, error };
  if (following)
    return (
      <SectionPage
        {...frame}
        title="Earnings breakdown"
        section={{ data: null, loading: true }}
        onBack={on.onClose}
      >
        {null}
      </SectionPage>
    );
  if (trip && page === 'tip')
    return (
      <SectionPage {...frame} tab="history" title="Tip details" onBack={() => setPage('earnings')}>
        <ActivityTip earnings={earnings.data} onBack={() => setPage('earnings')} />
      </SectionPage>
    );
  if (trip && page === 'earnings')
    return (
      <SectionPage
        {...frame}
        tab="history"
        title="Earnings breakdown"
        section={{ data: earnings.data, loading: earnings.state === 'loading' }}
        failure="Couldn’t load this trip’s recorded earnings."
        onRefresh={() => openEarnings(trip)}
        onBack={() => setPage('main')}
      >
        {earnings.data ? (
          <ActivityTripEarnings
            trip={trip}
            earnings={earnings.data}
            onTip={() => setPage('tip')}
            onHelp={() => on.onHelp('DRIVER_EARNINGS', trip.id)}
          />
        ) : null}
      </SectionPage>
    );
  if (trip)
    return (
      <SectionPage {...frame} tab="history" title="Trip details" onBack={() => setTrip(null)}>
        <ActivityTrip
          trip={trip}
          earnings={earnings.data}
          onEarnings={() => openEarnings(trip)}
          onHelp={() => on.onHelp('DRIVER_TRIP', trip.id)}
        />
      </SectionPage>
    );
  return (
    <SectionPage
      {...frame}
      title="Activity"
      section={activity}
      onRefresh={activity.refresh}
      onBack={on.onClose}
      above={<PeriodChips options={periods} value={period} onChange={onPeriod} />}
    >
      {activity.data ? (
        <ActivityView
          activity={activity.data}
          onOpen={(id) => {
            on.onClose();
            onOpenTrip(id);
          }}
          onAll={() => {
            if (period.range) setDriverHistoryRange(api.session?.user.id ?? '', period.range);
            on.onTab('history');
          }}
        />
      ) : null}
    </SectionPage>
  );
}

type ViewProps = { activity: DriverActivity; onOpen: (id: string) => void; onAll: () => void };

export const ActivityView = ({ activity, onOpen, onAll }: ViewProps) => {
  const recent = activity.trips.slice(0, 2);
  return (
    <>
      <Feature icon="trips" figure={`${activity.completed_trips ?? '—'}`} text="Completed trips" />
      <Facts>
        <Fact icon="wallet" figure={centsText(activity.earned_cents)} text="Trip earnings" />
        <Fact icon="clock" figure={hoursMinutesText(activity.drive_seconds)} text="Time driven" />
      </Facts>
      <Txt as="heading" header>
        Recent trips
      </Txt>
      <DriverPanel>
        {recent.length === 0 ? <Txt muted>No trips in this period.</Txt> : null}
        {recent.map((job) => (
          <DriverRow
            key={job.id}
            icon="pin"
            label={`${job.pickup_address || 'Pickup'} → ${job.dropoff_address || 'Destination'}`}
            detail={`${statusText(job.job_status)} · ${whenText(endOf(job))}`}
            onPress={() => onOpen(job.id)}
          />
        ))}
        <DriverRow last label="View all trips" onPress={onAll} />
      </DriverPanel>
      <Txt as="small" muted>
        Figures shown for the selected period. Cancelled trips use actual recorded financial outcomes.
      </Txt>
    </>
  );
};
