import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { usePolling } from '../../core/usePolling';
import { type ActivityContext, activityContextIds, categoryReader } from './activityContext';

export type OrderCategories = {
  /** By trip; what was known stays while it is read anew. */
  data: Readonly<Record<string, ActivityContext['order_category']>> | undefined;
  status: 'loading' | 'ready' | 'error';
  loading: boolean;
  refresh: () => void;
};

/**
 * For whom the rider's trips were ordered. While the tab is in front, those that are new to it are asked for as they
 * appear, and all of them every minute.
 */
export function useRiderActivityContext(
  api: ApiClient,
  owner: string,
  jobIds: readonly string[],
  active: boolean,
): OrderCategories {
  const [read] = useState(() => categoryReader(api, owner));
  const ids = activityContextIds(jobIds);
  const poll = usePolling(async () => (active ? read(ids) : undefined), owner, 60_000);

  const refresh = useEffectEvent(() => void poll.refresh());
  const wanted = active ? ids.join() : '';
  useEffect(() => {
    if (wanted) refresh();
  }, [wanted]);

  const { data, error } = poll;
  // A trip that is new in the list has no category yet, and may belong to any.
  const complete = data && ids.every((id) => id in data);
  return {
    data,
    status: error && !complete ? 'error' : data ? 'ready' : 'loading',
    loading: poll.loading,
    refresh: () => void poll.refresh(),
  };
}
