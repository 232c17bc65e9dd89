import { randomUUID } from 'node:crypto';
import { ask, carried, parcel } from '../e2e/service/parcelCourse.ts';
import { cancelling, driverAt, goOn, order, person, way } from '../e2e/service/rideCourse.ts';
import { makeFamily } from '../service/family/locals.ts';
import { putWalletRide } from '../service/family/walletRides.ts';
import { rideTerms } from '../service/money/cardRide.ts';
import { saveCard } from '../service/money/cards.ts';
import { cardAccount, move, walletOf } from '../service/money/ledger.ts';
import { payForMonth } from '../service/money/membership.ts';
import { openCheckin } from '../service/safety/checkins.ts';
import { addReply, answerCase, openCase } from '../service/support/cases.ts';
import { accept, offersOf } from '../service/trip/dispatch.ts';
import { cancelByRider } from '../service/trip/ending.ts';
import { sendMessage } from '../service/trip/messages.ts';
import { makeQuote } from '../service/trip/quotes.ts';
import type { User } from '../service/world.ts';
import { readPending, writePending } from '../src/app/riderShell/pendingBooking.ts';
import { ridesReader } from '../src/app/riderShell/riderRides.ts';
import { readAnswer } from '../src/core/answers.ts';
import type { Answer, ApiClient } from '../src/core/apiClient.ts';
import type { LocalStore } from '../src/core/localStore.ts';
import { readMe } from '../src/core/records/meProfile.ts';
import { sessionStore } from '../src/core/session.ts';
import { readCashStatus } from '../src/courier/cashStatus.ts';
import { readCourierJobDetails } from '../src/courier/details.ts';
import { courierConsent } from '../src/courier/fare.ts';
import { courierPreviewMatches, courierQuoteMatches } from '../src/courier/quote.ts';
import { dutyReader } from '../src/driver/duty/dutySnapshot.ts';
import { notificationsAnswer } from '../src/driver/inbox/notification.ts';
import { readCards } from '../src/driver/membership/cards/paymentCards.ts';
import { readHistory } from '../src/driver/membership/history/paymentHistory.ts';
import { readBilling, readMembership } from '../src/driver/membership/paymentRecords.ts';
import { onboardingState } from '../src/driver/onboarding/onboardingState.ts';
import { readOnboardingChecklist, readPortalAccount } from '../src/driver/portal/portalRecords.ts';
import { activeCheckinAnswer } from '../src/driver/safety/checkin.ts';
import { reviewAnswer } from '../src/driver/settings/deletion.ts';
import { readCases, readConversation } from '../src/driver/support/driverCase.ts';
import { readFarePreview } from '../src/driver/trip/driverSteps.ts';
import { readLiveMap } from '../src/maps/tripTracking.ts';
import { messagePreferences } from '../src/rider/account/messagePreferences.ts';
import { trackingPreferences } from '../src/rider/account/trackingPreferences.ts';
import { readActivityContexts } from '../src/rider/activity/activityContext.ts';
import { readRideEstimates } from '../src/rider/booking/rideEstimates.ts';
import { cardRemovalStore } from '../src/rider/cards/savedCards.ts';
import { readPaystackBilling } from '../src/rider/cards/savedCardsClient.ts';
import { readCourierPending, writeCourierPending } from '../src/rider/courier/pending.ts';
import { reviewCancellation } from '../src/rider/family/ending/endingReview.ts';
import { readFamilyRideReport } from '../src/rider/family/familyReport.ts';
import { readFamily } from '../src/rider/family/members/membership.ts';
import { readFamilyMonitor } from '../src/rider/family/monitor/monitor.ts';
import { readFarePermission, readTripFareReview } from '../src/rider/family/payments/farePermission.ts';
import { readFamilyPayment } from '../src/rider/family/payments/paymentChoice.ts';
import { readReservations } from '../src/rider/family/payments/reservations.ts';
import { readFamilyRules } from '../src/rider/family/payments/spendingRules.ts';
import { readFamilyWalletPayment } from '../src/rider/family/reports/walletRecord.ts';
import { validateRiderEstimate } from '../src/rider/payments/riderEstimate.ts';
import { readPromotions } from '../src/rider/promotions/promotions.ts';
import { readReferrals } from '../src/rider/promotions/referrals.ts';
import { readRideShareStored, writeRideShareStored } from '../src/rider/rideShare/rideSharePending.ts';
import { readRiderEligibility } from '../src/rider/security/riderEligibility.ts';
import { readCasePage } from '../src/rider/support/casePages.ts';
import { boundCaseDetail } from '../src/rider/support/supportModel.ts';
import { fundingStore } from '../src/rider/wallet/funding.ts';
import { ledgerRow, readableWallet } from '../src/rider/wallet/walletHome.ts';
import { createRiderWalletReader } from '../src/rider/wallet/walletReader.ts';
import { messagePage } from '../src/trip/chat/chatMessages.ts';
import { previewTermination } from '../src/trip/ending/termination.ts';
import { readJobPayment } from '../src/trip/payment.ts';
import { readPaystackTrip } from '../src/trip/paystackTrip.ts';
import { validateRideCatalogue } from '../src/trip/rideCatalogue.ts';
import { readJobDetail } from '../src/trip/tripRecords.ts';
import { createPhone, type Running } from './phone.ts';

type From = { api: ApiClient; store: LocalStore };
/** A reader as the apps use it, and the lists in its record of which an odd item costs only itself. */
export type Reader = { phone: Running; read: (from: From) => unknown; lists?: readonly string[] };

const signIn = async ({ email }: User) => {
  const app = createPhone().start();
  await app.api.login(email, '');
  return app;
};

/** People in the middle of their day, and all that their phones read. */
export async function openReaders(): Promise<Record<string, Reader>> {
  const driver = driverAt('odd', 1);
  for (const _ of [1, 2]) payForMonth(driver);
  const user = person('RIDER', 'odd');
  const [card] = ['4081', '1115'].map((last4) => saveCard(user.id, { brand: 'VISA', last4 }));
  const consent = {
    payment_method: 'CARD',
    payment_card_id: card?.id,
    payment_request_key: randomUUID(),
    payment_accepted: true,
    payment_terms_version: rideTerms,
  };
  move(cardAccount(card?.id ?? ''), walletOf(user), 5000, { entry_type: 'TOP_UP', description: 'Top-up' });
  for (const _ of [1, 2]) {
    const past = order(user);
    take(driver);
    while (past.job_status !== 'COMPLETED') goOn(past);
  }
  for (const _ of [1, 2]) {
    const past = order(user);
    cancelByRider(user, past, cancelling(past));
  }
  const job = order(user, { stops: [{ ...way, lat: -25.75, lng: 28.19, address: 'Burgers Park' }] }, consent);
  take(driver);
  for (const body of ['I am at the gate.', 'I have a red bag.']) {
    sendMessage(job, user, { client_id: randomUUID(), assignment_driver_id: driver.id, body });
  }
  const about = openCase(user, 'SUPPORT_CASE', { topic: 'LOST_PROPERTY', job_id: job.id }, 'My red bag');
  openCase(user, 'SUPPORT_CASE', { topic: 'FEEDBACK' }, 'Thank you');
  const worried = openCase(driver, 'SAFETY_CASE', { topic: 'SAFETY_CONCERN' }, 'I am being followed');
  openCase(driver, 'SAFETY_CASE', { topic: 'DRIVER_RATINGS' }, 'Three stars?');
  for (const each of [about, worried]) {
    answerCase(each, 'Where are you?');
    addReply(each, 'At the gate');
  }
  openCheckin(driver);
  const free = driverAt('odd', 2);
  order(person('RIDER', 'odd'));
  const parcels = carried('RECIPIENT');
  driverAt('elsewhere', 1);
  const guest = person('RIDER', 'elsewhere');
  const running = order(guest);
  while (running.job_status !== 'IN_PROGRESS') goOn(running);

  const mother = person('RIDER', 'elsewhere');
  const daughter = person('RIDER', 'elsewhere');
  const family = makeFamily(mother, 'Mokoena', [daughter], 50_000);
  const paid = putWalletRide(daughter, 'SETTLED').id;
  const reserved = putWalletRide(mother, 'RESERVED', { coming: true });
  const priced = makeQuote(mother, way);

  const [rider, busy, waiting, sender, under, parent] = [
    await signIn(user),
    await signIn(driver),
    await signIn(free),
    await signIn(parcels.booker),
    await signIn(guest),
    await signIn(mother),
  ];
  const owner = user.id;
  const activation = { request_id: randomUUID(), code: 'VURO10' };
  await rider.api.request('/v1/me/promotion-codes/activate', 'POST', activation);
  const { program } = await readReferrals(rider.api, owner);
  const asksForCode = { program_id: program?.id, terms_version: program?.terms_version };
  await rider.api.request('/v1/me/referrals/code', 'POST', { request_id: randomUUID(), ...asksForCode });
  const sides = { jobId: job.id, driverId: driver.id, role: 'rider' } as const;
  const tier = {
    code: 'ECONOMY',
    name: 'Economy',
    service_code: 'RIDE',
    max_passengers: 2,
    bookable: true,
  } as const;
  const asked = parcel('SENDER');
  const { preview } = ask(user, 'POST previews', '', asked);
  const body = { quote_id: randomUUID(), queue_mode: 'STANDARD', payment_method: 'CASH' };
  const request = { owner, requestId: randomUUID() };
  const removal = {
    ...request,
    expectedRevision: 1,
    cardIds: [randomUUID()],
    nextDefaultCardId: randomUUID(),
  };
  const topUp = { ...request, amountCents: 5000, cardId: randomUUID(), termsVersion: 'TERMS_1' };
  const place = { lat: -25.75, lng: 28.19, address: 'Burgers Park' };
  const plan = {
    ...{ pickup: place, destination: place, stops: [place], passengers: 1, rideShare: true },
    ...({ choice: 'QUIET', tierCode: 'COMFORT' } as const),
  };
  const courier = {
    ...{ fixed_quote_id: randomUUID(), request_id: randomUUID() },
    consent_version: 'VURO_COURIER_CASH_TEST_BOOKING_V1',
  } as const;
  await writePending(owner, { userId: owner, body }, rider.store);
  await writeCourierPending(owner, { userId: owner, body: courier }, rider.store);
  await writeRideShareStored(owner, { userId: owner, quoteId: randomUUID(), plan }, rider.store);
  await cardRemovalStore(owner, rider.store).savePending(removal);
  await fundingStore(owner, rider.store).savePending(topUp);
  await sessionStore('rider', rider.store).set(rider.api.session);

  const answer = (
    phone: Running,
    path: string,
    reader: (answer: Answer) => unknown,
    sent?: object,
  ): Reader => ({
    phone,
    read: async ({ api }) => reader(await api.request(path, sent ? 'POST' : 'GET', sent)),
  });
  const by = (phone: Running, read: Reader['read'], ...lists: string[]): Reader => ({ phone, read, lists });
  const reason = { reason_code: 'RIDER_REQUEST', reason: '' };

  return {
    estimates: answer(rider, '/v1/ride-estimates', readRideEstimates, {
      ...way,
      tier_codes: ['ECONOMY', 'XL'],
    }),
    quote: answer(rider, '/v1/quotes', ({ quote }) => validateRiderEstimate(quote, tier, 2), way),
    catalogue: answer(rider, '/v1/ride-catalogue', validateRideCatalogue),
    rides: by(rider, ({ api }) => ridesReader(api)(), 'jobs'),
    ride: answer(rider, `/v1/jobs/${job.id}`, readJobDetail),
    'live map': by(rider, ({ api }) => readLiveMap(api, job.id)),
    duty: by(busy, ({ api }) => dutyReader(api)(), 'jobs'),
    offer: by(waiting, ({ api }) => dutyReader(api)(), 'offers'),
    cancelling: by(rider, ({ api }) => previewTermination(api, job, 'rider', reason)),
    'ending early': by(under, ({ api }) => previewTermination(api, running, 'rider', reason)),
    fare: by(busy, ({ api }) => readFarePreview(api, job.id)),
    messages: answer(rider, `/v1/jobs/${job.id}/messages`, (page) => messagePage(page, sides)),
    wallet: by(rider, async ({ api }) => {
      const wallet = await createRiderWalletReader(api, owner)('');
      const rows = wallet.recent.data?.map(ledgerRow).map(({ id, amount }) => ({ id, amount }));
      return { ...readableWallet(wallet, ''), rows };
    }),
    cards: by(rider, async ({ api }) => (await readPaystackBilling(api)).cards),
    'card ride': by(rider, ({ api }) => readPaystackTrip(api, job.id)),
    payment: by(rider, ({ api }) => readJobPayment(api, job.id)),
    'parcel preview': answer(
      rider,
      '/v1/courier/previews',
      (found) => courierPreviewMatches(found.preview, asked) && found.preview,
      asked,
    ),
    'parcel quote': answer(
      rider,
      '/v1/courier/fixed-quotes',
      ({ quote }) => courierQuoteMatches(quote, preview) && quote,
      {
        request_id: randomUUID(),
        preview_id: preview.id,
        expected_amount_cents: preview.fare.total_cents,
        expected_return_fee_cents: preview.fare.return_terms.return_fee_cents,
        consent_version: courierConsent,
      },
    ),
    'parcel cash': answer(sender, `/v1/courier/jobs/${parcels.job.id}/cash-status`, (cash) =>
      readCashStatus(cash, parcels.job.id),
    ),
    parcel: answer(sender, `/v1/courier/jobs/${parcels.job.id}/details`, (details) =>
      readCourierJobDetails(details, parcels.job.id),
    ),
    'support cases': answer(rider, '/v1/support/cases?scope=OPEN', (page) =>
      readCasePage(page, owner, 'OPEN'),
    ),
    'support case': answer(rider, `/v1/support/cases/${about.id}`, (page) =>
      boundCaseDetail(page, owner, about.id),
    ),
    'driver’s cases': by(
      busy,
      async ({ api }) => ({ cases: readCases(await api.request('/v1/driver/support/cases')) }),
      'cases',
    ),
    'driver’s case': by(
      busy,
      async ({ api }) => readConversation(await api.request(`/v1/driver/support/cases/${worried.id}`)),
      'messages',
    ),
    'order categories': by(rider, ({ api }) => readActivityContexts(api, owner, [job.id])),
    eligibility: by(rider, ({ api }) => readRiderEligibility(api)),
    account: by(rider, ({ api }) => readMe(api)),
    'messages wanted': by(rider, ({ api }) => messagePreferences.read(api, owner)),
    'tracking allowed': by(rider, ({ api }) => trackingPreferences.read(api, owner)),
    promotions: by(rider, ({ api }) => readPromotions(api, owner)),
    referrals: by(rider, ({ api }) => readReferrals(api, owner)),
    onboarding: answer(busy, '/v1/driver/onboarding/state', onboardingState),
    office: by(busy, ({ api }) => readPortalAccount(api), 'documents'),
    checklist: by(busy, ({ api }) => readOnboardingChecklist(api), 'items'),
    billing: by(busy, ({ api }) => readBilling(api)),
    membership: by(busy, ({ api }) => readMembership(api)),
    'driver’s cards': by(busy, ({ api }) => readCards(api), 'cards'),
    'check-in': answer(busy, '/v1/driver/dezoruvov/checkin/active', (asked) =>
      readAnswer(activeCheckinAnswer, asked),
    ),
    notifications: by(
      busy,
      async ({ api }) =>
        readAnswer(notificationsAnswer, await api.request('/v1/driver/phase7/notifications')),
      'items',
    ),
    'account deletion': answer(busy, '/v1/driver/phase10/deletion/review', (review) =>
      readAnswer(reviewAnswer, review),
    ),
    'driver’s payments': by(busy, ({ api }) => readHistory(api, 'limit=25'), 'transactions'),

    families: by(parent, ({ api }) => readFamily(api, mother.id)),
    'rides of a family': by(parent, ({ api }) => readFamilyMonitor(api, mother.id, family.id)),
    'month of a family': by(parent, ({ api }) => readFamilyRideReport(api, mother.id, family.id)),
    'ride paid by a family': by(parent, ({ api }) => readFamilyWalletPayment(api, mother.id, paid)),
    'wallet of a family': by(parent, ({ api }) => readFamilyPayment(api, mother.id, family.id)),
    'spending rules': by(parent, ({ api }) => readFamilyRules(api, mother.id, family.id)),
    'reservation approval': by(parent, ({ api }) => readReservations(api, mother.id, family.id)),
    'fare permission': by(parent, ({ api }) => readFarePermission(api, mother.id, family.id)),
    'fare of a trip': by(parent, ({ api }) =>
      readTripFareReview(api, mother.id, {
        ...{ familyId: family.id, quoteId: priced.id, queue: 'STANDARD', scheduledPickup: null },
        amountCents: priced.standard_total_cents,
      }),
    ),
    'cancelling for a family': by(
      parent,
      async ({ api }) =>
        (await reviewCancellation({ api, owner: mother.id, jobId: reserved.id })).cancellation,
    ),

    session: by(rider, async ({ store }) => (await sessionStore('rider', store).get())?.user),
    'saved ride': by(rider, ({ store }) => readPending(owner, store)),
    'saved parcel': by(rider, ({ store }) => readCourierPending(owner, store)),
    'saved shared ride': by(rider, ({ store }) => readRideShareStored(owner, store)),
    'saved card removal': by(rider, ({ store }) => cardRemovalStore(owner, store).pending()),
    'saved top-up': by(rider, ({ store }) => fundingStore(owner, store).pending()),
  };
}

function take(driver: User) {
  accept(driver, offersOf(driver)[0]?.id ?? '');
}
