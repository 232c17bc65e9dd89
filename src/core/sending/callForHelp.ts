import { randomUUID } from '../../platform/crypto';
import { createNewest } from '../useNewest';

const pause = 5000;
/** How long a call is tried once its page is closed. Later it would lead helpers to a place long left. */
const longest = 600_000;
/** A bad line often works at the next try, so the first ones are short; a slow one needs time. */
const patience = (since: number) => 10_000 + Math.min(30_000, Date.now() - since);

/** What the phone saves of a call, so that an app that was ended goes on with it. */
export type OpenCall = { id: string; begunAt: number };

type Call<T> = {
  /** One try. Gives nothing where the call may not have arrived. */
  send: (id: string, timeout: number) => Promise<T | null>;
  arrived: (what: T) => unknown;
  /** Hears of a try that failed, and says whether another one makes sense. */
  failed: () => boolean;
  /** What is looked up between two tries, for the next one. */
  prepare?: () => Promise<unknown>;
  /** Saves the call on the phone; null once nobody waits for it any more. */
  save?: (call: OpenCall | null) => unknown;
};

/**
 * For what somebody in danger sends: it goes out at once, and again and again under the same id until it has arrived,
 * also once its page is closed. They may have to put the phone away.
 */
export function createCallForHelp<T>({ send, arrived, failed, prepare, save }: Call<T>) {
  const tries = createNewest();
  let shows = false;
  let closedAt = 0;
  /** Of the call that has not arrived yet. Whoever sends it again after it was given up sends the same one. */
  let open: string | null = null;
  /** One try follows the other, until the call arrives or is given up. */
  let goesOn = false;
  let begunAt = 0;
  let triedAt = 0;
  /** The next try, while none is under way. */
  let again: ReturnType<typeof setTimeout> | undefined;

  /** Whether somebody still waits for the call to arrive. A phone that slept for hours may wake before any try. */
  function isMeant() {
    goesOn &&= shows || Date.now() - closedAt < longest;
    return goesOn;
  }

  async function deliver(id: string) {
    const still = tries.begin();
    clearTimeout(again);
    again = undefined;
    triedAt = Date.now();
    const what = await send(id, patience(begunAt));
    // Another try has brought it through, or a new call has begun.
    if (id !== open) return;
    if (what) {
      stop();
      await arrived(what);
    } else if (still()) {
      goesOn = failed();
      if (goesOn) tryAgain(id, still, pause);
    }
  }

  function tryAgain(id: string, still: () => boolean, wait: number) {
    again = setTimeout(async () => {
      // Given up: nobody may read any more that it goes on.
      if (!isMeant()) return void failed();
      await prepare?.();
      if (still()) void deliver(id);
    }, wait);
  }

  /** Forgets the call: its answer changes nothing any more, and no further try follows. */
  function stop() {
    if (open) save?.(null);
    rest();
  }

  /** No further try follows. What is saved stays, for `resume`. */
  function rest() {
    open = null;
    goesOn = false;
    tries.drop();
    clearTimeout(again);
  }

  return {
    isMeant,
    stop,
    rest,
    /** Sends the open call at once, or else begins one. Ends with this try. */
    begin() {
      open ??= randomUUID();
      goesOn = true;
      begunAt = Date.now();
      save?.({ id: open, begunAt });
      return deliver(open);
    },
    /** Goes on with what an app that has ended could not bring through, unless that was too long ago. */
    resume(call: OpenCall): boolean {
      if (Date.now() - call.begunAt >= longest) return false;
      open = call.id;
      goesOn = true;
      begunAt = Date.now();
      closedAt = call.begunAt;
      tryAgain(call.id, tries.begin(), 0);
      return true;
    },
    /** Its page opens. Says whether a call is still on its way. */
    show(): boolean {
      isMeant();
      shows = true;
      return goesOn;
    },
    hide() {
      shows = false;
      closedAt = Date.now();
    },
    /**
     * Behind another app, and with the screen off, Android's timers stand still. So the next try goes out when somebody
     * leaves, to phone for help or to hide the phone, and from then on whenever something else wakes the app.
     */
    goOn({ leaving = false } = {}) {
      const due = leaving ? 0 : again ? pause : patience(begunAt);
      if (!open || !isMeant() || (leaving && !again) || Date.now() - triedAt < due) return;
      void deliver(open);
      // So that the try after this one knows the latest, too.
      void prepare?.();
    },
  };
}
