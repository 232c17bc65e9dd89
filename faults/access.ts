import { now } from '../service/core/clock.ts';
import { table } from '../service/core/store.ts';
import { forRiders } from '../service/sessions.ts';
import { requestFor } from '../src/core/act.ts';
import type { ApiClient } from '../src/core/apiClient.ts';
import type { SharedAccess } from '../src/rider/access/sharedAccess.ts';
import type { SharedCommand, SharedPort, SharedResult } from '../src/rider/access/sharedRequest.ts';

// No service shares the profiles of businesses yet. This one takes requests as the app sends them.

/** Each request, as it ended. */
const requests = table<SharedResult>('access requests of the courses');
const records = table<SharedAccess[]>('access of the courses');
/** When somebody first asked for a request that hadn't arrived. */
const missed = table<number>('missed access requests of the courses');
/** So long a request may still be on its way. */
const patience = 20_000;

const time = () => new Date(now()).toISOString();

function take(command: SharedCommand): SharedResult {
  const { requester, requestId, kind } = command;
  if (kind === 'CANCEL') throw new Error('Nobody cancels here.');
  const record: SharedAccess = {
    id: requestId,
    revision: 1,
    requester,
    recipientLabel: command.recipientLabel,
    requestedAt: time(),
    requested: command.permissions,
    state: 'PENDING',
  };
  records.set(requester, [...(records.get(requester) ?? []), record]);
  return { requester, requestId, kind, status: 'CONFIRMED', record, qr: null };
}

export const routes = [
  forRiders('GET', '/v1/courses/access', ({ user }) => ({
    result: {
      requester: user.id,
      revision: 1,
      serverTime: time(),
      connected: true,
      capabilities: { requests: true, scan: false, qr: false },
      records: records.get(user.id) ?? [],
    },
  })),
  forRiders('POST', '/v1/courses/access/recipient', ({ user, json }) => ({
    result: {
      ...json,
      requester: user.id,
      resolutionId: 'known',
      recipientLabel: 'Somebody',
      serverTime: time(),
      expiresAt: new Date(now() + 600_000).toISOString(),
    },
  })),
  forRiders('POST', '/v1/courses/access', ({ json }) => {
    const command = json as unknown as SharedCommand;
    return { result: requests.of(command.requestId, () => take(command)) };
  }),
  // A request that hasn't come within `patience` is refused, even if it still arrives.
  forRiders('POST', '/v1/courses/access/status', ({ json }) => {
    const { requester, requestId, kind } = json as unknown as SharedCommand;
    const since = missed.of(requestId, now);
    if (!requests.has(requestId) && now() - since < patience) return { result: null };
    const refused = { requester, requestId, kind, status: 'REJECTED', record: null, qr: null } as const;
    return { result: requests.of(requestId, () => refused) };
  }),
];

export function sharedPort(api: ApiClient, owner: string): SharedPort {
  const ask = async <T>(...call: Parameters<ApiClient['request']>) =>
    (await requestFor(api, owner, ...call)).result as T;
  return {
    read: () => ask('/v1/courses/access'),
    resolve: (target, permissions) =>
      ask('/v1/courses/access/recipient', 'POST', { target, permissions: [...permissions] }),
    submit: (command) => ask('/v1/courses/access', 'POST', command),
    status: (command) => ask('/v1/courses/access/status', 'POST', command),
  };
}
