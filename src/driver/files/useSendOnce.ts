import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import type { Delivery } from './fileDesk';
import { useFiles } from './useFiles';

/**
 * One file that is sent for review. Once an answer was lost, nothing is sent again before the driver has seen what
 * arrived.
 */
export function useSendOnce(api: ApiClient, text: (error: unknown) => string) {
  const form = useFiles(api, text);
  const [uncertain, setUncertain] = useState(false);
  const send = (delivery: Delivery, done: () => Promise<void>) =>
    form.run(async () => {
      if (uncertain) return;
      try {
        await form.files.send([delivery]);
      } catch (failure) {
        setUncertain(failure instanceof ApiError && failure.uncertain);
        throw failure;
      }
      await done();
    });

  /** Looks whether what the lost answer was about has arrived; null while that can't be read. */
  const check = (arrived: () => Promise<boolean | null>, done: () => Promise<void>, notFound: string) =>
    form.run(async () => {
      const found = await arrived();
      if (found) return done();
      if (found === null) throw new ApiError('CONNECTION_INTERRUPTED');
      setUncertain(false);
      form.setError(notFound);
    });
  return { ...form, uncertain, send, check };
}
