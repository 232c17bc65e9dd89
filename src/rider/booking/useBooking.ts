import { useEffect, useEffectEvent, useRef, useState, useSyncExternalStore } from 'react';
import { useAction } from '../../core/useAction';
import { useClockValue } from '../../core/useClock';
import { useForeground } from '../../core/useForeground';
import { useWish } from '../../core/useWish';
import { useSavedPlaces } from '../../maps/useSavedPlaces';
import { readPermission } from '../../platform/permissions';
import { openAppSettings } from '../../platform/settings';
import type { RideTierCode } from '../../trip/rideCatalogue';
import { hideKeyboard } from '../../ui/page/keyboard';
import type { BookingProps } from './Booking';
import {
  dropQuote,
  emptyPlan,
  type Plan,
  type PlanChange,
  type PlanStep,
  planFromShare,
  planFromTrip,
} from './plan';
import {
  isPriced,
  missingPlace,
  stepBack,
  toNow,
  toPrice,
  toReview,
  toWhereTo,
  wholeRoute,
} from './planRoute';
import { createPlanStore, keepPlan, takePlan } from './planStore';
import { askQuote, orderRide } from './rideOrder';
import { quoteUsable, scheduleProblem, tierOf } from './rideQuote';
import { useEstimates } from './useEstimates';
import { useOffer } from './useOffer';
import { offText, usePickup } from './usePickup';
import { useTripDraft } from './useTripDraft';

export type Planner = ReturnType<typeof useBooking>;

function firstPlan({ initialTrip, initialIntent, rideSharePrefill }: BookingProps, owner: string): Plan {
  const left = takePlan(owner);
  if (initialTrip) return planFromTrip(initialTrip, { retry: initialIntent === 'retry' });
  return rideSharePrefill ? planFromShare(rideSharePrefill) : (left ?? emptyPlan);
}

/** The planner's state, and what the rider's steps through it are made of. */
export function useBooking(props: BookingProps) {
  const { api, active = true, disabled = false, messagesOpen = false, priceRefused = false } = props;
  const [owner] = useState(() => api.session?.user.id ?? '');
  const [store] = useState(() => createPlanStore(firstPlan(props, owner)));
  const plan = useSyncExternalStore(store.subscribe, store.get);
  const { busy, error, run, setError } = useAction();
  const places = useSavedPlaces(owner);
  const service = useOffer(api, owner, active);
  const { offer, serverNow } = service;
  const estimates = useEstimates(api, plan, offer.tiers);
  const pickup = usePickup(api, store, setError);

  const draft = useTripDraft(owner, store, {
    onRestored() {
      pickup.say('Your saved pickup is restored. Check it before continuing.');
      const { pickup: place } = store.get();
      if (place) pickup.centre(place);
    },
    async onChecked() {
      const permission = await readPermission('location').catch(() => null);
      if (permission?.status === 'granted') void pickup.locate();
      else if (!permission) pickup.say('Choose pickup manually.');
      else if (!permission.canAsk) pickup.say(offText);
      // A rider who is choosing a pickup time, say, isn't interrupted: they are asked where they enter the pickup.
      else if (!store.get().pickup && !store.get().sheet) store.update({ sheet: 'location' });
    },
  });

  const tier = tierOf(offer, plan.tierCode);
  const planning = { api, store, offer, serverNow };
  const change = (next: PlanChange | ((plan: Plan) => PlanChange)) => {
    setError('');
    store.update(next);
  };
  const quote = (code?: RideTierCode, step?: PlanStep) => {
    hideKeyboard();
    return run(() => askQuote(planning, code, step));
  };

  // The phone looks for the rider, who hasn't chosen a pickup: the one that shows may still change.
  const finding = pickup.locating && (plan.pickup === null || plan.pickupLocated);
  // A price waits for what decides it: the categories, what its filters need, and a pickup that is being found.
  const decided =
    offer.tiersCurrent &&
    (!plan.women || isKnown(service.women)) &&
    (!plan.scheduled || isKnown(service.schedule)) &&
    !finding;
  // A rider who went back to the places while the price had to wait isn't taken from there.
  const quoteDue = plan.autoQuote && plan.open && !plan.sheet && isPriced(plan) && decided && !busy;
  const quoteNow = useEffectEvent(() =>
    run(async () => {
      const missing = missingPlace(store.get());
      store.update({ autoQuote: false });
      const { step, tierCode } = store.get();
      // On the review the rider has chosen a ride. If it is no longer to be had, they read so, and don't get another one.
      if (!missing) return askQuote(planning, step === 'review' ? tierCode : undefined, step);
      store.update({ step: 'locations', field: missing.field });
      throw new Error(missing.text);
    }),
  );
  useEffect(() => {
    if (quoteDue) void quoteNow();
  }, [quoteDue]);

  const left = useRef(0);
  const leave = () => {
    left.current ||= Date.now();
  };
  const comeBack = () => {
    if (!active) return;
    if (left.current && Date.now() - left.current > awayFor) pickup.renew();
    left.current = 0;
  };
  useForeground(comeBack, leave);
  // Behind the page of a ride the planner waits as it does behind another app: its rider may be elsewhere afterwards.
  const showOrHide = useEffectEvent((shown: boolean) => (shown ? comeBack() : leave()));
  useEffect(() => showOrHide(active), [active]);

  // Nobody looks at the plan, and its pickup time can't be had any more. A plan that waits for a Security Check, or for
  // the answer to its order, keeps it: its rider then reads on the review that they missed it.
  const lapsed = useClockValue(() => {
    const { open, sheet, held } = store.get();
    const known = !open && !sheet && !held && !busy && offer.policy;
    return Boolean(known) && scheduleProblem(store.get(), offer, serverNow()) !== '';
  });
  useEffect(() => {
    if (lapsed) store.update(toNow);
  }, [store, lapsed]);

  const openLater = () =>
    run(async () => {
      if (store.get().rideShare) {
        throw new Error(
          'Scheduled Ride Share is not available yet. Turn off Ride Share before choosing Later.',
        );
      }
      store.update({ picked: null, sheet: 'schedule' });
    });
  useWish(active && props.scheduleWanted, () => {
    void openLater();
    props.onScheduleOpened?.();
  });

  useEffect(
    () => () => {
      // A price that is still on its way comes too late for a planner that is gone.
      store.update(dropQuote);
      if (!api.session) keepPlan(owner, store.get());
    },
    [api, owner, store],
  );

  // Messages lie over the home's map, and closing them leads back to it: no plan may cover either.
  useEffect(() => {
    if (!messagesOpen) return;
    const showMap = () => store.update({ open: false, sheet: null, check: null });
    showMap();
    return showMap;
  }, [store, messagesOpen]);

  const { data: account, error: unread } = service.security;
  const approved = account?.verified_identity === true && !unread;
  // Whoever was held back for a Security Check goes on where they were, unless they are planning again already.
  const goesOn = active && approved && plan.held && !plan.check && (plan.open || !plan.sheet);
  const goOn = useEffectEvent(() => store.update({ ...(plan.open ? null : toReview), held: false }));
  useEffect(() => {
    if (goesOn) goOn();
  }, [goesOn]);

  useEffect(() => {
    if (priceRefused) store.update(dropQuote);
  }, [store, priceRefused]);

  return {
    api,
    owner,
    plan,
    places,
    service,
    offer,
    tier,
    estimates,
    pickup,
    /** Quotes and pickups are judged by the service's clock. */
    serverNow,
    scheduleError: useClockValue(() => scheduleProblem(store.get(), offer, serverNow())),
    tripNotice: draft.notice,
    busy,
    error,
    /** The pickup is being found, and may become another one. */
    finding,
    /** The saved trip is back, or there is none. */
    ready: draft.checked,
    /** Nothing of the plan can be changed now. */
    locked: disabled || busy || !draft.checked,
    setError,
    run,
    change,
    /** For what a page finds out by itself, such as who may pay: the error that the rider is reading stays. */
    note: store.update,
    quote,

    /** Applies a choice that has a price of its own, or refuses it and says why. */
    choose: (choice: (plan: Plan) => PlanChange) =>
      run(async () => {
        store.update(choice);
        const now = store.get();
        const atRides = now.open && now.step === 'ride';
        store.update(atRides || wholeRoute(now) ? toPrice : toWhereTo);
      }),

    openLater,

    /** Asks for the phone's position as the pickup, and for leave to know it where that is missing. */
    async useMyLocation() {
      const { status } = await readPermission('location').catch(() => ({ status: 'denied' }));
      if (status === 'granted') void pickup.locate({ wanted: true });
      else store.update({ sheet: 'location' });
    },
    async allowLocation() {
      const { status, canAsk } = await readPermission('location');
      store.update({ sheet: null });
      // On the home this moves the map to the rider, and leaves a pickup that they chose as it is.
      if (status === 'granted' || canAsk)
        void pickup.locate({ wanted: plan.open && plan.field === 'pickup' });
      else await openAppSettings();
    },

    back() {
      if (busy) return;
      const next = stepBack(store.get());
      change(next);
      if (next.open !== false) return;
      service.recheck();
      if (account?.verified_identity) draft.forget();
    },

    /** From the rides on to the review, with a price that holds. */
    confirmRide: () =>
      run(async () => {
        const now = store.get();
        if (!tier || !offer.tiersCurrent) throw new Error('Choose an available ride before continuing.');
        if (quoteUsable(now, offer, serverNow())) store.update({ step: 'review' });
        else await askQuote(planning, now.tierCode, 'review');
      }),

    order: () =>
      run(async () => {
        try {
          await orderRide(planning, {
            onBook: props.onBook,
            onRideShare: props.onRideShare,
            async onCheck(value, at) {
              await draft.save();
              const kind = value.milestone_required ? 'milestone' : 'night';
              store.update({ check: { kind, value, at }, held: true });
            },
          });
        } catch (failure) {
          void service.security.refresh();
          throw failure;
        }
      }),
  };
}

/** In milliseconds: who was away for less, to read a message, is still where they were. */
const awayFor = 3 * 60_000;

const isKnown = ({ data, error }: { data?: unknown; error: string }) => data !== undefined || error !== '';
