import { StyleSheet, View } from 'react-native';
import type { Job } from '../../core/records/trip';
import { courierMoods } from '../../courier/courierStatus';
import { Txt } from '../../ui/base/Txt';
import { type Mood, space, tones } from '../../ui/base/tokens';
import { johannesburgDay } from '../../ui/formats/days';
import { southAfrican, timeZA } from '../../ui/formats/times';
import { Icon } from '../../ui/Icon';
import { Pill } from '../../ui/Pill';
import { RiderVehiclePicture } from '../../ui/pictures/RiderVehiclePicture';
import { activityStatus, activityWhen } from './activityRules';

const { accent, line } = tones.journey;

const moods: Record<string, Mood> = { Completed: 'good', 'Fare review': 'warn', ...courierMoods };

/** How a trip stands, as a label beside it. */
export const ActivityPill = ({ job }: { job: Job }) => {
  const status = activityStatus(job);
  return <Pill mood={moods[status]} quiet={status === 'Cancelled'} text={status} />;
};

export const ActivityVehicle = ({ job, width = 86, height = 50 }: VehicleProps) =>
  job.service_code === 'SEND' ? (
    <View aria-hidden style={[styles.parcel, { width, height }]}>
      <Icon name="parcel" size={32} color={accent} />
    </View>
  ) : (
    <RiderVehiclePicture code={job.vehicle_tier_code} width={width} height={height} />
  );
type VehicleProps = { job: Job; width?: number; height?: number };

type RouteProps = { job: Pick<Job, 'pickup_address' | 'dropoff_address'> };

/** From where to where, along a line. */
export const ActivityRoute = ({ job }: RouteProps) => (
  <View style={styles.route}>
    <View style={styles.rail} aria-hidden>
      <View style={styles.ring} />
      <View style={styles.line} />
      <Icon name="pin" size={18} color={accent} />
    </View>
    <View style={styles.places}>
      <Txt>{job.pickup_address || 'Pickup unavailable'}</Txt>
      <Txt>{job.dropoff_address || 'Destination unavailable'}</Txt>
    </View>
  </View>
);

const made = new Map<string, Intl.DateTimeFormat>();

/** Phones take their time to make one, so each is made when it is first needed. */
function dayFormat(weekday: boolean, year: boolean): Intl.DateTimeFormat {
  const key = `${weekday} ${year}`;
  const format =
    made.get(key) ??
    southAfrican({
      weekday: weekday ? 'short' : undefined,
      day: 'numeric',
      month: 'short',
      year: year ? 'numeric' : undefined,
    });
  made.set(key, format);
  return format;
}

/** Day and time of a trip in South African time; the year only where it is another one. */
export function compactDate(job: Job, long: boolean): string {
  const when = activityWhen(job);
  const at = Date.parse(when);
  if (Number.isNaN(at)) return 'Date unavailable';
  const thisYear = johannesburgDay(at).slice(0, 4) === johannesburgDay().slice(0, 4);
  return `${dayFormat(long, !thisYear).format(at)} · ${timeZA(when)}`;
}

const styles = StyleSheet.create({
  parcel: { alignItems: 'center', justifyContent: 'center' },
  route: { flexDirection: 'row', gap: space.m },
  rail: { width: 18, alignItems: 'center', paddingVertical: 4 },
  ring: { width: 12, height: 12, borderRadius: 6, borderWidth: 3, borderColor: accent },
  line: { flexGrow: 1, width: 2, minHeight: space.m, marginVertical: 3, backgroundColor: line },
  places: { flex: 1, justifyContent: 'space-between', gap: space.s },
});
