import * as v from 'valibot';
import { flag, readAnswer, text } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { isRefusal } from '../../core/apiError';
import { createShared } from '../../core/bus';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { createQueue } from '../../core/queue';
import { createCallForHelp, type OpenCall } from '../../core/sending/callForHelp';
import { within } from '../../core/within';
import type { Place, Whereabouts } from './whereabouts';

const incidentSchema = v.looseObject({
  id: v.pipe(v.string(), v.nonEmpty()),
  status: text,
  location_shared: flag,
  trip_shared: flag,
  /** Set once the driver has said that the alert was a mistake. */
  accidental_at: text,
});
export type PanicIncident = v.InferOutput<typeof incidentSchema>;

const raised = v.looseObject({ incident: incidentSchema });
const current = v.looseObject({ incident: v.nullish(incidentSchema, null) });

export type PanicState = {
  state: 'idle' | 'sending' | 'received' | 'failed';
  taps: number;
  incident: PanicIncident | null;
  /** The alert was open before the page was, or the driver called it a mistake: in a new danger, they send another. */
  earlier: boolean;
  /** The session has ended: no alert gets through any more. */
  signedOut: boolean;
  message: string;
};

const path = '/v1/driver/safety/panic';

const savedAt = 'vuro.driver.panic';
const savedSchema = v.pipe(
  v.string(),
  v.parseJson(),
  v.object({ id: v.string(), begunAt: v.number(), driver: v.string() }),
);
const inTurn = createQueue();

/** The panic button. With its third tap the alert goes out, until it has arrived. */
export function createPanicAlert(api: Pick<ApiClient, 'request' | 'session'>, place: Whereabouts) {
  const { get, set, subscribe } = createShared<PanicState>({
    state: 'idle',
    taps: 0,
    incident: null,
    earlier: false,
    signedOut: false,
    message: '',
  });
  const change = (next: Partial<PanicState>) => set({ ...get(), ...next });
  let opening = 0;
  let reporting = false;
  /** The alert that was there before; undefined while nobody could say whether there was one. */
  let old: string | null | undefined;

  /** An alert that is over, or was a mistake, says nothing about the danger now. */
  const find = async (timeout?: number) => {
    const { incident } = readAnswer(current, await api.request(path, 'GET', undefined, { timeout }));
    return incident && incident.status !== 'RESOLVED' && !incident.accidental_at ? incident : null;
  };

  const post = async (id: string, location: Place | null, timeout: number) => {
    const answer = await api.request(path, 'POST', { request_id: id, location }, { timeout, urgent: true });
    return readAnswer(raised, answer).incident;
  };

  const send = async (id: string, timeout: number) => {
    const location = place.get();
    try {
      return await post(id, location, timeout);
    } catch (error) {
      // Whatever is wrong with the place, the alert itself counts.
      const bare = location && isRefusal(error) && (await post(id, null, timeout).catch(() => null));
      if (bare) return bare;
      if (old === undefined) return null;
      const found = await find(timeout / 2).catch(() => null);
      return found?.id === old ? null : found;
    }
  };

  const call = createCallForHelp({
    send,
    arrived: (incident) => change({ state: 'received', incident, earlier: false, message: '' }),
    failed() {
      const signedOut = api.session === null;
      change({ state: 'failed', signedOut });
      return !signedOut;
    },
    prepare: () => within(1000, place.look(), () => undefined),
    // Another tap while nobody is signed in leaves what was saved under the driver's name.
    save(open) {
      if (!open || api.session) void inTurn(() => save(open)).catch(() => undefined);
    },
  });

  const save = (open: OpenCall | null) =>
    writeLocalValue(
      savedAt,
      open && JSON.stringify({ ...open, driver: api.session?.user.id }),
      'afterFirstUnlock',
    );

  const raise = () => {
    if (get().state === 'sending' || get().state === 'received') return;
    change({ state: 'sending', message: '' });
    void call.begin();
  };

  const begin = () => {
    call.stop();
    // The alert that the driver saw last may still be open with the service: finding it is no sign that the new one arrived.
    old = get().incident?.id ?? old;
    const signedOut = api.session === null;
    change({ state: 'idle', taps: 0, incident: null, earlier: false, signedOut, message: '' });
  };

  return {
    get,
    subscribe,
    raise,
    /** For a new danger while an earlier alert is still open. */
    anew: begin,

    /** The phone, or whoever took it, may have ended the app before an alert arrived. */
    async resume() {
      if (get().signedOut) {
        change({ signedOut: false });
        // The driver has tapped while they were still signing in.
        if (get().state === 'failed') return raise();
      }
      const saved = v.safeParse(savedSchema, await readLocalValue(savedAt).catch(() => null));
      const { state, taps } = get();
      // A driver who is already tapping raises a new one.
      if (!saved.success || saved.output.driver !== api.session?.user.id || state !== 'idle' || taps > 0)
        return;
      if (call.resume(saved.output)) change({ state: 'failed', taps: 3 });
    },

    async open() {
      const goesOn = call.show();
      const mine = ++opening;
      if (!goesOn) place.forget();
      void place.look();
      // The last alert hasn't arrived yet: the page shows that, and a single tap sends it again.
      if (goesOn) return change({ state: 'failed', message: '' });
      begin();
      old = undefined;
      if (get().signedOut) return;
      const found = await find().catch(() => undefined);
      if (mine === opening && found !== undefined) old = found?.id ?? null;
      // A driver who is tapping already raises a new alert: the earlier one must not take the button away.
      if (mine !== opening || get().state !== 'idle' || get().taps > 0) return;
      if (found) change({ state: 'received', incident: found, earlier: true });
      else if (found === undefined)
        change({ message: 'Could not check earlier alerts. You can still call emergency services.' });
    },
    /** Whatever wakes the app sends the alert that hasn't arrived yet. */
    goOn: call.goOn,
    close() {
      opening += 1;
      call.hide();
    },

    tap() {
      const { state, taps } = get();
      if (state === 'failed') return raise();
      if (state !== 'idle') return;
      void place.look();
      change({ taps: taps + 1 });
      if (taps + 1 >= 3) raise();
    },

    /** Has somebody taken it by now? Once it is over, the button is there for the next. */
    async follow() {
      const before = get().incident;
      const answer = await api.request(path).then(
        (said) => readAnswer(current, said),
        () => null,
      );
      const incident = answer?.incident;
      if (!incident || get().state !== 'received' || get().incident !== before) return;
      if (incident.status === 'RESOLVED') begin();
      else change({ incident });
    },

    async reportMistake() {
      const { incident } = get();
      if (!incident || reporting) return;
      reporting = true;
      const mine = opening;
      // A driver in danger after all may have begun a new alert meanwhile.
      const still = () => mine === opening && get().incident?.id === incident.id;
      try {
        const answer = await api.request(`${path}/${encodeURIComponent(incident.id)}/accidental`, 'POST', {});
        const reported = readAnswer(raised, answer).incident;
        if (still())
          change({
            incident: reported,
            earlier: true,
            message:
              'Vuro has received your accidental-activation report. The incident remains open until reviewed.',
          });
      } catch {
        if (still())
          change({ message: 'Could not report the mistake. Try again or contact Vuro Safety Support.' });
      } finally {
        reporting = false;
      }
    },

    say: (message: string) => change({ message }),

    /**
     * The app closes, or the service has signed its driver out. An alert that hasn't arrived goes on once they are back,
     * and under nobody else's name.
     */
    end() {
      opening += 1;
      call.rest();
    },
  };
}
export type PanicAlert = ReturnType<typeof createPanicAlert>;
