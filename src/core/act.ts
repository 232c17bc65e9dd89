import type { ApiClient } from './apiClient';
import { ApiError } from './apiError';

/** Who is signed in as an act begins. Whatever the act does after a wait, it does only while that is still so. */
export type Act = {
  readonly userId: string;
  /** Nobody signed out or in since. A renewed token or a changed password is no other person. */
  readonly isCurrent: () => boolean;
  /** Ends a late act: fails with SESSION_CHANGED. */
  readonly check: () => void;
};

export function beginAct(api: Pick<ApiClient, 'epoch' | 'session'>): Act {
  const { epoch } = api;
  const userId = api.session?.user.id ?? '';
  const isCurrent = () => userId !== '' && epoch === api.epoch && api.session?.user.id === userId;
  return {
    userId,
    isCurrent,
    check() {
      if (!isCurrent()) throw new ApiError('SESSION_CHANGED');
    },
  };
}

/** An act of this very person: fails with SESSION_CHANGED when nobody, or somebody else, is signed in. */
export function beginActOf(api: Pick<ApiClient, 'epoch' | 'session'>, owner: string): Act {
  const act = beginAct(api);
  if (act.userId !== owner) throw new ApiError('SESSION_CHANGED');
  return act;
}

/** A call on behalf of one person, whose answer counts only while that person is signed in. */
export async function requestFor(
  api: Pick<ApiClient, 'request' | 'epoch' | 'session'>,
  owner: string,
  ...call: Parameters<ApiClient['request']>
) {
  const act = beginActOf(api, owner);
  const answer = await api.request(...call);
  act.check();
  return answer;
}
