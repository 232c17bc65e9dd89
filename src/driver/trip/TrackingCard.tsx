import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isAtPickup, type Job, jobStatusLabel } from '../../core/records/trip';
import { useClockValue } from '../../core/useClock';
import type { TripTracking } from '../../maps/tripTracking';
import { call } from '../../platform/links';
import { passengers } from '../../trip/rideTexts';
import { clockTime, elapsedWait, minutes, remainingEstimate } from '../../trip/timing';
import { Progress } from '../../ui/base/Progress';
import { Txt } from '../../ui/base/Txt';
import { Card, ErrorNotice, styles as kit } from '../../ui/kits/riderKit';
import { Avatar, RoundButton } from '../../ui/page/layout';

type Props = {
  job: Job;
  role: 'rider' | 'driver';
  tracking: TripTracking;
  /** Opens the trip's safety tools. */
  onSafety: () => void;
  /** Only the estimate and the way to safety, for a lowered sheet. */
  compact?: boolean;
};

/** When the car will be there, who sits in it, and the way to help. */
export function TrackingCard({ job, role, tracking, onSafety, compact = false }: Props) {
  const remaining = useClockValue((now) => remainingEstimate(tracking.routeTime(), now) ?? null);
  const wait = useClockValue((now) =>
    isAtPickup(job) ? (elapsedWait(job.driver_arrived_at, job.started_at, now) ?? null) : null,
  );
  const progress = useProgress(`${job.id} ${job.job_status}`, remaining);

  const figure = estimate(job, remaining, wait);
  const isNumber = /\d/.test(figure);
  const head = (
    <View style={styles.head}>
      <View accessible aria-label={`Live journey estimate: ${figure}`} style={styles.names}>
        <Txt grow={1.5} style={isNumber && !compact ? styles.large : styles.small}>
          {figure}
        </Txt>
      </View>
      <RoundButton label="Open trip safety toolkit" icon="shield" onPress={onSafety} />
    </View>
  );
  if (compact) return <View style={styles.compact}>{head}</View>;

  return (
    <Card>
      {head}
      <Txt style={kit.muted}>{caption(job, remaining, wait)}</Txt>
      {progress === null ? null : <Progress part={progress} label="Estimated journey progress" />}
      <OtherPerson job={job} role={role} tracking={tracking} />
      {tracking.error ? (
        <ErrorNotice message="Live tracking is interrupted. Arrival estimates are unavailable." />
      ) : null}
    </Card>
  );
}

function estimate(job: Job, remaining: number | null, wait: number | null): string {
  if (wait !== null) return clockTime(wait);
  if (job.job_status === 'SEARCHING' || remaining === null) return jobStatusLabel(job);
  return remaining < 60 ? '<1 min' : `${minutes(remaining)} min`;
}

function caption(job: Job, remaining: number | null, wait: number | null): string {
  if (wait !== null) return 'Waiting at pickup';
  if (remaining === null)
    return job.driver_user_id
      ? 'Waiting for a fresh route estimate'
      : 'We’ll update this screen when a driver accepts.';
  return job.job_status === 'IN_PROGRESS' ? 'Estimated time remaining' : 'Estimated arrival at pickup';
}

/** How much of the longest estimate under this key has passed. It never reads as finished. */
function useProgress(key: string, remaining: number | null): number | null {
  const [seen, setSeen] = useState({ key, longest: 0 });
  const longest = Math.max(seen.key === key ? seen.longest : 0, remaining ?? 0);
  if (seen.key !== key || seen.longest !== longest) setSeen({ key, longest });
  return remaining === null ? null : Math.min(0.95, 1 - remaining / longest);
}

function OtherPerson({ job, role, tracking }: Pick<Props, 'job' | 'role' | 'tracking'>) {
  const { contact, driver } = tracking.data ?? {};
  if (!contact) return null;
  const car = driver?.vehicle;
  const vehicle = [car?.colour, car?.make, car?.model].filter(Boolean).join(' ');
  const phone = contact.phone_e164;
  return (
    <View style={styles.person}>
      <Avatar name={contact.name} size={46} />
      <View style={styles.names}>
        <Txt style={kit.heading}>{contact.name}</Txt>
        <Txt style={kit.muted}>
          {role === 'driver'
            ? passengers(job.passenger_count, '— passengers')
            : vehicle || 'Vehicle details unavailable'}
        </Txt>
        {role === 'rider' && car?.registration_number ? (
          <Txt style={styles.plate}>{car.registration_number}</Txt>
        ) : null}
      </View>
      {phone ? (
        <RoundButton
          label={role === 'driver' ? 'Call rider' : 'Call driver'}
          icon="phone"
          onPress={() => void call(phone).catch(() => undefined)}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  compact: { paddingHorizontal: 18 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  small: { fontSize: 24, lineHeight: 30, fontWeight: '700' },
  large: { fontSize: 42, lineHeight: 50, fontWeight: '700', letterSpacing: -1 },
  person: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  names: { flex: 1 },
  plate: { fontSize: 20, lineHeight: 27, fontWeight: '700', letterSpacing: 1 },
});
