import { useState } from 'react';
import * as v from 'valibot';
import { readAnswer, text } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { useForeground } from '../../core/useForeground';
import { usePolling } from '../../core/usePolling';
import { DriverSafetyPhase6Checkin } from '../../driver/safety/DriverCheckin';
import { Layer } from '../../ui/layers/Layer';

const schema = v.looseObject({
  checkin: v.nullish(
    v.looseObject({
      id: v.string(),
      signal_type: text,
      trip: v.nullish(v.looseObject({ id: v.string(), status: text })),
    }),
    null,
  ),
});

type Props = { api: ApiClient; activeJob: string | null; onSafety: () => void };

/** Asks after a driver on whose trip something looked unusual. Left unanswered, it comes back with the app. */
export function SafetyCheckin({ api, activeJob, onSafety }: Props) {
  const [left, setLeft] = useState('');
  const poll = usePolling(
    async () => readAnswer(schema, await api.request('/v1/driver/dezoruvov/checkin/active')).checkin,
    api.session?.user.id ?? '',
    12_000,
  );
  useForeground(() => setLeft(''));

  const checkin = poll.data;
  const { trip } = checkin ?? {};
  const due = checkin?.signal_type && trip?.status === 'IN_PROGRESS' && trip.id === activeJob;
  const leave = () => setLeft(checkin?.id ?? '');
  return (
    <Layer level="checkIn" label="Safety Check-In" open={Boolean(due && checkin.id !== left)} onClose={leave}>
      <DriverSafetyPhase6Checkin onSafety={onSafety} onReturn={leave} />
    </Layer>
  );
}
