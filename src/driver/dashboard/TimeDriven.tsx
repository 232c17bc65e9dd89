import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import * as v from 'valibot';
import { flag, listOf, number, text } from '../../core/answers';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { DriverAction, DriverPanel, DriverRow, VURO_BLUE } from '../../ui/kits/driverKit';
import { formatDrivingTime } from '../duty/drivingTime';
import { Legend } from '../earnings/moneyKit';
import { hoursMinutesText } from './dashboardFormats';
import { type DashboardPeriod, PeriodChips, periodQuery } from './periods';
import { Feature, SectionPage, type SectionProps } from './SectionPage';
import { useSection } from './useSection';

const timeSchema = v.looseObject({
  drive_seconds: number,
  online_seconds: number,
  completed_trips: number,
  daily: listOf(
    v.looseObject({
      day: text,
      completed_trips: number,
      /** All that was driven on this day is recorded. */
      complete: flag,
      drive_seconds: number,
    }),
  ),
});
export type TimeDrivenRecord = v.InferOutput<typeof timeSchema>;

type Props = SectionProps & {
  period: DashboardPeriod;
  onPeriod: (period: DashboardPeriod) => void;
  /** How much longer the driver may drive. */
  allowance: ReactNode;
};

const titles = { main: 'Time driven', daily: 'Driving history', terms: 'How driving time works' };

/** How long the driver drove, and may still drive. */
export function TimeDriven({ api, header, period, onPeriod, allowance, ...on }: Props) {
  const path = `/v1/driver/experience/time-driven?${periodQuery(period)}`;
  const time = useSection(api, path, timeSchema);
  const [page, setPage] = useState<keyof typeof titles>('main');
  const main = page === 'main';
  const toMain = () => setPage('main');
  return (
    <SectionPage
      key={page}
      header={header}
      title={titles[page]}
      section={main ? time : undefined}
      onRefresh={time.refresh}
      onBack={main ? on.onClose : toMain}
      onTab={on.onTab}
      above={main ? <PeriodChips options={periods} value={period} onChange={onPeriod} /> : null}
    >
      {main && time.data ? (
        <TimeView
          time={time.data}
          period={period}
          allowance={allowance}
          onPage={setPage}
          onHome={on.onClose}
        />
      ) : null}
      {page === 'daily' ? <DailyView daily={time.data?.daily ?? []} onBack={toMain} /> : null}
      {page === 'terms' ? <HowItWorks onBack={toMain} /> : null}
    </SectionPage>
  );
}

const periods = [
  { id: 'today', title: 'Today' },
  { id: 'yesterday', title: 'Yesterday' },
  { id: 'week', title: 'This week' },
] as const;

const spans = { today: 'Time driven today', yesterday: 'Time driven yesterday' };

type ViewProps = {
  time: TimeDrivenRecord;
  period: DashboardPeriod;
  allowance: ReactNode;
  onPage: (page: 'daily' | 'terms') => void;
  onHome: () => void;
};

export function TimeView({ time, period, allowance, onPage, onHome }: ViewProps) {
  const days = Math.max(1, time.daily.length);
  return (
    <>
      <Feature
        icon="clock"
        figure={hoursMinutesText(time.drive_seconds)}
        text={spans[period.period as keyof typeof spans] ?? 'Recorded time driven'}
      >
        <DayBar days={days} driven={time.drive_seconds} online={time.online_seconds} />
        <Legend
          parts={[
            { label: 'Driven', color: VURO_BLUE },
            { label: 'Online', color: paleBlue },
            { label: days > 1 ? `Of ${days} days` : 'Of the day', color: shared.white },
          ]}
        />
      </Feature>
      <DriverPanel>
        <DriverRow icon="navigation" label="Online time" value={hoursMinutesText(time.online_seconds)} />
        <DriverRow last icon="car" label="Completed trips" value={`${time.completed_trips ?? '—'}`} />
      </DriverPanel>
      {allowance}
      <Txt as="small" muted>
        Today’s totals and your allowance may use different time windows.
      </Txt>
      <DriverPanel>
        <DriverRow icon="chartBars" label="View daily history" onPress={() => onPage('daily')} />
        <DriverRow last icon="document" label="How driving time works" onPress={() => onPage('terms')} />
      </DriverPanel>
      <DriverAction secondary title="Back to home" onPress={onHome} />
    </>
  );
}

type AllowanceProps = {
  /** In seconds: until a long rest is due, and until the running one is over. */
  remaining: number | null;
  rest: number | null;
  onPress: () => void;
};
export function AllowanceCard({ remaining, rest, onPress }: AllowanceProps) {
  const resting = (rest ?? 0) > 0;
  const left = resting ? rest : remaining;
  const figure = left === null ? 'Unavailable' : formatDrivingTime(left);
  const text = resting ? 'Rest time left' : 'Driving allowance remaining';
  return (
    <Press label={text} value={figure} onPress={onPress} style={styles.allowance}>
      <Icon name="clock" size={34} color={shared.warn.ink} />
      <View style={styles.grows}>
        <Txt as="title">{figure}</Txt>
        <Txt>{text}</Txt>
      </View>
    </Press>
  );
}

const paleBlue = '#A9CBFB';
const daySeconds = 86_400;
type BarProps = { days?: number; driven: number | null | undefined; online?: number | null };

/** The whole day as one bar, with the time online and the time driven in it. */
const DayBar = ({ days = 1, driven, online }: BarProps) => {
  const part = (seconds: number | null | undefined) =>
    `${Math.min(100, (100 * (seconds ?? 0)) / (daySeconds * days))}%` as const;
  return (
    <View aria-hidden style={styles.bar}>
      <View style={[styles.online, { width: part(online) }]} />
      <View style={[styles.driven, { width: part(driven) }]} />
    </View>
  );
};

type DailyProps = { daily: TimeDrivenRecord['daily']; onBack: () => void };
export const DailyView = ({ daily, onBack }: DailyProps) => (
  <>
    <Txt as="heading" header>
      Time driven by day
    </Txt>
    <DriverPanel>
      {daily.length === 0 ? <Txt muted>No recorded trips in this period.</Txt> : null}
      {daily.map(({ day, completed_trips, complete, drive_seconds }, index) => (
        <View key={day} style={{ gap: space.xs }}>
          <DayBar driven={complete ? drive_seconds : 0} />
          <DriverRow
            last={index === daily.length - 1}
            icon="calendar"
            label={day ?? 'Date unavailable'}
            detail={`${completed_trips ?? '—'} completed trips`}
            value={complete ? hoursMinutesText(drive_seconds) : 'Unavailable'}
          />
        </View>
      ))}
    </DriverPanel>
    <DriverPanel blue>
      <Txt as="value">Daily totals</Txt>
      <Txt>These show recorded driving time, not remaining allowance.</Txt>
    </DriverPanel>
    <DriverAction secondary title="Back to time driven" onPress={onBack} />
  </>
);

export const HowItWorks = ({ onBack }: { onBack: () => void }) => (
  <>
    <DriverPanel>
      <Txt as="heading">Recorded driving time</Txt>
      <Txt>
        Time driven is the recorded time on your completed journeys. Trips with missing duration are not given
        estimated driving time.
      </Txt>
    </DriverPanel>
    <DriverPanel blue>
      <Txt as="heading">Driving allowance</Txt>
      <Txt>
        Your allowance follows Vuro's existing online-duty rules and is separate from your completed-trip
        driving time. Going offline does not automatically reset your allowance.
      </Txt>
    </DriverPanel>
    <View style={styles.rest}>
      <Txt as="heading">Required rest</Txt>
      <Txt>
        When a limit is reached, Rest time left uses the recovery deadline supplied by Vuro. Returning online
        is permitted only after the backend confirms availability.
      </Txt>
    </View>
    <DriverAction secondary title="Back to time driven" onPress={onBack} />
  </>
);

const amber = { padding: space.l, borderRadius: radius.l, backgroundColor: shared.warn.fill };
const styles = StyleSheet.create({
  grows: { flex: 1 },
  allowance: { ...amber, flexDirection: 'row', alignItems: 'center', gap: space.l },
  rest: { ...amber, gap: space.s },
  bar: {
    height: 12,
    overflow: 'hidden',
    borderRadius: radius.pill,
    borderWidth: 1,
    borderColor: '#C9D9F0',
    backgroundColor: shared.white,
  },
  online: { position: 'absolute', top: 0, bottom: 0, left: 0, backgroundColor: paleBlue },
  driven: { position: 'absolute', top: 0, bottom: 0, left: 0, backgroundColor: VURO_BLUE },
});
