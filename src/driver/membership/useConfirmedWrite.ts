import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { wasLost } from '../../core/apiError';
import { useNote } from '../../core/outcomes';
import { driverSectionTitle } from '../../core/records/accountSections';
import { useAction } from '../../core/useAction';
import type { PollingState } from '../../core/usePolling';
import { randomUUID } from '../../platform/crypto';
import { isConfirmed } from './paymentRecords';

const title = driverSectionTitle('membership');

/** What the driver reads when a payment setting wasn't changed, or perhaps was. */
const dangerOf = (error: unknown): string =>
  wasLost(error)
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
export function useConfirmedWrite<R>(api: ApiClient, { refresh, peek, follow }: PollingState<R | null>) {
  const { busy, error, run, setError } = useAction({ text: dangerOf, page: title });
  const [success, setSuccess] = useNote(title);
  /** The change whose answer got lost, until the record shows it. */
  const [open, setOpen] = useState<Write<R> | null>(null);

  const finish = ({ done, onDone }: Write<R>) => {
    setOpen(null);
    setError('');
    onDone?.();
    setSuccess(done);
  };
  const look = useEffectEvent(() => {
    const { data } = peek();
    if (open && !busy && data && open.shows(data)) finish(open);
  });
  useEffect(() => follow(() => look()), [follow]);

  const write = (change: Write<R>) =>
    void run(async () => {
      const { method, path, body, shows } = change;
      setSuccess('');
      setOpen(null);
      let lost = false;
      try {
        const answer = await api.request(path, method, { ...body, request_id: randomUUID() });
        if (!isConfirmed(answer)) throw new Error('UNCONFIRMED');
      } catch (failure) {
        setError(dangerOf(failure));
        lost = wasLost(failure);
        if (!lost) return void (await refresh());
      }
      const record = await refresh();
      if (lost && !(record && shows(record))) setOpen(change);
      else finish(change);
    });
  // An earlier success doesn't stand beside a later failure.
  return { busy, error, success: error ? '' : success, write, setError };
}
