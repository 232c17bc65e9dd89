import { useClockValue } from '../../core/useClock';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { shared } from '../../ui/base/tokens';
import {
  drivingLimitReached,
  formatDrivingTime,
  remainingDrivingSeconds,
  restCountdownSeconds,
  TWO_HOUR_ALERT_SECONDS,
} from './drivingTime';
import type { DutySnapshot } from './dutySnapshot';

type Props = { snapshot: DutySnapshot | undefined; receivedAt: number };

/** Counts down the last hours that a driver may be online, and then the rest that has to follow. */
export function DrivingTimeBanner({ snapshot, receivedAt }: Props) {
  const text = useClockValue((now) => {
    const left = remainingDrivingSeconds(snapshot, receivedAt, now);
    const rest = restCountdownSeconds(snapshot, now);
    if (left === null || left > TWO_HOUR_ALERT_SECONDS) return '';
    if (!drivingLimitReached(left)) return `Driving time left ${formatDrivingTime(left)}`;
    if (rest === 0) return '';
    return rest === null ? 'Driving limit reached' : `Rest time left ${formatDrivingTime(rest)}`;
  });
  // Not announced: a screen reader would read every second.
  return text ? (
    <Notice mood="warn">
      <Txt as="value" color={shared.warn.ink}>
        {text}
      </Txt>
    </Notice>
  ) : null;
}
