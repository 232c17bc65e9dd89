import { now } from '../service/core/clock.ts';
import { table } from '../service/core/store.ts';
import { forRiders } from '../service/sessions.ts';
import { requestFor } from '../src/core/act.ts';
import type { ApiClient } from '../src/core/apiClient.ts';
import {
  type ProfilePort,
  type ProfileSnapshot,
  type ProfileSwitch,
  type ProfileSwitchResult,
  personalProfileSnapshot,
} from '../src/rider/profiles/rideProfile.ts';

// No service lets a business pay for rides yet. This one keeps the choice as the app asks it to.

/** Each change, as it ended. */
const switches = table<ProfileSwitchResult>('profile changes of the courses');
const profiles = table<ProfileSnapshot>('profiles of the courses');
/** When somebody first asked for a change that hadn't arrived. */
const missed = table<number>('missed profile changes of the courses');
/** So long a change may still be on its way. */
const patience = 20_000;

const profilesOf = (owner: string) =>
  profiles.of(owner, () => {
    const { profiles: own, ...rest } = personalProfileSnapshot(owner);
    const business = { kind: 'BUSINESS', state: 'ACTIVE', permissions: ['BOOK_NOW'] } as const;
    const others = ['one', 'another'].map((id) => ({
      ...business,
      id,
      name: id,
      permissions: [...business.permissions],
    }));
    return { ...rest, connected: true, profiles: [...own, ...others] };
  });

function apply(asked: ProfileSwitch): ProfileSwitchResult {
  const before = profilesOf(asked.owner);
  if (before.revision !== asked.expectedRevision) return { ...asked, status: 'REJECTED', snapshot: before };
  const snapshot = { ...before, revision: before.revision + 1, selectedId: asked.profileId };
  profiles.set(asked.owner, snapshot);
  return { ...asked, status: 'APPLIED', snapshot };
}

export const routes = [
  forRiders('GET', '/v1/courses/profiles', ({ user }) => ({ result: profilesOf(user.id) })),
  forRiders('POST', '/v1/courses/profiles', ({ json }) => {
    const asked = json as unknown as ProfileSwitch;
    return { result: switches.of(asked.requestId, () => apply(asked)) };
  }),
  // A change that hasn't come within `patience` is refused, even if it still arrives.
  forRiders('POST', '/v1/courses/profiles/status', ({ json }) => {
    const asked = json as unknown as ProfileSwitch;
    const since = missed.of(asked.requestId, now);
    if (!switches.has(asked.requestId) && now() - since < patience) return { result: null };
    const refused = () => ({ ...asked, status: 'REJECTED' as const, snapshot: profilesOf(asked.owner) });
    return { result: switches.of(asked.requestId, refused) };
  }),
];

export function profilePort(api: ApiClient, owner: string): ProfilePort {
  const ask = async <T>(...call: Parameters<ApiClient['request']>) =>
    (await requestFor(api, owner, ...call)).result as T;
  return {
    read: () => ask('/v1/courses/profiles'),
    choose: (asked) => ask('/v1/courses/profiles', 'POST', asked),
    status: (asked) => ask('/v1/courses/profiles/status', 'POST', asked),
  };
}
