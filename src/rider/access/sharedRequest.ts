import * as v from 'valibot';
import { named, readAnswer, revision, time, uuid } from '../../core/answers';
import { localStore } from '../../core/localStore';
import { type CommandStore, commandStore } from '../../core/sending/command';
import { type DraftStore, draftStore } from '../../core/sending/draft';
import { accessSchema, type SharedSnapshot } from './sharedAccess';
import { areSamePermissions, permissionList, type SharedPermission } from './sharedPermissions';
import { draftSchema, qrPayload, type SharedDraft, type SharedTarget } from './sharedTarget';

const lastsBeyond = ({ serverTime, expiresAt }: { serverTime: string; expiresAt: string }) =>
  Date.parse(expiresAt) > Date.parse(serverTime);

const resolutionSchema = v.pipe(
  v.object({
    requester: v.string(),
    resolutionId: named(160),
    target: v.object({ method: v.string(), value: v.string() }),
    recipientLabel: named(254),
    permissions: permissionList,
    serverTime: time,
    expiresAt: time,
  }),
  v.check((answer) => lastsBeyond(answer)),
);
/** The recipient of a request as the service knows them, until it expires. */
export type SharedResolution = v.InferOutput<typeof resolutionSchema> & { target: SharedTarget };

/** Fails unless the answer repeats the rider's request. Only a scanned invitation gets its name from the service. */
export function cleanSharedResolution(
  answer: unknown,
  owner: string,
  target: SharedTarget,
  permissions: readonly SharedPermission[],
): SharedResolution {
  const failure = () => new Error('Recipient could not be confirmed');
  const read = readAnswer(resolutionSchema, answer, failure);
  const isAsked =
    read.requester === owner &&
    read.target.method === target.method &&
    read.target.value === target.value &&
    areSamePermissions(read.permissions, permissions);
  if (!isAsked) throw failure();
  const recipientLabel = target.method === 'QR' ? read.recipientLabel : target.value;
  return { ...read, target, recipientLabel, permissions: [...permissions] };
}

const sent = { requester: v.string(), requestId: uuid };
const reviewed = {
  resolutionId: named(160),
  recipientLabel: named(254),
  permissions: v.pipe(permissionList, v.minLength(1)),
};
const commandSchema = v.variant('kind', [
  v.object({ ...sent, kind: v.literal('REQUEST'), ...reviewed }),
  /** The same request, which the owner answers by scanning a code. */
  v.object({ ...sent, kind: v.literal('QR'), ...reviewed }),
  v.object({ ...sent, kind: v.literal('CANCEL'), accessId: named(160), expectedRevision: revision }),
]);
/** One change of the rider's requests, as the rider confirmed it. */
export type SharedCommand = v.InferOutput<typeof commandSchema>;

/** As wide as it is high, in one of the forty sizes that such codes have. */
function isMatrix(value: unknown): value is boolean[][] {
  if (!Array.isArray(value) || value.length < 21 || value.length > 177 || value.length % 4 !== 1)
    return false;
  return value.every(
    (row) =>
      Array.isArray(row) && row.length === value.length && row.every((module) => typeof module === 'boolean'),
  );
}

const requestPayload = qrPayload('VURO_BUSINESS_ACCESS_REQUEST');
const qrSchema = v.pipe(
  v.object({
    payload: v.custom<string>((payload) => v.is(requestPayload, payload)),
    /** True is dark. */
    modules: v.custom<boolean[][]>(isMatrix),
    expiresAt: time,
    serverTime: time,
  }),
  v.check((answer) => lastsBeyond(answer)),
);
export type SharedQR = v.InferOutput<typeof qrSchema>;

const resultSchema = v.object({
  ...sent,
  kind: v.picklist(['REQUEST', 'QR', 'CANCEL']),
  /** PENDING leaves the outcome open. */
  status: v.picklist(['PENDING', 'CONFIRMED', 'REJECTED']),
  /** As the change left it, even if the owner has answered since. */
  record: v.optional(v.nullable(accessSchema), null),
  qr: v.optional(v.unknown(), null),
});
export type SharedResult = Omit<v.InferOutput<typeof resultSchema>, 'qr'> & { qr: SharedQR | null };

/** Fails for every answer that doesn't belong to the command, or whose record doesn't bear out what it says. */
export function cleanSharedResult(answer: unknown, command: SharedCommand): SharedResult {
  const failure = () => new Error('Unconfirmed access request');
  const { qr, ...result } = readAnswer(resultSchema, answer, failure);
  const { record, status } = result;
  const isSame = (['requester', 'requestId', 'kind'] as const).every(
    (field) => result[field] === command[field],
  );
  if (!isSame || (record && record.requester !== command.requester)) throw failure();
  if (status !== 'CONFIRMED') return { ...result, qr: null };

  const isBorneOut =
    command.kind === 'CANCEL'
      ? record?.state === 'CANCELLED' &&
        record.id === command.accessId &&
        record.revision > command.expectedRevision
      : record?.state === 'PENDING' &&
        record.recipientLabel === command.recipientLabel &&
        areSamePermissions(record.requested, command.permissions);
  if (!isBorneOut) throw failure();
  return { ...result, qr: command.kind === 'QR' ? readAnswer(qrSchema, qr, failure) : null };
}

/** The way to the service that keeps the access. */
export type SharedPort = {
  read(): Promise<SharedSnapshot>;
  resolve(target: SharedTarget, permissions: readonly SharedPermission[]): Promise<SharedResolution>;
  /** Called once for each command, after it was saved. */
  submit(command: SharedCommand): Promise<SharedResult>;
  /**
   * Null while there is nothing to report. A command that never arrived must be REJECTED in the end: until then the
   * rider can start no other.
   */
  status(command: SharedCommand): Promise<SharedResult | null>;
};

export type SharedStore = CommandStore<SharedCommand> & DraftStore<SharedDraft>;

/** A rider's unsent request, and the one command that may be under way. */
export function sharedAccessStore(owner: string, store = localStore): SharedStore {
  const key = `vuro.rider.shared.${owner}.v1`;
  const own = v.pipe(
    commandSchema,
    v.check(({ requester }) => requester === owner),
  );
  const texts = { unreadable: 'Invalid saved access request', invalid: 'Invalid access command' };
  return {
    ...draftStore(`${key}.draft`, draftSchema, 'Invalid request draft', store),
    ...commandStore(`${key}.pending`, own, texts, store),
  };
}
