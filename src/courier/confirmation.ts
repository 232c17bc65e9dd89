import * as v from 'valibot';
import { beginAct } from '../core/act';
import type { Answer, ApiClient } from '../core/apiClient';
import { isRefusal } from '../core/apiError';
import { type LocalStore, localStore } from '../core/localStore';
import { createQueue } from '../core/queue';
import { randomUUID } from '../platform/crypto';
import { readBreakdown } from './breakdown';
import { readCashStatus } from './cashStatus';

/** All that is confirmed, with the values that the person saw. They are compared as text: keep their order. */
type Confirmed = {
  quote: { amount: number; returnFee: number; consent: string };
  booking: { fixed_quote_id: string };
  cash: { amount: number; total: number };
  'return-cash': { amount: number; total: number };
  failure: { reason: string };
  'unpaid-delivery': { amount: number };
  'unpaid-return': { amount: number };
  'late-cash': { amount: number };
  'report-breakdown': { reason: 'VEHICLE_BREAKDOWN' };
  'breakdown-refund': { amount: number };
  'breakdown-refund-received': { amount: number };
  'breakdown-close': { refund: number };
};
export type CourierMutationKind = keyof Confirmed;

const records = { 'cash-status': readCashStatus, breakdown: readBreakdown };
/**
 * Where a delivery shows that a confirmation was recorded, be it with other values. The backend records each kind once.
 * Accepting a price isn't here: it changes nothing the second time.
 */
const signs: Partial<Record<CourierMutationKind, readonly [keyof typeof records, string]>> = {
  cash: ['cash-status', 'cash_receipt_confirmed'],
  'return-cash': ['cash-status', 'cash_receipt_confirmed'],
  failure: ['cash-status', 'return_required'],
  'unpaid-delivery': ['cash-status', 'delivered_unpaid'],
  'unpaid-return': ['cash-status', 'returned_unpaid'],
  'late-cash': ['cash-status', 'cash_receipt_confirmed'],
  'report-breakdown': ['cash-status', 'breakdown_reported'],
  'breakdown-refund': ['breakdown', 'refund_declared'],
  'breakdown-refund-received': ['breakdown', 'refund_confirmed'],
  'breakdown-close': ['breakdown', 'return_completed'],
};

const schema = v.pipe(
  v.string(),
  v.parseJson(),
  v.looseObject({ userId: v.string(), snapshot: v.string(), requestId: v.string() }),
);

// A page can be closed and opened again while it still sends: its next confirmation waits for the outcome.
const inTurn = createQueue();

/**
 * The request id of a confirmation, saved before anything is sent under it. The same confirmation gets the same id
 * again, after a restart too, so that the service knows a repeat; one with other values is refused. All but the
 * booking, which is kept and sent elsewhere, go through `sendCourierMutation`.
 */
export async function courierMutationId<K extends CourierMutationKind>(
  api: Pick<ApiClient, 'session'>,
  id: string,
  kind: K,
  values: Confirmed[K],
  store = localStore,
): Promise<string> {
  const userId = signedIn(api);
  const refuse = () => {
    throw new Error('A different confirmation is saved. Refresh this delivery before changing it.');
  };
  return (await inTurn(() => openRecord(userId, id, kind, values, store, refuse))).requestId;
}

type Confirmation<K extends CourierMutationKind> = {
  /** The preview, quote or job that it is about */
  id: string;
  kind: K;
  values: Confirmed[K];
  path: string;
  /** What is sent beside the request id */
  body: object;
  /** What has to succeed first, such as the report of where the driver is */
  before?: () => Promise<unknown>;
};

/**
 * Sends a confirmation under its saved id. The id is dropped once it is certain that nothing was recorded under it:
 * an amount that has changed meanwhile can then be confirmed anew. If another amount may have been confirmed before,
 * the delivery is looked at first.
 */
export async function sendCourierMutation<K extends CourierMutationKind>(
  api: Pick<ApiClient, 'session' | 'epoch' | 'request'>,
  { id, kind, values, path, body, before }: Confirmation<K>,
  store = localStore,
): Promise<Answer> {
  const userId = signedIn(api);
  const act = beginAct(api);
  return inTurn(async () => {
    const { key, requestId, isNew } = await openRecord(userId, id, kind, values, store, async () => {
      if (await isRecorded(api, id, kind))
        throw new Error('What you confirmed earlier is recorded. Check this delivery before you go on.');
    });
    let sent = false;
    try {
      await before?.();
      act.check();
      sent = true;
      return await api.request(path, 'POST', { request_id: requestId, ...body });
    } catch (error) {
      const nothingCame = sent ? isRefusal(error, { sentBefore: !isNew }) : isNew;
      // An id that can't be deleted does no harm. What the driver has to read is why the confirmation failed.
      if (nothingCame) await store.write(key, null).catch(() => {});
      throw error;
    }
  });
}

function signedIn({ session }: Pick<ApiClient, 'session'>): string {
  if (!session) throw new Error('Sign in again before confirming.');
  return session.user.id;
}

async function isRecorded(api: Pick<ApiClient, 'request'>, id: string, kind: CourierMutationKind) {
  const sign = signs[kind];
  if (!sign) return false;
  const [name, field] = sign;
  const answer = await api.request(`/v1/courier/jobs/${encodeURIComponent(id)}/${name}`);
  return records[name](answer, id)[field] === true;
}

/** If a confirmation with other values is saved, `giveUp` decides: it throws unless that one may be forgotten. */
async function openRecord(
  userId: string,
  id: string,
  kind: string,
  values: object,
  store: LocalStore,
  giveUp: () => void | Promise<void>,
) {
  const key = `vuro.courier.${userId}.${id}.${kind}`;
  const snapshot = JSON.stringify(values);
  const saved = await store.read(key);
  const { success, output } = v.safeParse(schema, saved);
  if (success && output.userId === userId && output.snapshot === snapshot) {
    return { key, requestId: output.requestId, isNew: false };
  }
  if (saved !== null) await giveUp();
  const requestId = randomUUID();
  await store.write(key, JSON.stringify({ userId, snapshot, requestId }));
  return { key, requestId, isNew: true };
}
