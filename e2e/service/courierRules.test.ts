/*
 * Plays parcel deliveries from booking to settlement against the service, and hands its answers to
 * the app's own courier functions, so a change on one side that the other can't follow fails here.
 * Tests act through ask, which takes a person and a request, or call the trip functions directly;
 * carried gives a parcel already under way, with to for the driver's requests and status for the
 * cash. Time moves through wait, and people in one area can meet, so tests pick areas with care.
 * This import stays first because modules are evaluated in import order.
 */
import './inMemory.ts';
import { randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import { reportBreakdown } from '../../service/courier/breakdown.ts';
import { endBySupport } from '../../service/courier/closing.ts';
import { revealPin } from '../../service/courier/handover.ts';
import { setTurn } from '../../service/courier/locals.ts';
import { dice } from '../../service/map/ground.ts';
import { approve } from '../../service/reviews.ts';
import { accept, offersOf } from '../../service/trip/dispatch.ts';
import { arrive, checkPin, complete, issuePin, setOut, start } from '../../service/trip/driving.ts';
import { goOffline, goOnline } from '../../service/trip/duty.ts';
import { cancelByRider, previewEnding, release } from '../../service/trip/ending.ts';
import { isActive } from '../../service/world.ts';
import { jobStatusLabel } from '../../src/core/records/trip.ts';
import { courierFlowEnabled } from '../../src/courier/access.ts';
import { breakdownReceipt } from '../../src/courier/breakdown.ts';
import { courierCanCloseUnpaidDelivery, courierReturnReceipt } from '../../src/courier/courierStatus.ts';
import { courierPreviewMatches, courierQuoteMatches } from '../../src/courier/quote.ts';
import { ask, book, carried, cash, parcel, pushesTo } from './parcelCourse.ts';
import { cancelling, door, driverAt, goOn, order, person, refusal, twice, wait } from './rideCourse.ts';

test('the app takes the price, the price stays, and a request that got lost books once', () => {
  const booker = person('RIDER', 'prices');
  // The service's answer gets the ok field added here, to have the shape that the app's check
  // takes.
  expect(courierFlowEnabled({ ok: true, ...ask(booker, 'GET test-access') })).toBe(true);
  const wanted = parcel('SENDER');
  const [first, second] = twice.map(() => ask(booker, 'POST previews', '', wanted).preview);
  expect(second).toEqual(first);
  expect(courierPreviewMatches(first, wanted)).toBe(true);

  const { preview, quote, body, job } = book(booker, 'RECIPIENT');
  expect(courierQuoteMatches(quote, preview)).toBe(true);
  // After an hour the quote has expired, yet the same body gives back the same job: a repeated
  // request is answered from the booking, not checked against the quote again.
  wait(3600);
  expect(ask(booker, 'POST bookings', '', body).job).toBe(job);
  // The quote belongs to its booker, so the same body from somebody else finds nothing.
  expect(refusal(() => ask(person('RIDER', 'prices'), 'POST bookings', '', body))).toBe(
    'COURIER_FIXED_QUOTE_NOT_FOUND',
  );
  expect(ask(booker, 'GET fixed-quotes/:id/booking-preview', quote.id)).toMatchObject({
    booking_allowed: false,
    quote_expired: true,
  });
});

test('cash is recorded once, with the amount that both saw, and the sender hears who has the parcel', async () => {
  const { booker, job, to, status } = carried('RECIPIENT');
  const total = job.quoted_total_cents;
  // Holds one request_id, so sending it twice is one request repeated.
  const paid = { request_id: randomUUID(), ...cash(total) };
  // The recipient pays at the door, so cash can't be recorded before the delivery PIN is verified.
  expect(refusal(() => to('confirm-cash', paid))).toBe('JOB_NOT_IN_PROGRESS');
  const { delivery_pin: pin } = ask(booker, 'POST jobs/:id/delivery-pin', job.id);
  // Listening starts before the delivery, so that its push is caught. The expected list has one
  // entry, which also proves that verifying twice sends one push.
  const toSender = pushesTo(booker);
  // Any fixed wrong PIN could happen to be the right one, so there are two to choose from.
  const wrong = pin === '000000' ? '000001' : '000000';
  expect(refusal(() => to('verify-delivery-pin', { pin: wrong }))).toBe('TRIP_PIN_INCORRECT');
  expect(ask(booker, 'POST jobs/:id/delivery-pin', job.id).delivery_pin).toBe(pin);
  for (const _ of twice) to('verify-delivery-pin', { pin });
  expect(await toSender()).toMatchObject([{ title: 'Your parcel was delivered', data: { job_id: job.id } }]);
  // One cent less than the fare is refused, and the full amount can still be recorded afterwards.
  expect(refusal(() => to('confirm-cash', cash(total - 1)))).toBe('COURIER_UNPAID_AMOUNT_MISMATCH');
  for (const _ of twice) to('confirm-cash', paid);
  // The amount is right, but without the earlier request_id this is a second payment, not a
  // repeat.
  expect(refusal(() => to('confirm-cash', cash(total)))).toBe('JOB_NOT_IN_PROGRESS');
  expect(status()).toMatchObject({ cash_received_cents: total, remaining_cash_due_cents: 0 });
  goOn(job);
  expect(courierReturnReceipt(job, status())).toMatchObject({
    outcome: 'DELIVERED',
    cashConfirmed: true,
    fare: total,
  });
});

/**
 * Builds what the driver confirms when closing or collecting a debt. The kind goes into the middle
 * of the version: UNPAID_RETURN ends as COURIER_UNPAID_RETURN_V1. The amount must be the one that
 * the service holds as unpaid.
 */
const closing = (expected_unpaid_cents: number, kind: string, more: object) => ({
  expected_unpaid_cents,
  confirmation_version: `VURO_COURIER_${kind}_V1`,
  ...more,
});

test('what stays unpaid closes the booker’s bookings until the driver has all of it', () => {
  const { booker, driver, job, to, status } = carried('SENDER');
  const { return_terms: back } = ask(booker, 'GET jobs/:id/details', job.id).fare;
  // The sender pays for this parcel and has done so, so the recipient can't have refused the cash.
  expect(refusal(() => to('failed-delivery', { reason: 'RECIPIENT_REFUSED_CASH' }))).toBe(
    'JOB_NOT_IN_PROGRESS',
  );
  to('failed-delivery', { reason: 'RECIPIENT_UNAVAILABLE' });
  // The parcel is on its way back, but the return fee falls due only when the return PIN is
  // verified. Until then the cash counts as complete.
  expect(status()).toMatchObject({ cash_receipt_confirmed: true, return_fee_due_cents: 0 });
  to('verify-return-pin', { pin: ask(booker, 'GET jobs/:id/return', job.id).return_pin });
  const fee = back.return_fee_cents;
  expect(status()).toMatchObject({ cash_receipt_confirmed: false, remaining_cash_due_cents: fee });

  to('close-return-unpaid', closing(fee, 'UNPAID_RETURN', { no_additional_cash_received: true }));
  expect(courierReturnReceipt(job, status())).toMatchObject({
    outcome: 'RETURNED_TO_SENDER',
    unpaidCents: fee,
    unpaidEarnings: back.return_driver_earnings_cents,
  });
  // The debt stops rides as well as parcels, since both go through the same booker.
  expect(refusal(() => book(booker, 'SENDER'))).toBe('BOOKER_UNPAID_COURIER_BALANCE');
  expect(refusal(() => order(booker))).toBe('BOOKER_UNPAID_COURIER_BALANCE');
  expect(ask(booker, 'GET booker-balance')).toMatchObject({
    booking_blocked: true,
    dues: [{ job_id: job.id, debt_kind: 'RETURN', amount_cents: fee }],
  });
  // Only this driver can say that the cash has come, so the account can't be deleted before.
  const leaving = () => ask(driver, 'GET driver/phase10/deletion/review').items.outstanding_payments.value;
  expect(leaving()).toBe('Cash for a parcel is still to come');

  // Three days later the debt still stands; time alone doesn't clear it.
  wait(3 * 86_400);
  goOnline(driver, { ...door, accuracy_meters: 5 });
  // The same request_id serves the refused try and both later ones, so a refusal must not use it
  // up.
  const late = { request_id: randomUUID(), ...closing(fee, 'LATE_CASH', { cash_received: true }) };
  expect(refusal(() => to('collect-return-debt', late))).toBe('COURIER_LATE_CASH_REQUIRES_OFF_DUTY');
  goOffline(driver);
  for (const _ of twice) to('collect-return-debt', late);
  // Fare and return fee are now both paid, so the receipt shows the total with return and the full
  // earnings.
  expect(courierReturnReceipt(job, status())).toMatchObject({
    cashConfirmed: true,
    fare: back.total_with_return_cents,
    earnings: back.total_driver_earnings_cents,
  });
  expect(leaving()).toBe('None');
  expect(order(booker).job_status).toBe('SEARCHING');
});

test('a parcel that comes back is told to its sender at once, and says so in every list', async () => {
  const { booker, driver, job, to } = carried('RECIPIENT');
  const toSender = pushesTo(booker);
  // Whether the second report is refused doesn't matter here; refusal takes either answer. What
  // counts is that the sender hears once.
  for (const _ of twice) refusal(() => to('failed-delivery', { reason: 'RECIPIENT_UNAVAILABLE' }));
  const news = await toSender();
  expect(news).toHaveLength(1);
  expect(news[0]?.body).toMatch(/needs the return PIN/);
  // Fetches both lists anew at each call and labels the first job in each, so booker and driver
  // must read the same words.
  const listed = () =>
    [ask(booker, 'GET rider/jobs'), ask(driver, 'GET driver/jobs')].map(({ jobs }) =>
      jobStatusLabel(jobs[0]),
    );
  expect(listed()).toEqual(['Returning to sender', 'Returning to sender']);
  to('verify-return-pin', { pin: ask(booker, 'GET jobs/:id/return', job.id).return_pin });
  expect(listed()).toEqual(['Return verified', 'Return verified']);
});

test('a delivered parcel for which nobody paid owes its fare, and no return', () => {
  const { booker, job, to, status } = carried('RECIPIENT');
  const total = job.quoted_total_cents;
  const close = () =>
    to('close-delivery-unpaid', closing(total, 'UNPAID_DELIVERY', { no_cash_received: true }));
  // Before the PIN is verified the parcel isn't delivered, so there is no unpaid delivery to
  // close.
  expect(refusal(close)).toBe('JOB_NOT_IN_PROGRESS');
  to('verify-delivery-pin', { pin: ask(booker, 'POST jobs/:id/delivery-pin', job.id).delivery_pin });
  const details = ask(booker, 'GET jobs/:id/details', job.id);
  expect(courierCanCloseUnpaidDelivery(job, status(), details)).toBe(true);
  // A delivered parcel can't simply be completed while its cash is open; it has to be paid or
  // closed as unpaid.
  expect(refusal(() => goOn(job))).toBe('JOB_NOT_IN_PROGRESS');
  expect(jobStatusLabel(ask(booker, 'GET rider/jobs').jobs[0])).toBe('Delivered · cash due');
  close();
  expect(courierReturnReceipt(job, status())).toMatchObject({ outcome: 'DELIVERED', unpaidCents: total });
  // No cash came in, so no earnings are recorded; the fare shows as unpaid on the receipt instead.
  expect(job.final_driver_earnings_cents).toBeNull();
});

test('a parcel that its driver holds is neither called off nor given up, but support can end it any time', async () => {
  // A new area keeps these two apart from the drivers and bookers of other tests.
  const area = randomUUID();
  const driver = driverAt(area, 1);
  const booker = person('RIDER', area);
  const { job } = book(booker, 'RECIPIENT');
  // The start PIN marks the handover: from then on the driver holds the parcel, and neither side
  // can end the job alone.
  while (!job.start_pin_verified_at) goOn(job);
  expect(refusal(() => cancelByRider(booker, job, cancelling(job)))).toBe('COURIER_SUPPORT_REQUIRED');
  expect(refusal(() => release(driver, job, cancelling(job)))).toBe('COURIER_SUPPORT_REQUIRED');
  goOn(job);
  const { delivery_pin } = ask(booker, 'POST jobs/:id/delivery-pin', job.id);
  // Five hours later the PIN is still the same, so a recipient who was told it early can use it.
  wait(5 * 3600);
  expect(ask(booker, 'POST jobs/:id/delivery-pin', job.id).delivery_pin).toBe(delivery_pin);
  const toSender = pushesTo(booker);
  reportBreakdown(job);
  endBySupport(job);
  // The breakdown is told before the end, so the order of the two calls above decides which push
  // is which.
  const [broken, ended] = await toSender();
  // The driver may not drive on: nobody waits at the door for this plate.
  expect(broken?.body).toMatch(/^VURO arranges the way back/);
  expect(ended).toMatchObject({ title: 'VURO ended your delivery', data: { job_id: job.id } });
  expect(job).toMatchObject({ job_status: 'CANCELLED', cancellation_fee_cents: 0 });
  expect(order(booker).job_status).toBe('SEARCHING');
});

test('after a breakdown nobody pays, and both say that the cash went back', () => {
  const { booker, driver, job, to } = carried('SENDER');
  const refund = job.quoted_total_cents;
  const record = () => ask(booker, 'GET jobs/:id/breakdown', job.id);
  const amount = { expected_amount_cents: refund };
  const version = { confirmation_version: 'VURO_COURIER_BREAKDOWN_V1' };
  // Each step here opens the next: report, return by PIN, the driver's word on the refund, the
  // booker's, then closing.
  to('report-breakdown', { breakdown_reported: true, ...version });
  to('verify-breakdown-return', {
    pin: ask(booker, 'GET jobs/:id/breakdown/return-pin', job.id).return_pin,
  });
  expect(refusal(() => to('close-breakdown'))).toBe('COURIER_BOOKER_REFUND_CONFIRMATION_REQUIRED');
  to('declare-breakdown-refund', {
    ...amount,
    cash_refunded: true,
    confirmation_version: 'VURO_COURIER_BREAKDOWN_REFUND_V1',
  });
  // The driver's word alone moves no money in the record: the refunded amount stays 0 until the
  // booker confirms.
  expect(record()).toMatchObject({ refund_declared: true, cash_refunded_cents: 0 });
  expect(refusal(() => to('close-breakdown'))).toBe('COURIER_BOOKER_REFUND_CONFIRMATION_REQUIRED');
  ask(booker, 'POST jobs/:id/confirm-breakdown-refund', job.id, {
    request_id: randomUUID(),
    ...amount,
    cash_received: true,
    confirmation_version: 'VURO_COURIER_BREAKDOWN_REFUND_RECEIVED_V1',
  });
  to('close-breakdown');
  expect(record()).toMatchObject({ cash_refunded_cents: refund, net_cash_collected_cents: 0 });
  // The job ends as COMPLETED, not cancelled, but at a price of 0 and without earnings, because
  // all the cash went back.
  expect(job).toMatchObject({
    job_status: 'COMPLETED',
    final_total_cents: 0,
    final_driver_earnings_cents: 0,
  });

  // The car is looked at before it goes anywhere else.
  const there = { ...door, accuracy_meters: 5 };
  // The check is made on going online, so the driver goes off duty first. Here refusal gives
  // 'done' when nothing was refused.
  goOffline(driver);
  expect(refusal(() => goOnline(driver, there))).toBe('COURIER_BREAKDOWN_VEHICLE_REVIEW_REQUIRED');
  approve(driver, 'broken-down-vehicle');
  expect(refusal(() => goOnline(driver, there))).toBe('done');
});

test('somebody carries the parcel of a sender who is alone, whatever comes of it', () => {
  // Pairs what the simulated people do with the cash status that must come of it; without a turn
  // the delivery goes well.
  const ends = [
    [undefined, { delivery_completed: true, settlement_status: 'DIRECT_POSTED' }],
    ['absent', { return_completed: true, settlement_status: 'DIRECT_POSTED' }],
    ['unpaid', { delivered_unpaid: true }],
    ['breakdown', { breakdown_reported: true }],
  ] as const;
  for (const [turn, end] of ends) {
    const booker = person('RIDER', null);
    const { job } = book(booker, 'RECIPIENT');
    if (turn) setTurn(job, turn);
    // Gives the job at most 40 steps of 20 seconds, 800 in all. A job still open after that isn't
    // caught here but by the status check below.
    for (let minute = 0; minute < 40 && isActive(job); minute += 1) {
      wait(20);
      if (job.job_status === 'DRIVER_ARRIVED') issuePin(job);
      // All three PINs are tried at each step, since the turn decides which handover the parcel is
      // heading for.
      if (job.job_status === 'IN_PROGRESS')
        for (const handover of ['delivery', 'return', 'breakdown'] as const) revealPin(job, handover);
    }
    expect(ask(booker, 'GET jobs/:id/cash-status', job.id)).toMatchObject(end);
    // Even the unpaid course must free its booker within 200 seconds, because no real driver is
    // there to report the cash.
    wait(200);
    expect(ask(booker, 'GET booker-balance').booking_blocked).toBe(false);
  }
});

test('a driver who is alone is asked to carry a parcel, and told its PINs', () => {
  // Nobody else has been in the app for a while.
  wait(700);
  const driver = driverAt(null, 1);
  const earlier = order(person('RIDER', 'earlier'));
  // Turns the order into a ride that this driver has finished, without driving it.
  Object.assign(earlier, { driver_user_id: driver.id, job_status: 'COMPLETED' });
  // The PIN stands in the name shown to the driver, and the result is undefined until it does.
  // This and to use job, which is declared further down, so calling either before the offer is
  // accepted would throw.
  const told = (of: 'sender' | 'recipient') =>
    /PIN (\d+)/.exec(ask(driver, 'GET jobs/:id/details', job.id).details[`${of}_name`])?.[1];
  const to = (name: string, json: object) =>
    ask(driver, `POST driver/jobs/:id/${name}`, job.id, { request_id: randomUUID(), ...json });
  wait(15);
  const job = accept(driver, offersOf(driver)[0]?.id ?? '');
  expect(job.service_code).toBe('SEND');
  setOut(job);
  // Tries to arrive once a minute, for at most 20 minutes, because arriving is refused until the
  // driver is there.
  for (let minute = 0; minute < 20 && refusal(() => arrive(driver, job)) !== 'done'; minute += 1) wait(60);
  wait(10);
  checkPin(job, told('sender'));
  const paid = cash(job.quoted_total_cents);
  // The test doesn't know who pays, so it finds out by trying: cash is accepted before the start
  // if the sender pays. Otherwise the same payment goes in after delivery.
  const senderPays = refusal(() => to('confirm-cash', paid)) === 'done';
  start(job);
  for (let minute = 0; minute < 20 && !told('recipient'); minute += 1) wait(60);
  to('verify-delivery-pin', { pin: told('recipient') });
  if (!senderPays) to('confirm-cash', paid);
  complete(driver, job);
  expect(job.job_status).toBe('COMPLETED');
});

test('whatever people do in whatever order, a parcel is somewhere and its money is settled', () => {
  // The courses draw their choices from these dice, started with the same number each run. More or
  // fewer draws, or a longer list of acts, shift all later choices.
  const random = dice(11);
  // Needs a number from 0 up to but not including 1 and a list that isn't empty. With two entries,
  // 0.4 gives the first and 0.6 the second.
  const pick = <T>(list: readonly T[]) => list[Math.floor(random() * list.length)] as T;
  const ends = new Set<string>();
  for (let course = 0; course < 150; course += 1) {
    const { driver, booker, job, to, status } = carried(pick(['SENDER', 'RECIPIENT']));
    const agreed = job.quoted_total_cents;
    const details = ask(booker, 'GET jobs/:id/details', job.id);
    const { total_with_return_cents } = details.fare.return_terms;
    const version = (kind: string, more: object) => ({
      confirmation_version: `VURO_COURIER_${kind}_V1`,
      ...more,
    });
    for (let act = 0; act < 80; act += 1) {
      // Kept from before the act, to compare with the state after it. Within this loop the name
      // hides the imported cash helper.
      const cash = status();
      // All four amounts are plausible at some point, so a request is at times right and at times
      // asks for money that isn't due.
      const due = pick([cash.remaining_cash_due_cents, cash.unpaid_cents, agreed, total_with_return_cents]);
      const paid = { cash_received: true, expected_amount_cents: due, expected_unpaid_cents: due };
      // The acts are closures, so building the list does nothing; the one picked runs, and any PIN
      // it needs is fetched then.
      const acts = [
        () =>
          to('verify-delivery-pin', { pin: ask(booker, 'POST jobs/:id/delivery-pin', job.id).delivery_pin }),
        () => to('verify-return-pin', { pin: ask(booker, 'GET jobs/:id/return', job.id).return_pin }),
        () =>
          to('verify-breakdown-return', {
            pin: ask(booker, 'GET jobs/:id/breakdown/return-pin', job.id).return_pin,
          }),
        () => to('failed-delivery', { reason: pick(['RECIPIENT_UNAVAILABLE', 'RECIPIENT_REFUSED_CASH']) }),
        () => to('confirm-cash', version('CASH_RECEIPT', paid)),
        () =>
          to(
            'confirm-return-cash',
            version('RETURN_CASH', {
              ...paid,
              expected_total_cents: cash.amount_cents,
              cash_received_cents: due,
            }),
          ),
        () => to('close-delivery-unpaid', version('UNPAID_DELIVERY', { ...paid, no_cash_received: true })),
        () =>
          to('close-return-unpaid', version('UNPAID_RETURN', { ...paid, no_additional_cash_received: true })),
        () => to('collect-delivery-debt', version('LATE_DELIVERY_CASH', paid)),
        () => to('collect-return-debt', version('LATE_CASH', paid)),
        () => random() < 0.2 && to('report-breakdown', version('BREAKDOWN', { breakdown_reported: true })),
        () => to('declare-breakdown-refund', version('BREAKDOWN_REFUND', { ...paid, cash_refunded: true })),
        () =>
          ask(booker, 'POST jobs/:id/confirm-breakdown-refund', job.id, {
            request_id: randomUUID(),
            ...version('BREAKDOWN_REFUND_RECEIVED', paid),
          }),
        () => to('close-breakdown'),
        () => complete(driver, job),
        () => goOffline(driver),
        () => cancelByRider(booker, job, cancelling(job)),
        () => release(driver, job, { reason_code: 'VEHICLE_ISSUE' }),
        () => previewEnding(job, { reason_code: 'RIDER_REQUEST' }),
      ];
      // Many acts don't fit the moment and are refused. The checks below run either way, as a
      // refused act must leave the money in order too.
      refusal(pick(acts));

      const now = status();
      const broken = now.breakdown_reported && ask(driver, 'GET jobs/:id/breakdown', job.id);
      // A breakdown has a receipt of its own, built from its record; without one the cash status
      // is enough.
      const receipt = broken ? breakdownReceipt(job, broken) : courierReturnReceipt(job, now);
      // Four rules hold after each act. Cash received is nothing, the fare or the fare with
      // return, with no part payments. A job that isn't active has a receipt. Cash received
      // doesn't fall, even with a refund. Recorded earnings are those of the receipt less the
      // unpaid part: 5000 with 2000 unpaid must give 3000, and without a receipt, 0.
      const wrong = [
        ...([0, agreed, total_with_return_cents].includes(now.cash_received_cents) ? [] : ['cash']),
        ...(isActive(job) || receipt ? [] : ['receipt']),
        ...(now.cash_received_cents < cash.cash_received_cents ? ['lost money'] : []),
        ...((job.final_driver_earnings_cents ?? 0) ===
        (receipt ? receipt.earnings - (receipt.unpaidEarnings ?? 0) : 0)
          ? []
          : ['earnings']),
      ];
      // Course and act say where to stop when following a failure, since the dice lead there
      // again.
      if (wrong.length) throw new Error(`Course ${course}, act ${act}: ${wrong} ${JSON.stringify(now)}`);
      if (receipt) ends.add(`${receipt.outcome} ${receipt.unpaidCents ? 'unpaid' : 'settled'}`);
    }
  }
  // The list must match exactly: each of the five ends has to come up in some course, and a
  // breakdown that leaves something unpaid in none.
  expect([...ends].sort()).toEqual([
    'BREAKDOWN_RETURNED settled',
    'DELIVERED settled',
    'DELIVERED unpaid',
    'RETURNED_TO_SENDER settled',
    'RETURNED_TO_SENDER unpaid',
  ]);
});
