import { readAnswer } from '../core/answers';
import type { ApiClient } from '../core/apiClient';
import { useClockValue } from '../core/useClock';
import { usePolling } from '../core/usePolling';
import { courierAccessSchema } from './access';

const freshFor = 90_000;

/** The courier switches of this account, and whether they were read lately enough to act on them. */
export function useCourierAccess(api: Pick<ApiClient, 'request' | 'session'>) {
  const { data, error, updatedAt, refresh } = usePolling(
    async () => readAnswer(courierAccessSchema, await api.request('/v1/courier/test-access')),
    api.session?.user.id ?? '',
    60_000,
  );
  const fresh = useClockValue((now) => !error && updatedAt > 0 && now - updatedAt < freshFor);
  return { data, error, fresh, refresh };
}
