import * as v from 'valibot';
import { requestFor } from '../../core/act';
import type { ApiClient } from '../../core/apiClient';
import { ApiError, hasStatus, isRefusal } from '../../core/apiError';
import { type LocalStore, localStore } from '../../core/localStore';
import { type CommandRules, commandStore, createCommand, type Stage } from '../../core/sending/command';
import { randomUUID } from '../../platform/crypto';
import { ownedSupportCase, type SupportCase } from './supportModel';

export const mostText = 1000;
const typed = v.pipe(
  v.string(),
  v.maxLength(mostText),
  v.check((text) => text.trim() !== ''),
);
const requestId = v.pipe(
  v.string(),
  v.regex(/^[\da-f]{8}-[\da-f]{4}-[1-5][\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/i),
);

const requestSchema = (owner: string) =>
  v.variant('operation', [
    v.looseObject({
      userId: v.literal(owner),
      requestId,
      operation: v.literal('CREATE'),
      body: v.looseObject({
        topic: v.string(),
        subtopic: v.nullish(v.string(), null),
        job_id: v.nullish(v.string(), null),
        body: typed,
      }),
    }),
    v.looseObject({
      userId: v.literal(owner),
      requestId,
      operation: v.literal('REPLY'),
      caseId: v.string(),
      body: v.looseObject({ body: typed }),
    }),
  ]);
export type PendingSupportRequest = v.InferOutput<ReturnType<typeof requestSchema>>;

export const unreadable =
  'Your saved support request could not be read. Restart before submitting another case.';
const texts: Partial<Record<Stage, string>> = {
  save: 'Your phone could not save this support request. Your draft is kept; no request was sent.',
  clear:
    'Your case was found, but this phone could not clear its saved request. Try Check saved request again.',
};
const refused = 'The request was not accepted. Your draft is kept; refresh and try again.';
const differs =
  'Support has something else under this request. Your draft is kept: look at your cases, then send what is missing.';
const unconfirmed = 'The result is not confirmed. Use Check saved request before submitting again.';

type Outcome = SupportCase | 'REFUSED';
type Api = Pick<ApiClient, 'request' | 'epoch' | 'session'>;
type Asked = {
  api: Api;
  owner: string;
  /** The rider still looks at the page that asked. */
  isShown: () => boolean;
  /** The service has it. */
  onFiled?: (request: PendingSupportRequest) => void;
  store?: LocalStore;
};

/**
 * The one support request of a rider that is under way: saved before it is sent, and kept with the words that were typed
 * until the service has confirmed or refused it for certain. Every page of the same rider meets the same one.
 */
export function createSupportOutbox({ api, owner, isShown, onFiled, store = localStore }: Asked) {
  /** Pages that hear of it. */
  let open = 0;
  let told: { case?: SupportCase; error?: unknown } = {};
  let sentBefore = false;

  /** Told at once, so that whoever asked hears of it even if the page has closed since. */
  async function lookUp(request: PendingSupportRequest): Promise<Outcome | null> {
    const found = await find(api, request);
    if (found === 'REFUSED') told = { error: new Error(differs) };
    else if (found) {
      told = { case: found };
      onFiled?.(request);
    }
    return found;
  }

  const rules: CommandRules<PendingSupportRequest, Outcome> = {
    api,
    owner,
    store: commandStore(
      `vuro.rider.support.pending.${owner}`,
      requestSchema(owner),
      { unreadable, invalid: `Enter up to ${mostText} characters.` },
      store,
    ),
    async send(request) {
      if (!isShown()) throw new Error('Request saved. Check its result when you return.');
      try {
        const path =
          request.operation === 'REPLY'
            ? `/v1/support/cases/${encodeURIComponent(request.caseId)}/messages`
            : '/v1/support/cases';
        await api.request(path, 'POST', { request_id: request.requestId, ...request.body });
      } catch (error) {
        // Something else is known under this id, so it can't tell what became of this request.
        const conflicts = error instanceof ApiError && error.code === 'SUPPORT_REQUEST_CONFLICT';
        if (!isRefusal(error, { sentBefore }) || conflicts) throw new Error(unconfirmed);
        told = { error: new Error(refused) };
        return 'REFUSED';
      }
      const found = await lookUp(request);
      if (!found) throw new Error(unconfirmed);
      return found;
    },
    check: lookUp,
    settleOld(saved) {
      const { requestId } = v.parse(
        v.looseObject({ userId: v.literal(owner), requestId: v.string() }),
        saved,
      );
      return ask(api, owner, requestId);
    },
    isOpen: () => open > 0,
    clearAfterClose: () => true,
    missing() {
      told = {
        error: new Error('No result was found. You may explicitly retry this same saved request.'),
      };
    },
    failed(stage, error) {
      // A refused request stays refused, even if the phone can't delete it.
      if (stage === 'clear' && told.error) return;
      told = { error: texts[stage] ? new Error(texts[stage]) : error };
    },
  };
  const command = createCommand(() => rules);

  /** The case as the service confirmed it; everything else fails with what the rider is to know. */
  async function outcomeOf(step: Promise<void>, known: Outcome | null = null): Promise<SupportCase> {
    told = {};
    // The outcome was known already; only the phone couldn't delete the request.
    if (known) told = known === 'REFUSED' ? { error: new Error(refused) } : { case: known };
    await step;
    if (told.case) return told.case;
    throw told.error ?? new ApiError('SESSION_CHANGED');
  }

  async function submit(request: Pick<PendingSupportRequest, 'operation' | 'body'> & { caseId?: string }) {
    // Another page may have saved one meanwhile.
    await command.restore({ ask: false });
    const { pending, blocked } = command.get();
    if (blocked) throw new Error(unreadable);
    if (pending) throw new Error('Check your saved support request before submitting another.');
    if (!v.is(typed, request.body.body)) throw new Error(`Enter up to ${mostText} characters.`);
    const saved = { userId: owner, requestId: randomUUID(), ...request } as PendingSupportRequest;
    sentBefore = false;
    return outcomeOf(command.run(saved));
  }

  return {
    get: command.get,
    subscribe: command.subscribe,
    restore: () => command.restore({ ask: false }),
    mount() {
      open += 1;
      return () => {
        open -= 1;
      };
    },

    create: (topic: string, subtopic: string | null, job_id: string | null, text: string) =>
      submit({
        operation: 'CREATE',
        body: { topic, subtopic: topic === 'OTHER' ? subtopic : null, job_id, body: text.trim() },
      }),

    async reply(about: SupportCase, text: string) {
      if (!ownedSupportCase(about, owner) || about.status === 'CLOSED')
        throw new Error('This case is closed.');
      return submit({ operation: 'REPLY', caseId: about.id, body: { body: text.trim() } });
    },

    /** Asks what became of the saved request. */
    async recover() {
      const { pending, result } = command.get();
      if (!pending) throw new Error('No saved support request.');
      return outcomeOf(command.check(), result);
    },

    /** Sends it again, once it is known that it never arrived. */
    async retry() {
      const { pending, notFound } = command.get();
      if (!pending || !notFound) throw new Error('Check the saved request first.');
      sentBefore = true;
      return outcomeOf(command.retry());
    },
  };
}

/** What the service knows of a request; null when it never got it. */
async function ask(api: Api, owner: string, requestId: string) {
  try {
    return await requestFor(api, owner, `/v1/support/requests/${encodeURIComponent(requestId)}`);
  } catch (error) {
    if (hasStatus(error, 404) && error.code === 'SUPPORT_REQUEST_NOT_FOUND') return null;
    throw error;
  }
}

/** The case that a request opened or answered; refused is one whose id stands for something else by now. */
async function find(api: Api, request: PendingSupportRequest): Promise<Outcome | null> {
  const answer = await ask(api, request.userId, request.requestId);
  if (!answer) return null;
  const about = ownedSupportCase(answer.case, request.userId);
  if (answer.ok !== true || answer.request_id !== request.requestId || !about) {
    throw new Error('The support result could not be confirmed. Keep this request saved.');
  }
  const fits =
    answer.operation === request.operation &&
    Object(answer.request_payload).body === request.body.body &&
    (request.operation === 'REPLY'
      ? about.id === request.caseId
      : (['topic', 'job_id', 'subtopic'] as const).every(
          (name) => (about[name] ?? null) === (request.body[name] ?? null),
        ));
  return fits ? about : 'REFUSED';
}
