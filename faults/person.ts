/*
 * Acts as a rider who books rides, parcels and shared rides, and keeps a record of what the app
 * said became of them. A booking gets its price straight from the service's own code, adds an
 * order to the caller's `orders` with `told` at 'nothing', and then submits through the saved
 * requests. The outcome comes back by another way: a subscriber compares successive states of the
 * home and finds the order by its quote. So the order has to be in the list before the request is
 * submitted.
 */
import { randomUUID } from 'node:crypto';
import { ask, parcel } from '../e2e/service/parcelCourse.ts';
import { way } from '../e2e/service/rideCourse.ts';
import { ownFamily } from '../service/family/families.ts';
import { type Card, cardsOf } from '../service/money/cards.ts';
import { makeQuote } from '../service/trip/quotes.ts';
import type { User } from '../service/world.ts';
import { ridesReader } from '../src/app/riderShell/riderRides.ts';
import { createSavedRequests } from '../src/app/riderShell/savedRequests.ts';
import { familyHistoryConsent, isFamilyBooking } from '../src/rider/family/familyBooking.ts';
import { closeFamilyBooking } from '../src/rider/family/familyOutcome.ts';
import { PAYSTACK_TRIP_CONSENT_VERSION } from '../src/rider/payments/ridePayment.ts';
import type { Running } from './phone.ts';
import { openSharedRide, priceToShare, sharedPlan } from './sharedRide.ts';

/** Something that a person agreed to, at the price on show, and what the app then said of it. */
export type Order = {
  rider: User;
  quote: string;
  cents: number;
  card?: Card | undefined;
  shared?: boolean;
  told: 'nothing' | 'booked' | 'not booked';
};

/** A rider's home, as it is while that rider is signed in. */
export function openHome(app: Running, rider: User, orders: Order[]) {
  const { api, store } = app;
  const read = ridesReader(api);
  const home = createSavedRequests({
    api,
    owner: rider.id,
    store,
    refresh: {
      // A failed read becomes undefined, so a broken line doesn't make this refresh reject.
      rides: () => read().catch(() => undefined),
      availability: async () => undefined,
      balance: async () => undefined,
    },
    tell: () => {},
    onOrder: () => {},
  });

  // A settled request is gone from the new state, so its quote can be read only from the state
  // before.
  let before = home.get();
  home.subscribe((now) => {
    // Once the app has ended, `told` stays as it was.
    if (!app.isRunning()) return;
    for (const kind of ['ride', 'courier'] as const) {
      // With no saved request, Object(undefined) gives {}, whose quote is undefined and matches no
      // order. A ride's body has `quote_id`, a parcel's `fixed_quote_id`.
      const body = Object(before[kind]?.body);
      const order = orders.find(({ quote }) => quote === (body.quote_id ?? body.fixed_quote_id));
      // Trips are compared by identity. If the ride for quote q1 disappears while `trip` becomes
      // another object, q1 is 'booked'; if `trip` is the same or empty, it is 'not booked'.
      if (order && !now[kind]) order.told = now.trip && now.trip !== before.trip ? 'booked' : 'not booked';
    }
    const shared = orders.find(({ quote }) => quote === before.share?.quoteId);
    // A share counts as booked while it is still there, as soon as it has a `requestId`. If it
    // disappears later, this turns 'booked' into 'not booked'.
    if (shared && !now.share) shared.told = 'not booked';
    else if (shared && now.share?.requestId) shared.told = 'booked';
    // Has to come last, as the comparisons above need the old state.
    before = now;
  });

  const agree = (quote: string, cents: number, card?: Card) => {
    orders.push({ rider, quote, cents, card, told: 'nothing' });
  };

  const sharedRide = openSharedRide(app, home);
  return {
    home,
    sharedRide,
    close() {
      home.close();
      sharedRide.close();
    },
    async bookRide(how: 'cash' | 'card' | 'family') {
      const quote = makeQuote(rider, way);
      // A rider without cards who asks for 'card' gets undefined here, and so pays in cash like
      // the others.
      const [card] = how === 'card' ? cardsOf(rider) : [];
      agree(quote.id, quote.standard_total_cents, card);
      await home.submitRide({
        quote_id: quote.id,
        queue_mode: 'STANDARD',
        payment_method: card ? 'CARD' : 'CASH',
        ...(card && {
          payment_card_id: card.id,
          payment_request_key: randomUUID(),
          payment_accepted: true,
          payment_terms_version: PAYSTACK_TRIP_CONSENT_VERSION,
        }),
        ...(how === 'family' && {
          family_id: ownFamily(rider)?.id,
          family_consent_version: familyHistoryConsent,
          family_sharing_confirmed: true,
        }),
      });
    },
    async sendParcel() {
      const { preview } = ask(rider, 'POST previews', '', parcel('SENDER'));
      const { quote } = ask(rider, 'POST fixed-quotes', '', {
        request_id: randomUUID(),
        preview_id: preview.id,
        expected_amount_cents: preview.fare.total_cents,
        expected_return_fee_cents: preview.fare.return_terms.return_fee_cents,
        consent_version: 'VURO_COURIER_FIXED_FARE_RETURN_V1',
      });
      agree(quote.id, preview.fare.total_cents);
      await home.submitCourier({
        fixed_quote_id: quote.id,
        request_id: randomUUID(),
        consent_version: 'VURO_COURIER_CASH_TEST_BOOKING_V1',
      });
    },
    async shareRide() {
      const { id, standard_total_cents: cents } = priceToShare(rider);
      // Added directly, since `agree` doesn't set `shared`.
      orders.push({ rider, quote: id, cents, shared: true, told: 'nothing' });
      await home.submitRideShare(id, sharedPlan);
    },
    leaveSharedRide: async () => sharedRide.leave(),
    /** What was asked for in a family's name is closed by the service alone. */
    async closeRequest() {
      const { ride } = home.get();
      if (ride && isFamilyBooking(ride.body))
        await home.resolveFamilyBooking(await closeFamilyBooking(api, rider.id, ride.body));
    },
    /** What the page of a saved request offers. */
    async find() {
      sharedRide.goOn();
      // Without a saved ride this turns to the parcel, even if none is saved.
      await (home.get().ride ? home.recoverRide() : home.recoverCourier());
    },
    async retry() {
      const { ride, courier } = home.get();
      // Sends the saved body again with its old quote and payment key, and adds no order, so the
      // outcome goes to the first one.
      if (ride) await home.submitRide(ride.body);
      else if (courier) await home.submitCourier(courier.body);
    },
  };
}
export type Home = ReturnType<typeof openHome>;
