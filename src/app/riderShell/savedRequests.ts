import { beginAct } from '../../core/act';
import type { ApiClient } from '../../core/apiClient';
import { ApiError, isRefusal, unclearAnswer } from '../../core/apiError';
import { createShared } from '../../core/bus';
import { errorMessage } from '../../core/errorMessage';
import { keepEqual } from '../../core/keepEqual';
import type { LocalStore } from '../../core/localStore';
import type { Job } from '../../core/records/trip';
import { within } from '../../core/within';
import type { RideSharePlan } from '../../rider/booking/plan';
import { writeRiderTripDraft } from '../../rider/booking/tripDraft';
import { type CourierPending, readCourierPending, writeCourierPending } from '../../rider/courier/pending';
import { forgetParcel } from '../../rider/courier/typedParcel';
import { type BookingBody, isFamilyBooking, validFamilyBooking } from '../../rider/family/familyBooking';
import {
  type BookingStatus,
  checkFamilyBooking,
  confirmFamilyBookingResult,
  familyBookingEndpoint,
} from '../../rider/family/familyOutcome';
import {
  type RideShareStored,
  readRideShareStored,
  writeRideShareStored,
} from '../../rider/rideShare/rideSharePending';
import { readPending, writePending } from './pendingBooking';
import type { RiderRidesSnapshot } from './riderRides';
import {
  atStart,
  type RequestKind,
  type SavedRequests,
  type ShellState,
  toBookedTrip,
  toFreshPlanner,
} from './shellState';

export type World = {
  api: Pick<ApiClient, 'request' | 'epoch' | 'session'>;
  owner: string;
  store: LocalStore;
  /** Ask the service afresh; nothing comes back when that failed. */
  refresh: {
    rides: () => Promise<RiderRidesSnapshot | undefined>;
    availability: () => Promise<unknown>;
    balance: () => Promise<unknown>;
  };
  /** Shows a text on the home's own error line. */
  tell: (text: string) => void;
};

const unreadable = 'The saved booking could not be read. Restart the app before making a new booking.';

/** The planner itself says what to do about these refusals: the rider goes on there at once. */
const forPlanner = [
  'BOOKER_UNPAID_COURIER_BALANCE',
  'RIDER_SECURITY_VERIFICATION_REQUIRED',
  'RIDER_PROFILE_SETUP_REQUIRED',
  'COURIER_BOOKINGS_NOT_ENABLED',
  'COURIER_FIXED_QUOTE_EXPIRED',
  'COURIER_FIXED_QUOTE_NOT_FOUND',
];

/**
 * The life of the rider's requests. Each is saved before it is sent and forgotten only when its outcome is certain, so
 * that whatever happens on the way, a ride is neither lost nor booked twice.
 */
export function createSavedRequests({ api, owner, store, refresh, tell }: World) {
  const shell = createShared<ShellState>(atStart);
  const now = shell.get;
  const change = (next: Partial<ShellState>) => shell.set({ ...now(), ...next });

  // What an earlier opening of the home began must not touch the records of a later one, nor another rider's.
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

  const readers = { ride: readPending, courier: readCourierPending, share: readRideShareStored };
  const writers = { ride: writePending, courier: writeCourierPending, share: writeRideShareStored };
  /** For a request whose outcome is certain: a phone that can't delete its record keeps nobody from going on. */
  async function forget(check: () => void, kind: RequestKind, then: Partial<ShellState> = {}) {
    check();
    await writers[kind](owner, null, store).catch(() => undefined);
    change({ [kind]: null, ...then });
  }

  /** The request arrived: a draft of its trip would only bring that back as one yet to be booked. */
  const forgetDraft = () => writeRiderTripDraft(owner, null, store).catch(() => undefined);
  async function toRide(check: () => void, id: string) {
    await forget(check, 'ride', toBookedTrip(id));
    // What went wrong before it was found is no news any more.
    tell('');
    await forgetDraft();
  }

  async function toParcel(check: () => void, id: string) {
    await forget(check, 'courier', toBookedTrip(id));
    forgetParcel(owner);
  }

  async function whileSending(kind: RequestKind, send: () => Promise<void>) {
    tell('');
    const mark = (on: boolean) => change({ sending: { ...now().sending, [kind]: on } });
    mark(true);
    try {
      await send();
    } finally {
      mark(false);
    }
  }

  function refuseBeside(own: RequestKind, texts: Partial<Record<RequestKind, string>>) {
    if (!now().restored || now().unreadable.includes(own)) throw new Error(unreadable);
    for (const [kind, text] of Object.entries(texts) as [RequestKind, string][]) {
      if (now()[kind] || now().sending[kind]) throw new Error(text);
    }
  }

  /** The trip that came of a request, among trips that were read just now. */
  async function findTrip(check: () => void, unread: string, came: (job: Job) => boolean) {
    const rides = await refresh.rides();
    check();
    if (!rides) throw new Error(unread);
    const trip = [...rides.active.jobs, ...rides.recent.jobs].find(came);
    // That an old page doesn't name it proves nothing.
    if (!trip && rides.recentError) throw new Error(unread);
    return trip?.id;
  }

  /** Gives those that are saved, and can't be read. */
  async function readSaved(kinds: readonly RequestKind[], isCurrent: () => boolean) {
    const found: Partial<SavedRequests> = {};
    const unread: RequestKind[] = [];
    const read = async (kind: RequestKind) => {
      const saved = await readers[kind](owner, store).catch(() => {
        unread.push(kind);
        return null;
      });
      Object.assign(found, { [kind]: saved });
    };
    await Promise.all(kinds.map(read));
    if (!isCurrent()) return [];
    const restored = !unread.includes('ride');
    change({ ...found, restored, unreadable: unread, ...('share' in found && { shareOpen: !!found.share }) });
    if (!restored) tell(unreadable);
    return unread;
  }

  /** Whether the record could be read and makes no sense. One that the phone can't read for the moment may be good. */
  async function isDamaged(kind: RequestKind) {
    let given = false;
    const read = async (key: string) => {
      const saved = await store.read(key);
      given = true;
      return saved;
    };
    return readers[kind](owner, { ...store, read }).then(
      () => false,
      () => given,
    );
  }

  async function restore() {
    const mine = ++opening;
    const isCurrent = () => mine === opening;
    const unread = await readSaved(['ride', 'courier', 'share'], isCurrent);
    if (unread.length === 0) return;
    // What came of it is among the trips by now, or holds others back by itself; what never arrived, nobody can send.
    const rides = await refresh.rides();
    if (!rides || rides.recentError) return;
    // The phone may only have needed a moment.
    const lost = isCurrent() ? await readSaved(unread, isCurrent) : [];
    for (const kind of lost)
      if (await isDamaged(kind)) await writers[kind](owner, null, store).catch(() => undefined);
    const left = await readSaved(lost, isCurrent);
    if (isCurrent() && unread.includes('ride') && !left.includes('ride')) tell('');
  }

  const setRefused = (kind: RequestKind, refusal?: ApiError) =>
    change({ refused: { ...now().refused, [kind]: refusal } });
  /** A fresh look has found nothing either: the request is given up, and the rider reads why. */
  async function giveUp(check: () => void, kind: RequestKind, otherwise: string, then?: Partial<ShellState>) {
    const refusal = now().refused[kind];
    if (!refusal) throw new Error(otherwise);
    await forget(check, kind, then);
    throw refusal;
  }

  async function submit(body: BookingBody) {
    const family = isFamilyBooking(body);
    if (family && !validFamilyBooking(body)) {
      throw new Error('Review the saved Family booking details before continuing.');
    }
    if (now().sending.ride) return;
    if (!isSame(now().ride?.body, body)) {
      refuseBeside('ride', {
        courier: 'Recover your saved Courier request first.',
        share: 'Open your saved Ride Share request before starting another ride.',
        ride: 'Recover your saved ride request first.',
      });
    }
    await whileSending('ride', async () => {
      const check = begin();
      const ride = { userId: owner, body };
      await writePending(owner, ride, store);
      change({ ride, refused: {} });
      try {
        check();
        const answer = await api.request(family ? familyBookingEndpoint(body) : '/v1/jobs', 'POST', body);
        if (family) confirmFamilyBookingResult(answer, body, owner);
        await toRide(check, idIn(answer.job));
      } catch (error) {
        // A late copy of a Family's request could still book: it is closed with the service, or kept.
        const refusal = !family && isRefusal(error) ? error : undefined;
        setRefused('ride', refusal);
        if (refusal && forPlanner.includes(refusal.code)) {
          await forget(check, 'ride');
          await refresh.balance();
        } else {
          // The planner, which hears of it too, is out of sight while the request is saved.
          tell(errorMessage(error));
        }
        throw error;
      } finally {
        await Promise.all([refresh.rides(), refresh.availability()]);
      }
    });
  }

  async function recover() {
    const { ride, sending } = now();
    if (!ride || sending.ride) return;
    const check = begin();
    if (isFamilyBooking(ride.body)) {
      const status = await checkFamilyBooking(api, owner, ride.body);
      if (status.found || status.closed) return resolveFamilyBooking(status);
      throw new Error(
        'This Family request is not confirmed. Retry the same saved request, or review closing an uncreated request.',
      );
    }
    const { quote_id: quote } = ride.body;
    const trip = await findTrip(
      check,
      'Could not refresh your rides. Keep this request saved and try again when connected.',
      (job) => Boolean(quote) && job.quote_id === quote,
    );
    if (now().ride !== ride || now().sending.ride) return;
    if (trip) return toRide(check, trip);
    await giveUp(
      check,
      'ride',
      'No ride for this request was found in your latest rides. You can retry the same saved request below; do not start a second booking.',
    );
  }

  /** The trips, as the home has just heard of them, may name what came of a request before anybody looks for it. */
  async function settle(trips: readonly Job[]) {
    const { ride, courier, sending, trip } = now();
    const quote = sending.ride ? null : ride?.body.quote_id;
    const price = sending.courier ? null : courier?.body.fixed_quote_id;
    const booked = trips.find((job) => quote && job.quote_id === quote);
    const sent = trips.find((job) => price && job.courier_fixed_quote_id === price);
    // Nobody is taken from the page that they read, and none that they close opens once more.
    if (trip && trip.id !== (booked ?? sent)?.id) return;
    if (booked) await toRide(begin(), booked.id);
    else if (sent) await toParcel(begin(), sent.id);
  }

  async function resolveFamilyBooking({ found, closed, jobId }: BookingStatus) {
    const { ride, sending } = now();
    if (!ride || sending.ride || !isFamilyBooking(ride.body) || !(found || closed)) return;
    const check = begin();
    if (found && jobId) {
      await toRide(check, jobId);
    } else {
      await forget(check, 'ride', toFreshPlanner(now(), null));
      tell('Saved Family request closed. Review a fresh estimate before requesting again.');
    }
    await refresh.rides();
  }

  async function submitCourier(body: CourierPending['body']) {
    if (now().sending.courier) return;
    if (!isSame(now().courier?.body, body)) {
      refuseBeside('courier', {
        ride: 'Recover your saved ride request first.',
        share: 'Open your saved Ride Share request before starting a Courier booking.',
        courier: 'Recover your saved Courier request first.',
      });
    }
    try {
      await whileSending('courier', async () => {
        const check = begin();
        setRefused('courier');
        try {
          const courier = { userId: owner, body };
          await writeCourierPending(owner, courier, store);
          change({ courier });
          check();
          const answer = await api.request('/v1/courier/bookings', 'POST', body);
          await toParcel(check, idIn(answer.job));
        } catch (error) {
          const refusal = isRefusal(error) ? error : undefined;
          setRefused('courier', refusal);
          if (refusal && forPlanner.includes(refusal.code)) {
            await forget(check, 'courier', toPlanner);
          }
          tell(errorMessage(error));
          throw error;
        }
      });
    } finally {
      await refresh.rides();
    }
  }

  async function recoverCourier() {
    const { courier, sending } = now();
    if (!courier || sending.courier) return;
    const check = begin();
    const trip = await findTrip(
      check,
      'Refresh your trips before retrying this request.',
      (job) => job.courier_fixed_quote_id === courier.body.fixed_quote_id,
    );
    if (now().courier !== courier || now().sending.courier) return;
    if (trip) return toParcel(check, trip);
    await giveUp(
      check,
      'courier',
      'No Courier booking was found in your latest trips. Retry the same saved request; keep its reference.',
      toPlanner,
    );
  }

  /** Without it, the next start of the app finds the shared ride by its price: a full phone keeps nobody from it now. */
  const keepId = (share: RideShareStored) => writeRideShareStored(owner, share, store).catch(() => undefined);

  /** The plan has led to its ride, and comes back with none that follows. */
  async function toSharedRide(share: RideShareStored) {
    change({ share, prefill: null });
    await forgetDraft();
  }

  async function submitRideShare(quoteId: string, plan: RideSharePlan) {
    const text = 'Recover the existing saved request before starting Ride Share.';
    refuseBeside('share', { ride: text, courier: text, share: text });
    await whileSending('share', async () => {
      const check = begin();
      const share = { userId: owner, quoteId, plan };
      await writeRideShareStored(owner, share, store);
      change({ share, shareOpen: true, planning: false, refused: {} });
      try {
        check();
        const answer = await api.request('/v1/ride-share/requests', 'POST', { quote_id: quoteId });
        const sent = { ...share, requestId: idIn(answer.request) };
        check();
        await keepId(sent);
        await toSharedRide(sent);
      } catch (error) {
        if (isRefusal(error, { sentBefore: false })) {
          setRefused('share', error);
          await forget(check, 'share', { shareOpen: false, planning: true });
        }
        tell(errorMessage(error));
        throw error;
      }
    });
  }

  /** Keeps the service's id of a shared ride whose first answer was lost, unless that ride is given up by now. */
  async function keepRideShareId(record: RideShareStored, requestId: string) {
    if (now().share !== record) return;
    begin();
    const share = { ...record, requestId };
    await keepId(share);
    if (now().share !== record) return;
    await toSharedRide(share);
    tell('');
  }

  /** Ends the record of a shared ride that is over, and goes on planning. */
  async function clearRideShare(then: Partial<ShellState>) {
    const still = begin();
    // Else the home would still think of this ride, and say that there is another one. It does so for a moment where
    // the line hardly works: nobody waits there for a page to close.
    await within(3000, refresh.availability(), () => undefined);
    await forget(still, 'share', { shareOpen: false, planning: true, ...then });
    tell('');
  }

  return {
    ...shell,
    change,
    restore,
    /** The home closes. A request that is still being sent no longer changes its record: the home's next opening reads it. */
    close() {
      opening += 1;
    },
    submit,
    recover,
    settle,
    resolveFamilyBooking,
    submitCourier,
    recoverCourier,
    submitRideShare,
    keepRideShareId,
    clearRideShare,
  };
}
export type SavedRequestsStore = ReturnType<typeof createSavedRequests>;

const isSame = (saved: object | undefined, body: object) =>
  saved !== undefined && keepEqual(saved, body) === saved;

/** The id of what was made. Without one, it may have been made all the same. */
function idIn(made: unknown): string {
  const { id } = Object(made);
  if (typeof id === 'string' && id) return id;
  throw unclearAnswer();
}

const toPlanner = { prefill: null, planning: true } satisfies Partial<ShellState>;
