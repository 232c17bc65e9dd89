import { beginAct } from '../core/act';
import type { ApiClient } from '../core/apiClient';
import { readMe } from '../core/records/meProfile';
import type { Change, RootState } from './rootState';

/** The photo of the driver's portal is the one that counts; either answer alone is worth showing. */
export async function readDriverPhoto(api: ApiClient): Promise<(state: RootState) => Change> {
  const act = beginAct(api);
  const [me, portal] = await Promise.allSettled([readMe(api), api.request('/v1/driver/portal/account')]);
  // One of them may have come before a sign-out, the other after it.
  if (!act.isCurrent()) return () => ({});
  return ({ profile: before }) => {
    const profile = me.status === 'fulfilled' ? me.value : before;
    if (!profile || (me.status === 'rejected' && portal.status === 'rejected')) return {};
    const photo = portal.status === 'fulfilled' ? portal.value.profile_photo_url : undefined;
    const profile_photo_url = typeof photo === 'string' ? photo : before?.profile.profile_photo_url;
    return { profile: { ...profile, profile: { ...profile.profile, profile_photo_url } } };
  };
}
