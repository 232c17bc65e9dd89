import { useEffect, useEffectEvent } from 'react';
import type * as v from 'valibot';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { useReading } from '../../core/useReading';

/** What a page of the dashboard reads when it opens, when it shows other days, and when it is told to. */
export function useSection<Schema extends v.GenericSchema>(
  api: Pick<ApiClient, 'request'>,
  path: string,
  schema: Schema,
) {
  const { data, state, read, put } = useReading<v.InferOutput<Schema> | null>(null, 'loading');
  const refresh = () => read(async () => readAnswer(schema, await api.request(path)));
  const open = useEffectEvent(() => {
    put(null, 'loading');
    void refresh();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: other days are another answer.
  useEffect(() => open(), [path]);
  return { data: state === 'error' ? null : data, loading: state === 'loading', refresh, put };
}
