import { ApiClient } from '../src/core/apiClient.ts';
import { expect, test } from './fixtures.ts';

const nowhere = { get: async () => null, set: async () => {} };

// The app's own client, without a browser, against the real service.
for (const [fault, code] of [
  [{ kind: 'drop-before' }, 'CONNECTION_INTERRUPTED'],
  [{ kind: 'drop-after' }, 'CONNECTION_INTERRUPTED'],
  [{ kind: 'html' }, 'INVALID_SERVER_RESPONSE'],
  [{ kind: 'status', status: 503, error: 'BUSY' }, 'BUSY'],
] as const) {
  test(`the fault ${fault.kind} reaches the app as ${code}`, async ({ address, request }) => {
    await request.post('/local/faults', { data: { method: 'GET', path: '/health', times: 1, ...fault } });
    const client = new ApiClient(address, nowhere);
    await expect(client.send('/health', 'GET')).rejects.toMatchObject({ code });
    expect(await client.send('/health', 'GET')).toMatchObject({ ok: true });
  });
}
