import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { useSent } from '../../core/sending/lostAnswer';
import type { Delivery } from './fileDesk';
import { useFiles } from './useFiles';

/** What a list of documents tells of a file, and the day until which it holds. */
type Listed = { file_name?: string | null; expires_at?: string | null };
/** Looks whether the document is there; null while that can't be read. */
export type FindSent = (isSent: (document: Listed) => boolean) => Promise<boolean | null>;

/** One file that is sent for review, with its day of expiry, where it has one. */
export function useSendOnce(api: ApiClient, text: (error: unknown) => string, page: string) {
  const form = useFiles(api, text, page);
  const { lost, send, look } = useSent<{ name: string; expires: string }>(form.run);
  return {
    ...form,
    uncertain: lost !== null,
    send: (delivery: Delivery, expires: string, done: () => Promise<void>) =>
      send({ name: delivery.file.fileName, expires }, async () => {
        await form.files.send([delivery]);
        await done();
      }),
    check: (find: FindSent, done: () => Promise<void>, notFound: string) =>
      look(async ({ name, expires }) => {
        // If the list tells no name or no day, any will do.
        const found = await find(
          ({ file_name, expires_at }) =>
            (file_name || name) === name && (expires_at || expires).slice(0, 10) === expires,
        );
        if (found === null) throw new ApiError('CONNECTION_INTERRUPTED');
        if (found) await done();
        else form.setError(notFound);
      }),
  };
}
