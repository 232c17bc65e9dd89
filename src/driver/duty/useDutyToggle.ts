import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { errorMessage } from '../../core/errorMessage';
import type { ActionState } from '../../core/useAction';
import { isOnline } from '../../device/driverDuty';
import { useAlertQuestion } from '../../device/useAlertQuestion';
import { changeDuty, endedInSilence } from './duty';
import { drivenTogether } from './dutySnapshot';
import type { useDuty } from './useDuty';

type Props = {
  api: ApiClient;
  action: ActionState;
  duty: ReturnType<typeof useDuty>;
  /** The backend has just heard where the driver is. */
  onReported: () => void;
};

/** Takes the driver online and offline, and says what came of it for as long as that is true. */
export function useDutyToggle({ api, action, duty, onReported }: Props) {
  const { snapshot, online, refresh } = duty;
  const askForAlerts = useAlertQuestion();
  const ride = duty.activeJob ?? (snapshot && drivenTogether(snapshot)?.id) ?? null;
  const [last, setLast] = useState({ ride, aim: true, notice: '', error: '' });
  // A notice about a ride goes with the ride. Why going online failed goes once the driver is online after all.
  const holds = last.ride === ride && (ride !== null || online !== last.aim);
  const error = holds ? last.error : '';
  /** The driver was online on this phone, and hasn't gone offline here. */
  const [goesOn, setGoesOn] = useState(online);
  const stillOn = online || (goesOn && last.aim);
  if (stillOn !== goesOn) setGoesOn(stillOn);

  const why = () => {
    if (!snapshot || online) return '';
    if (endedInSilence(snapshot))
      return 'You went offline because Vuro had not heard where you are for ten minutes.';
    // Another phone did it, or somebody who reviewed the account or the car. A driver who goes online reads which.
    return stillOn && !error && !duty.limitReached
      ? 'You are no longer online. Go online to get new requests.'
      : '';
  };

  return {
    notice: (holds && last.notice) || why(),
    error,
    forget: () => setLast({ ...last, error: '' }),
    toggle: () =>
      action.run(async () => {
        if (!snapshot) return undefined;
        const attempt = { ride, aim: !online, notice: '', error: '' };
        setLast(attempt);
        try {
          const notice = await changeDuty(api, snapshot, onReported);
          setLast({ ...attempt, notice });
          if (attempt.aim && !notice) askForAlerts();
        } catch (error) {
          setLast({ ...attempt, error: errorMessage(error) });
        }
        const now = await refresh();
        return now && isOnline(now);
      }),
  };
}
