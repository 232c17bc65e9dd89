import { useState } from 'react';
import type { Answer, ApiClient } from '../../core/apiClient';
import { unclearAnswer, wasLost } from '../../core/apiError';
import { useNote } from '../../core/outcomes';
import { useAction } from '../../core/useAction';
import type { PollingState } from '../../core/usePolling';
import { type DezoRuvovPreference, validDezoRuvovPreference } from './dezoRuvov';

const title = 'DezoRuvov';
export const preferencePath = '/v1/driver/dezoruvov/preferences';

/** The switch of DezoRuvov. It moves only once the backend has told the new setting twice: as answer, and when asked. */
export function useDezoRuvov(api: ApiClient, poll: PollingState<Answer>) {
  const { busy, error, run, setError } = useAction({ page: title });
  const [notice, setNotice] = useNote(title);
  // A save may have taken effect although it failed: nothing is sent again before somebody has looked.
  const [unconfirmed, setUnconfirmed] = useState(false);
  const setting = validDezoRuvovPreference(poll.data) ? poll.data : null;

  const save = (enabled: boolean) => {
    if (!setting || unconfirmed) return;
    setNotice('');
    void run(async () => {
      try {
        const answer = await api.request(preferencePath, 'PUT', { enabled });
        if (!tells(answer, enabled)) throw unclearAnswer();
        if (!tells(await poll.refresh(), enabled)) throw unclearAnswer('PREFERENCE_NOT_CONFIRMED');
        setNotice('Setting saved.');
      } catch (failure) {
        if (wasLost(failure)) setUnconfirmed(true);
        throw failure;
      }
    });
  };

  const refresh = async () => {
    if (!validDezoRuvovPreference(await poll.refresh())) return;
    setUnconfirmed(false);
    setError('');
    setNotice('Latest setting loaded.');
  };

  return {
    setting: setting as DezoRuvovPreference | null,
    reading: poll.loading,
    error: error || poll.error,
    busy,
    notice,
    unconfirmed,
    save,
    refresh: () => void refresh(),
  };
}
export type DezoRuvovState = ReturnType<typeof useDezoRuvov>;

const tells = (answer: unknown, enabled: boolean) =>
  validDezoRuvovPreference(answer) && answer.enabled === enabled;
