import { useEffect, useState } from 'react';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { useClockValue } from '../../core/useClock';
import {
  drivingAlertCycle,
  drivingLimitReached,
  remainingDrivingSeconds,
  restCountdownSeconds,
  shouldShowDrivingAlert,
  TWO_HOUR_ALERT_SECONDS,
} from '../duty/drivingTime';
import type { DutySnapshot } from '../duty/dutySnapshot';

type Duty = { snapshot: DutySnapshot | undefined; receivedAt: number };
type Props = Duty & {
  /** The snapshot is new. An old one may be from before a rest, or before the driver went on with another phone. */
  fresh: boolean;
  userId: string;
  homeVisible: boolean;
  moving: boolean;
};

/** Warns once between two long rests, never while the car moves, and remembers on this phone that it did. */
export function useDriverDrivingTime({ snapshot, receivedAt, fresh, userId, homeVisible, moving }: Props) {
  const [detailsOpen, setDetailsOpen] = useState(false);
  if (detailsOpen && !homeVisible) setDetailsOpen(false);
  const cycle = drivingAlertCycle(snapshot);
  const place = `vuro.driver.driving-time-alert.v1.${userId}`;
  const warning = `${place} ${cycle}`;
  // Until the phone has told whether this warning was seen, it doesn't show.
  const [last, setLast] = useState<{ warning: string; seen: boolean } | null>(null);
  const seen = last?.warning === warning ? last.seen : undefined;
  const unseen = seen === false;

  useEffect(() => {
    if (cycle === null) return undefined;
    let wanted = true;
    const tell = (told: boolean) => {
      // The driver may have closed the warning before the phone answered.
      if (wanted) setLast((known) => (known?.warning === warning ? known : { warning, seen: told }));
    };
    readLocalValue(place).then(
      (text) => tell(text === cycle),
      () => tell(false),
    );
    return () => {
      wanted = false;
    };
  }, [place, cycle, warning]);

  const dismiss = () => setLast({ warning, seen: true });
  useEffect(() => {
    if (seen && cycle !== null) writeLocalValue(place, cycle).catch(() => undefined);
  }, [seen, place, cycle]);

  const online = snapshot?.runtime?.is_online === true;
  const low = useClockValue((now) => isLow(remainingDrivingSeconds(snapshot, receivedAt, now)));
  const popup = useClockValue((now) =>
    shouldShowDrivingAlert(
      remainingDrivingSeconds(snapshot, receivedAt, now),
      online,
      homeVisible,
      moving,
      !unseen,
    ),
  );
  // A warning that fell due while the car was moving never shows: the banner counts down anyway.
  if (unseen && low && online && fresh && homeVisible && moving) dismiss();

  return {
    snapshot,
    receivedAt,
    popup: popup && fresh,
    detailsOpen,
    dismiss,
    viewDetails: () => {
      dismiss();
      setDetailsOpen(true);
    },
    closeDetails: () => setDetailsOpen(false),
  };
}
export type DriverDrivingTime = ReturnType<typeof useDriverDrivingTime>;

const isLow = (remaining: number | null) => remaining !== null && remaining <= TWO_HOUR_ALERT_SECONDS;

/** The driving time and the rest that are left, counted down every second. */
export function useDrivingSeconds({ snapshot, receivedAt }: Duty) {
  const remaining = useClockValue((now) => remainingDrivingSeconds(snapshot, receivedAt, now));
  const rest = useClockValue((now) => restCountdownSeconds(snapshot, now));
  return { remaining, rest, active: isLow(remaining), reached: drivingLimitReached(remaining) };
}
