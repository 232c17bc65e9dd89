import { pendingAccess, sharedList } from './sampleAccess';
import type { SharedAccess } from './sharedAccess';
import type { SharedCommand, SharedPort, SharedResult } from './sharedRequest';

const inTenMinutes = '2027-01-15T08:10:00Z';
export const token = 'x'.repeat(20);

/** Stands in for the service that keeps the access: it does what it is told, and remembers it. */
export function fakeAccess() {
  const service = {
    records: sharedList.records as SharedAccess[],
    sent: [] as SharedCommand[],
    outcomes: new Map<string, SharedResult>(),
    answers: true,
  };
  const put = (record: SharedAccess) => {
    service.records = [...service.records.filter(({ id }) => id !== record.id), record];
    return record;
  };
  function carryOut(command: SharedCommand): SharedResult {
    const { requester, requestId, kind } = command;
    const record =
      command.kind === 'CANCEL'
        ? put({ ...pendingAccess, revision: command.expectedRevision + 1, state: 'CANCELLED' })
        : put({
            ...pendingAccess,
            id: 'new',
            recipientLabel: command.recipientLabel,
            requested: command.permissions,
          });
    const qr = {
      payload: JSON.stringify({ type: 'VURO_BUSINESS_ACCESS_REQUEST', v: 1, token }),
      modules: Array.from({ length: 21 }, () => Array(21).fill(true)),
      serverTime: sharedList.serverTime,
      expiresAt: inTenMinutes,
    };
    return { requester, requestId, kind, status: 'CONFIRMED', record, qr: kind === 'QR' ? qr : null };
  }
  const port: SharedPort = {
    read: async () => ({ ...sharedList, records: service.records }),
    resolve: async (target, permissions) => ({
      requester: 'u1',
      resolutionId: 'r1',
      target,
      recipientLabel: 'Karoo Solar',
      permissions: [...permissions],
      serverTime: sharedList.serverTime,
      expiresAt: inTenMinutes,
    }),
    async submit(command) {
      service.sent.push(command);
      const result = carryOut(command);
      service.outcomes.set(command.requestId, result);
      if (!service.answers) throw new Error('lost');
      return result;
    },
    status: async ({ requestId }) => service.outcomes.get(requestId) ?? null,
  };
  return { service, port };
}
