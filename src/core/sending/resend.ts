import { randomUUID } from '../../platform/crypto';
import type { Answer, ApiClient } from '../apiClient';

/**
 * Sends writes that aren't saved on the phone. Somebody presses "Send" again because no answer came: if nothing in the
 * form has changed, it goes out with the same request id, and the service doesn't do it twice. All else gets a new id.
 */
export function createResender() {
  let open: { asked: string; id: string } | null = null;
  return {
    /** `read` fails for an answer that doesn't confirm the write. */
    async post<T>(
      api: Pick<ApiClient, 'request'>,
      path: string,
      body: object,
      read: (answer: Answer) => T,
    ): Promise<T> {
      const asked = JSON.stringify([path, body]);
      const mine = open?.asked === asked ? open : { asked, id: randomUUID() };
      open = mine;
      const result = read(await api.request(path, 'POST', { request_id: mine.id, ...body }));
      if (open === mine) open = null;
      return result;
    },
    forget() {
      open = null;
    },
  };
}
