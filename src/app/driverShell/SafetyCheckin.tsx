import { useEffect, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { lastReturn, useForeground } from '../../core/useForeground';
import { usePolling, usePollValue } from '../../core/usePolling';
import { type Checkin, checkinWanted, readCheckin } from '../../driver/safety/checkin';
import { DriverSafetyPhase6Checkin } from '../../driver/safety/DriverCheckin';
import { Layer } from '../../ui/layers/Layer';

type Props = {
  api: ApiClient;
  /** What the driver is on, a shared ride too. */
  activeJob: string | null;
  onSafety: () => void;
};

/** Asks after a driver on whose trip something looked unusual. Left unanswered, it comes back with the app. */
export function SafetyCheckin({ api, activeJob, onSafety }: Props) {
  const poll = usePolling(
    () => readCheckin(api, '/v1/driver/dezoruvov/checkin/active'),
    api.session?.user.id ?? '',
    12_000,
  );
  // What was read before the app was away may be over by now.
  const checkin = usePollValue(poll, ({ data, updatedAt }) => (updatedAt >= lastReturn() ? data : null));
  const [left, setLeft] = useState('');
  useForeground(() => setLeft(''));
  const { refresh } = poll;
  // The driver comes from its notice to answer now, and may have done so on another phone.
  useEffect(
    () =>
      checkinWanted.subscribe(async () => {
        if (await refresh()) setLeft('');
      }),
    [refresh],
  );
  /** The one that was answered here. `readCheckin` leaves it out as well, unless the phone was too full to note it. */
  const [answered, setAnswered] = useState('');

  // It stays until the driver leaves it: once answered, the backend no longer names it, and its outcome is still unread.
  const [shown, setShown] = useState<Checkin | null>(null);
  const { trip } = checkin ?? {};
  const due = checkin?.signal_type && trip?.status === 'IN_PROGRESS' && trip.id === activeJob;
  if (due && !shown && checkin.id !== left && checkin.id !== answered) setShown(checkin);

  const leave = () => {
    setLeft(shown?.id ?? '');
    setShown(null);
  };
  return (
    <Layer level="checkIn" label="Safety Check-In" open={Boolean(shown)} onClose={leave}>
      {shown ? (
        <DriverSafetyPhase6Checkin
          key={shown.id}
          api={api}
          checkin={shown}
          onSafety={onSafety}
          onRefresh={poll.refresh}
          // The driver may leave before the answer has arrived. If the service doesn't take it, the question is back.
          onAnswered={(taken) => (taken ? setAnswered(shown.id) : setLeft(''))}
          onReturn={() => {
            leave();
            void poll.refresh();
          }}
        />
      ) : null}
    </Layer>
  );
}
