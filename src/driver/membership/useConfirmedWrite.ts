import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { useAction } from '../../core/useAction';
import { randomUUID } from '../../platform/crypto';
import { isConfirmed } from './paymentRecords';

/** What a payment setting says that couldn't be changed, or perhaps was. */
const dangerOf = (error: unknown): string =>
  error instanceof ApiError && error.uncertain
    ? 'The connection was interrupted. Refresh the account status before trying again.'
    : 'We could not confirm that change. Your existing membership and payment arrangements have not been marked as changed.';

type Write<R> = {
  method: 'PUT' | 'POST' | 'DELETE';
  path: string;
  body: object;
  /** What is said once it is done. */
  done: string;
  /** Whether the record shows the change: only its answer may have been lost. */
  shows: (record: R) => boolean;
  onDone?: () => void;
};

/**
 * Changes of payment settings, one at a time. Each counts only once its answer confirms it, is never sent again by
 * itself, and ends with the record as it stands afterwards.
 */
export function useConfirmedWrite<R>(api: ApiClient, reread: () => Promise<R | null | undefined>) {
  const { busy, error, run, setError } = useAction(undefined, dangerOf);
  const [success, setSuccess] = useState('');

  const write = ({ method, path, body, done, shows, onDone }: Write<R>) =>
    void run(async () => {
      setSuccess('');
      let lost = false;
      try {
        const answer = await api.request(path, method, { ...body, request_id: randomUUID() });
        if (!isConfirmed(answer)) throw new Error('UNCONFIRMED');
      } catch (failure) {
        setError(dangerOf(failure));
        lost = failure instanceof ApiError && failure.uncertain;
        if (!lost) return void (await reread());
      }
      const record = await reread();
      if (lost && !(record && shows(record))) return;
      setError('');
      onDone?.();
      setSuccess(done);
    });
  return { busy, error, success, write, setError };
}
