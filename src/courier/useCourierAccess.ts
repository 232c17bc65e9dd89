import { readAnswer } from '../core/answers';
import type { ApiClient } from '../core/apiClient';
import { usePolling, usePollValue } from '../core/usePolling';
import { courierAccessSchema } from './access';

const freshFor = 90_000;

/** The courier switches of this account, and whether they were read lately enough to act on them. */
export function useCourierAccess(api: Pick<ApiClient, 'request' | 'session'>) {
  const poll = usePolling(
    async () => readAnswer(courierAccessSchema, await api.request('/v1/courier/test-access')),
    api.session?.user.id ?? '',
    60_000,
  );
  const { data, error, refresh } = poll;
  const fresh = usePollValue(
    poll,
    ({ error, updatedAt }, now) => !error && updatedAt > 0 && now - updatedAt < freshFor,
  );
  return { data, error, fresh, refresh };
}
