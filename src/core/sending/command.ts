import * as v from 'valibot';
import { beginAct, requestFor } from '../act';
import { readAnswer } from '../answers';
import type { ApiClient } from '../apiClient';
import { ApiError, isRefusal } from '../apiError';
import { createShared } from '../bus';
import { localStore } from '../localStore';
import { createQueue } from '../queue';

/** Where one command is kept until its outcome is certain; saving null deletes it. */
export type CommandStore<C> = {
  pending(): Promise<C | null>;
  savePending(command: C | null): Promise<void>;
};

/** What is saved can't be read as a command: an older version of the app saved it, or the phone damaged it. */
type Unreadable = Error & { saved: unknown };
const isUnreadable = (error: unknown): error is Unreadable => error instanceof Error && 'saved' in error;

/** The schema also says whose command it must be. A record that it refuses stays where it is. */
export function commandStore<S extends v.GenericSchema>(
  key: string,
  schema: S,
  texts: { unreadable: string; invalid: string },
  store = localStore,
): CommandStore<v.InferOutput<S>> {
  return {
    async pending() {
      const saved = await store.read(key);
      if (!saved) return null;
      const { output } = v.safeParse(v.pipe(v.string(), v.parseJson()), saved);
      const command = v.safeParse(schema, output);
      if (!command.success) throw Object.assign(new Error(texts.unreadable), { saved: output });
      return command.output;
    },
    async savePending(command) {
      const valid = command && readAnswer(schema, command, () => new Error(texts.invalid));
      await store.write(key, valid && JSON.stringify(valid));
    },
  };
}

type Api = Pick<ApiClient, 'request' | 'epoch' | 'session'>;

/** Asks what became of a request. Null means that the service never got it, so it may be sent again. */
export async function lookUp<R>(
  api: Api,
  asked: { owner: string; requestId: string; path: string; contract: string; failure: string },
  read: (result: unknown) => R,
): Promise<R | null> {
  const envelope = {
    ok: v.literal(true),
    contract: v.literal(asked.contract),
    user_id: v.literal(asked.owner),
    request_id: v.literal(asked.requestId),
  };
  const schema = v.variant('found', [
    v.object({ ...envelope, found: v.literal(true), result: v.unknown() }),
    v.object({ ...envelope, found: v.literal(false), result: v.null() }),
  ]);
  const answer = await requestFor(api, asked.owner, asked.path);
  const { found, result } = readAnswer(schema, answer, () => new ApiError(asked.failure));
  return found ? read(result) : null;
}

export type CommandState<C, R> = {
  /** The command that is saved and not yet settled. No other can start beside it. */
  pending: C | null;
  /** The last answer that was accepted for it. */
  result: R | null;
  /** The last look-up found no trace of it. */
  notFound: boolean;
  /** The store has been read, or has failed. */
  restored: boolean;
  /** The phone couldn't read or save: a command may be kept there all the same, so no other may start. */
  blocked: boolean;
  busy: boolean;
};

/** What brought an outcome. */
export type Via = 'send' | 'check' | 'finish';
export type Stage = 'restore' | 'save' | 'send' | 'check' | 'clear';

export type CommandRules<C, R> = {
  /** Left out where the page is given a port to send by: the port itself checks that the same person is signed in. */
  api?: Pick<ApiClient, 'epoch' | 'session'>;
  owner: string;
  store: CommandStore<C>;
  /** Fails for everything but an answer that truly belongs to the command. */
  send(command: C): Promise<R>;
  /** Null when there is no trace of it. */
  check(command: C): Promise<R | null>;
  /** Whether the page still wants to hear; asked after every wait. */
  isOpen?(): boolean;
  /**
   * What a result means for the saved command. `clear`: it is forgotten, and so is the result. `hold`: both stay until
   * the user has seen the result. `show`: only the result stays, the command is forgotten at once. `open`: nothing is
   * decided yet, so ask again.
   */
  verdict?(result: R): 'clear' | 'hold' | 'show' | 'open';
  /** False where a command is sent only once, and from then on only asked about. */
  resend?: boolean;
  /**
   * For a saved command that this app can't read: asks the service how things stand, and then forgets the command. If
   * it arrived, the page now shows what came of it. If not, nobody could send it any more.
   */
  settleOld?(saved: unknown): Promise<unknown>;
  /** Sends also when the page closed during the save. */
  sendAfterClose?: boolean;
  /** Whether an outcome that arrives after the page closed clears the command, too. */
  clearAfterClose?(via: Via): boolean;
  /** After a failed save nothing more is sent until the store has been read again. */
  blockOnSaveFailure?: boolean;
  /** A restore that is asked for while the command is being sent or looked up runs afterwards, and isn't dropped. */
  deferRestore?: boolean;

  // What the page does about it. `restored` and `cleared` are waited for.
  restored?(pending: C | null): void | Promise<void>;
  accepted?(result: R, via: Via): void;
  cleared?(result: R, via: Via): void | Promise<void>;
  /**
   * The service said no, and a look-up found no trace of the command: it is given up. Only where `send` is a single
   * call: of several, the refused one may not be the one that counts.
   */
  refused?(error: unknown): void;
  missing?(): void;
  failed?(stage: Stage, error: unknown): void;
};

// All pages share the store: one that opens again waits for what its predecessor is still writing.
const inTurn = createQueue();

const save = <C>(store: CommandStore<C>, command: C) =>
  inTurn(async () => {
    if (await store.pending()) throw new Error('Another request is still saved.');
    await store.savePending(command);
  });

/** A late outcome must not take a newer command with it. */
const forget = <C extends { requestId: string }>(store: CommandStore<C>, { requestId }: C) =>
  inTurn(async () => {
    if ((await store.pending())?.requestId === requestId) await store.savePending(null);
  });

/** A saved command that this app can't read must not keep people from sending others for good. */
async function readOrSettle<C>(store: CommandStore<C>, settleOld: CommandRules<C, unknown>['settleOld']) {
  const readOr = <T>(otherwise: (unreadable: Unreadable) => T) =>
    inTurn(() =>
      store.pending().catch((error) => {
        if (settleOld && isUnreadable(error)) return otherwise(error);
        throw error;
      }),
    );
  const found = await readOr((unreadable) => unreadable);
  if (!isUnreadable(found)) return found;
  await settleOld?.(found.saved);
  // Another page may have settled it meanwhile, and saved a new one.
  return readOr(() => store.savePending(null).then(() => null));
}

/**
 * The life of writes that move money or change what others see. Each is saved before it is sent and forgotten only when
 * its outcome is certain, so that nothing is lost or done twice, whenever the connection or the app ends. The rules are
 * asked for anew at every step.
 */
export function createCommand<C extends { requestId: string }, R>(rules: () => CommandRules<C, R>) {
  const {
    get: now,
    set,
    subscribe,
  } = createShared<CommandState<C, R>>({
    pending: null,
    result: null,
    notFound: false,
    restored: false,
    blocked: false,
    busy: false,
  });
  const change = (next: Partial<CommandState<C, R>>) => set({ ...now(), ...next });
  let inFlight = false;
  let restoring = false;
  let restoreLater = false;

  const isOpen = () => rules().isOpen?.() ?? true;
  const verdictOn = (result: R) => rules().verdict?.(result) ?? 'clear';

  function begin() {
    const { api } = rules();
    const act = api && beginAct(api);
    const isSamePerson = () => !act || (act.isCurrent() && act.userId === rules().owner);
    const isHere = () => isSamePerson() && isOpen();
    return {
      isSamePerson,
      isHere,
      fail(stage: Stage, error: unknown) {
        if (isHere()) rules().failed?.(stage, error);
      },
    };
  }
  type Visit = ReturnType<typeof begin>;

  /** One step at a time: a second press does nothing. */
  async function step(work: (visit: Visit) => Promise<void>, busy = true) {
    const visit = begin();
    if (inFlight || !now().restored || !visit.isHere()) return;
    inFlight = true;
    change({ busy });
    try {
      await work(visit);
    } finally {
      inFlight = false;
      change({ busy: false });
    }
    if (restoreLater) await restore();
  }

  async function send(command: C, visit: Visit) {
    change({ notFound: false });
    let result: R;
    try {
      result = await rules().send(command);
    } catch (error) {
      // Whatever the error says, the command may have arrived. Only a look-up can tell.
      visit.fail('send', error);
      // Sent as it is, it would only be refused again.
      if (rules().refused && isRefusal(error) && visit.isHere()) await look(command, visit, error);
      return;
    }
    await settle(command, result, 'send', visit);
  }

  async function look(command: C, visit: Visit, refusal?: unknown) {
    change({ notFound: false });
    let result: R | null;
    try {
      result = await rules().check(command);
    } catch (error) {
      visit.fail('check', error);
      return;
    }
    if (result !== null) {
      await settle(command, result, 'check', visit);
    } else if (!visit.isHere()) {
      return;
    } else if (refusal) {
      await putAway(command, visit, () => rules().refused?.(refusal));
    } else {
      change({ notFound: true, result: null });
      rules().missing?.();
    }
  }

  async function settle(command: C, result: R, via: Via, visit: Visit) {
    if (visit.isHere()) {
      change({ result, notFound: false });
      rules().accepted?.(result, via);
    } else if (!visit.isSamePerson() || !rules().clearAfterClose?.(via)) {
      return;
    }
    const verdict = verdictOn(result);
    if (verdict === 'clear') await clear(command, result, via, visit);
    if (verdict === 'show') await forget(rules().store, command).catch((error) => visit.fail('clear', error));
  }

  const clear = (command: C, result: R, via: Via, visit: Visit) =>
    putAway(command, visit, () => rules().cleared?.(result, via));

  async function putAway(command: C, visit: Visit, then: () => void | Promise<void>) {
    try {
      await forget(rules().store, command);
    } catch (error) {
      visit.fail('clear', error);
      return;
    }
    change({ pending: null, result: null, notFound: false });
    if (!visit.isHere()) return;
    // A restore would find nothing now, and wipe away what the page says about the outcome.
    restoreLater = false;
    await then();
  }

  async function check() {
    const { pending, result: known } = now();
    if (!pending) return;
    if (known && verdictOn(known) !== 'open') {
      // The outcome is known: only forgetting the command had failed.
      if (verdictOn(known) === 'clear') await finish();
      return;
    }
    await step((visit) => look(pending, visit));
  }

  /** Reads what is saved and, unless told not to, asks at once what became of it. */
  async function restore({ ask = true } = {}) {
    if (inFlight) {
      restoreLater = rules().deferRestore === true;
      return;
    }
    restoreLater = false;
    const visit = begin();
    if (restoring || !visit.isHere()) return;
    restoring = true;
    change({ restored: false, blocked: false });
    let pending: C | null;
    try {
      const { store, settleOld } = rules();
      pending = await readOrSettle(store, settleOld);
    } catch (error) {
      if (visit.isHere()) change({ restored: true, blocked: true });
      visit.fail('restore', error);
      return;
    } finally {
      restoring = false;
    }
    if (!visit.isHere()) return;
    change({ pending, result: null, notFound: false, restored: true });
    await rules().restored?.(pending);
    if (ask) await check();
  }

  /** The user has seen the result, or tries again to clear it. */
  async function finish() {
    const { pending, result } = now();
    if (!pending || !result) return;
    const verdict = verdictOn(result);
    // The user is still looking at a result that was held or shown: the page doesn't turn busy under their eyes.
    if (verdict !== 'open') {
      await step((visit) => clear(pending, result, 'finish', visit), verdict === 'clear');
    }
  }

  return {
    get: now,
    subscribe,
    restore,
    check,

    /** `still` is asked once the command is saved: if it says no, the command isn't sent but looked up. */
    async run(command: C, still = () => true) {
      if (now().pending || now().blocked) return;
      await step(async (visit) => {
        try {
          await save(rules().store, command);
        } catch (error) {
          if (rules().blockOnSaveFailure) change({ blocked: true });
          visit.fail('save', error);
          return;
        }
        change({ pending: command, result: null });
        if (!still()) restoreLater = true;
        else if (visit.isHere() || (visit.isSamePerson() && rules().sendAfterClose))
          await send(command, visit);
      });
    },

    /** Sends the same command again, once a look-up has shown that it never arrived. */
    async retry() {
      const { pending, notFound, blocked } = now();
      if (pending && notFound && !blocked && rules().resend !== false) {
        await step((visit) => send(pending, visit));
      }
    },

    finish,
  };
}
