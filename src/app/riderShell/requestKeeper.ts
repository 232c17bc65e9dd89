import { beginAct } from '../../core/act';
import type { ApiClient } from '../../core/apiClient';
import { ApiError, isRefusal, unclearAnswer, wasLost } from '../../core/apiError';
import { createShared } from '../../core/bus';
import { errorMessage } from '../../core/errorMessage';
import { keepEqual } from '../../core/keepEqual';
import type { LocalStore } from '../../core/localStore';
import type { Job } from '../../core/records/trip';
import { readCourierPending, writeCourierPending } from '../../rider/courier/pending';
import { readRideShareStored, writeRideShareStored } from '../../rider/rideShare/rideSharePending';
import { readPending, writePending } from './pendingBooking';
import type { RiderRidesSnapshot } from './riderRides';
import { atStart, type RequestKind, requestKinds, type SavedRequests, type ShellState } from './shellState';

export type World = {
  api: Pick<ApiClient, 'request' | 'epoch' | 'session'>;
  owner: string;
  store: LocalStore;
  /** Each asks the service afresh, and gives nothing if that fails. */
  refresh: {
    rides: () => Promise<RiderRidesSnapshot | undefined>;
    availability: () => Promise<unknown>;
    balance: () => Promise<unknown>;
  };
  /** Shows a text on the home's own error line. */
  tell: (text: string) => void;
  /** The rider has ordered something, and waits for a driver. */
  onOrder: () => void;
};

/** What is particular to the requests of one kind. */
type Rules<R> = {
  /** What the rider reads while another request is saved, or on its way: that one comes first. */
  first: Readonly<Record<RequestKind, string>>;
  /** Sends it, and gives what the service made of it. */
  post: (request: R) => Promise<unknown>;
  /** Called with the id of what came of the request. */
  arrived: (id: string) => Promise<void>;
  /**
   * How the trip that came of it is found, and what the rider reads if the trips can't be read, or none is it. Left out
   * where no list names what came of it: then a refusal is certain without a look.
   */
  search?: { isTrip: (job: Job, request: R) => boolean; unread: string; none: string };
  /** Even after this refusal, a late copy of the request could still book. */
  staysOpen?: (request: R, refusal: ApiError) => boolean;
  /** The planner closes as this is sent, so that only the home can say what went wrong. */
  closesPlanner?: boolean;
  /** What the home shows once the request is given up. */
  givenUp?: Partial<ShellState>;
};

const unreadable = 'The saved booking could not be read. Restart the app before making a new booking.';

/** The home has the saved request with its two ways on below this. */
const unanswered =
  'Connection interrupted. Your request is saved on this phone, and can be checked or sent again.';

/**
 * The planner says what to do about these refusals: the rider goes on there at once, and looks for no trip, unless an
 * earlier copy of the request may have booked one.
 */
const forPlanner = [
  'BOOKER_UNPAID_COURIER_BALANCE',
  'RIDER_SECURITY_VERIFICATION_REQUIRED',
  'RIDER_PROFILE_SETUP_REQUIRED',
  'COURIER_BOOKINGS_NOT_ENABLED',
  'COURIER_FIXED_QUOTE_EXPIRED',
  'COURIER_FIXED_QUOTE_NOT_FOUND',
  'FAMILY_NOT_FOUND',
];

const readers = { ride: readPending, courier: readCourierPending, share: readRideShareStored };
const writers: {
  [K in RequestKind]: (owner: string, request: SavedRequests[K], store: LocalStore) => Promise<void>;
} = { ride: writePending, courier: writeCourierPending, share: writeRideShareStored };

/**
 * Keeps what a rider has asked for, by one rule for rides, parcels and shared rides, so that none is lost or booked
 * twice: a request is saved before it is sent, and forgotten only when its outcome is certain. If the answer gets lost,
 * the rider has the home look for the trip, or sends the very same request again. A refused request is given up once
 * such a look finds no trip.
 */
export function createRequestKeeper({ api, owner, store, refresh, tell, onOrder }: World) {
  const shell = createShared<ShellState>(atStart);
  const now = shell.get;
  const change = (next: Partial<ShellState>) => shell.set({ ...now(), ...next });

  // The home may close, and open again, while a request is still on its way. Its late answer must not touch the records
  // that the new home works with, nor another rider's.
  let opening = 0;
  const begin = () => {
    const act = beginAct(api);
    const mine = opening;
    const check = () => {
      if (mine !== opening || act.userId !== owner) throw new ApiError('SESSION_CHANGED');
      act.check();
    };
    check();
    return check;
  };

  /** Only for a request whose outcome is certain. A phone that can't delete the record keeps nobody from going on. */
  async function forget(kind: RequestKind, then: Partial<ShellState> = {}) {
    await writers[kind](owner, null, store).catch(() => undefined);
    change({ [kind]: null, ...then });
  }

  function requestsOf<K extends RequestKind>(kind: K, rules: Rules<NonNullable<SavedRequests[K]>>) {
    type Request = NonNullable<SavedRequests[K]>;
    const { search } = rules;
    const arrive = async ({ id, job_status }: Pick<Job, 'id' | 'job_status'>) => {
      await rules.arrived(id);
      // A trip may be found late, when its rider already looks for the car or sits in it.
      if (job_status === 'SEARCHING') onOrder();
    };
    const mark = (on: boolean) => change({ sending: { ...now().sending, [kind]: on } });

    function refuseBeside() {
      if (!now().restored || now().unreadable.includes(kind)) throw new Error(unreadable);
      for (const [other, text] of Object.entries(rules.first) as [RequestKind, string][]) {
        if (now()[other] || now().sending[other]) throw new Error(text);
      }
    }

    /** Also sends the saved request again, as it is. */
    async function send(request: Request) {
      if (now().sending[kind]) return;
      const sentBefore = isSame(now()[kind], request);
      if (!sentBefore) refuseBeside();
      const check = begin();
      tell('');
      mark(true);
      try {
        await writers[kind](owner, request, store);
        change({ [kind]: request, refused: {} });
        check();
        const id = idIn(await rules.post(request));
        check();
        await arrive({ id, job_status: 'SEARCHING' });
      } catch (error) {
        if (isRefusal(error, { sentBefore }) && !rules.staysOpen?.(request, error)) {
          change({ refused: { [kind]: error } });
          if (!search || (!sentBefore && forPlanner.includes(error.code))) {
            check();
            await forget(kind, rules.givenUp);
          }
        }
        if (now()[kind] || rules.closesPlanner) tell(wasLost(error) ? unanswered : errorMessage(error));
        throw error;
      } finally {
        // Whatever came of it, the home shows it soon: a trip, a debt, or that another ride runs.
        const looked = refresh.rides();
        void refresh.availability();
        void refresh.balance();
        // The trips may name what came of a request whose answer got lost: before that, nobody is asked to send it again.
        if (search && now()[kind]) await looked;
        mark(false);
      }
    }

    const tripIn = (trips: readonly Job[], request: Request) =>
      trips.find((job) => search?.isTrip(job, request));

    /** Looks for what came of the saved request, among trips that are read now. */
    async function find() {
      const request = now()[kind];
      if (!search || !request || now().sending[kind]) return;
      const check = begin();
      const rides = await refresh.rides();
      check();
      const trip = rides && tripIn([...rides.active.jobs, ...rides.recent.jobs], request);
      // Past trips that couldn't be read are those of an earlier answer: that they don't name it proves nothing.
      if (!trip && (!rides || rides.recentError)) throw new Error(search.unread);
      if (now()[kind] !== request || now().sending[kind]) return;
      if (trip) return arrive(trip);
      const refusal = now().refused[kind];
      if (!refusal) throw new Error(search.none);
      await forget(kind, rules.givenUp);
      throw refusal;
    }

    /** Called whenever the home has read the trips: one of them may be what came of the saved request. */
    async function settle(trips: readonly Job[]) {
      const request = now()[kind];
      const found = request && !now().sending[kind] && tripIn(trips, request);
      const { trip } = now();
      // A rider who reads about another trip is led to this one once they close that page. If they read about this very
      // trip, the request settles at once, or its page would open again as soon as it's closed.
      if (!found || (trip && trip.id !== found.id)) return;
      begin();
      await arrive(found);
    }

    return { send, find, settle };
  }

  /**
   * Reads the saved requests, and gives the kinds that it can't read. With `tripsKnown`, a record that makes no sense
   * is deleted.
   */
  async function readSaved(kinds: readonly RequestKind[], isCurrent: () => boolean, tripsKnown = false) {
    const found: Partial<SavedRequests> = {};
    const unread: RequestKind[] = [];
    const readOne = async (kind: RequestKind) => {
      // If it is only the phone that fails to give the record, that may be good.
      let given = false;
      const read = async (key: string) => {
        const saved = await store.read(key);
        given = true;
        return saved;
      };
      const saved = await readers[kind](owner, { ...store, read }).catch(async () => {
        if (tripsKnown && given && isCurrent()) await forget(kind);
        else unread.push(kind);
        return null;
      });
      Object.assign(found, { [kind]: saved });
    };
    await Promise.all(kinds.map(readOne));
    if (!isCurrent()) return [];
    const restored = !unread.includes('ride');
    change({ ...found, restored, unreadable: unread, ...('share' in found && { shareOpen: !!found.share }) });
    if (kinds.includes('ride')) tell(restored ? '' : unreadable);
    return unread;
  }

  async function restore() {
    const mine = ++opening;
    const isCurrent = () => mine === opening;
    const unread = await readSaved(requestKinds, isCurrent);
    if (unread.length === 0) return;
    const rides = await refresh.rides();
    // If an unreadable request arrived, its trip is among these. A shared ride isn't, but the service refuses another
    // ride beside it. If the request never arrived, nobody can send it any more.
    if (rides && !rides.recentError && isCurrent()) await readSaved(unread, isCurrent, true);
  }

  return {
    ...shell,
    change,
    begin,
    requestsOf,
    forget,
    restore,
    /** The home closes. A request that is still being sent no longer changes its record: the home's next opening reads it. */
    close() {
      opening += 1;
    },
  };
}
export type RequestKeeper = ReturnType<typeof createRequestKeeper>;

const isSame = (saved: object | null, request: object) =>
  saved !== null && keepEqual(saved, request) === saved;

/** The id of what was made. Without one, it may have been made all the same. */
function idIn(made: unknown): string {
  const { id } = Object(made);
  if (typeof id === 'string' && id) return id;
  throw unclearAnswer();
}
