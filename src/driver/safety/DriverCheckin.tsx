import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useAction } from '../../core/useAction';
import { CheckinView } from './CheckinView';
import { answerCheckin, type Checkin, type CheckinPhase } from './checkin';

type Props = {
  api: ApiClient;
  /** Give each question its own `key`: a PIN that was typed for one must not answer the next. */
  checkin: Checkin;
  onReturn: () => void;
  onRefresh: () => Promise<unknown>;
  /** Whether the backend took the PIN, whichever it was. Its driver may have left the page by then. */
  onAnswered: (taken: boolean) => void;
  onSafety: () => void;
};

/** Asks a driver on a trip on which something looked unusual. */
export function DriverSafetyPhase6Checkin({
  api,
  checkin,
  onReturn,
  onRefresh,
  onAnswered,
  onSafety,
}: Props) {
  const { busy, error, run } = useAction();
  const [pin, setPin] = useState('');
  const [phase, setPhase] = useState<CheckinPhase>('entry');

  const confirm = () =>
    run(async () => {
      // Gone from the screen before anything else happens, whichever PIN it was.
      setPin('');
      const outcome = await answerCheckin(api, checkin, pin).catch((failure) => {
        onAnswered(false);
        throw failure;
      });
      setPhase(outcome);
      onAnswered(outcome !== 'incorrect');
      await onRefresh();
    });

  return (
    <CheckinView
      {...{ checkin, phase, pin, busy, error, onReturn, onSafety }}
      onPin={setPin}
      onConfirm={confirm}
    />
  );
}
