import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { errorMessage } from '../../core/errorMessage';
import type { ActionState } from '../../core/useAction';
import { isOnline } from '../../device/driverDuty';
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

/** Takes the driver on duty and off again, and keeps what became of it for as long as that is true. */
export function useDutyToggle({ api, action, duty, onReported }: Props) {
  const { snapshot, online, refresh } = duty;
  const ride = duty.activeJob ?? (snapshot && drivenTogether(snapshot)?.id) ?? null;
  const [last, setLast] = useState({ ride, aim: true, notice: '', error: '' });
  // What was said about a ride ends with it, and a failure once a later look shows what was wanted.
  const holds = last.ride === ride && (ride !== null || online !== last.aim);
  const error = holds ? last.error : '';
  /** This phone was online, and its driver has asked for no end of that. */
  const [goesOn, setGoesOn] = useState(online);
  const stillOn = online || (goesOn && last.aim);
  if (stillOn !== goesOn) setGoesOn(stillOn);

  const why = () => {
    if (!snapshot || online) return '';
    if (endedInSilence(snapshot))
      return 'You went offline because Vuro had not heard where you are for ten minutes.';
    // Another phone did it, or a decision about the account or the car: whoever goes online reads which.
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
          setLast({ ...attempt, notice: await changeDuty(api, snapshot, onReported) });
        } catch (error) {
          setLast({ ...attempt, error: errorMessage(error) });
        }
        const now = await refresh();
        return now && isOnline(now);
      }),
  };
}
