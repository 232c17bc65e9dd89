import { beginAct } from '../core/act';
import { wasLost } from '../core/apiError';
import { reportPosition, tryToReportPosition } from '../trip/reportPosition';
import { type CourierMutationKind, sendCourierMutation } from './confirmation';
import { courierCanCloseUnpaidDelivery } from './courierStatus';
import { cashDue, type FailureReason } from './driverDelivery';
import { type CourierTrip, standing } from './useCourierTrip';

/** The driver's steps with a parcel. Each needs a screen that is up to date, and then reads the delivery again. */
export function useDriverDelivery(courier: CourierTrip) {
  const { api, job, action, access, cash: poll, entries, returning, fresh, current, refresh } = courier;
  const cash = poll.data;
  const parcel = courier.details.data;
  const id = encodeURIComponent(job.id);
  const ride = `/v1/driver/jobs/${id}`;
  const delivery = `/v1/courier/driver/jobs/${id}`;
  const due = cashDue(job, cash, parcel);
  const flags = access.data;
  const switchedOn = access.fresh && flags?.ok === true;
  const may = {
    closeDelivery: switchedOn && flags.unpaid_delivery_closure_enabled === true,
    // A driver at the sender's door can finish even while the courier service is switched off.
    closeReturn: !access.error && flags?.unpaid_closure_enabled === true,
    recordLate:
      switchedOn &&
      (cash?.delivered_unpaid
        ? flags.late_delivery_cash_collection_enabled
        : flags.late_cash_collection_enabled) === true,
    reportBreakdown: current && flags?.breakdown_actions_enabled === true,
  };

  const act = (
    step: () => Promise<unknown>,
    allowed = current,
    refusal = 'Refresh the Courier status before taking an action.',
  ) =>
    void action.run(async () => {
      if (!allowed) throw new Error(refusal);
      const failure = await step().then(
        () => null,
        (error: unknown) => error,
      );
      const [now, parcelNow = parcel, cashNow = cash] = await refresh();
      const moved = standing(now?.job ?? job, parcelNow, cashNow) !== standing(job, parcel, cash);
      const lost = wasLost(failure);
      // If the delivery has moved on, the step worked, and only its answer got lost.
      if (failure && !(lost && moved)) throw failure;
    });

  const report = () => reportPosition(api);
  /** The backend checks where the driver is: an arrival, say, has to be reported at the door. */
  const send = async (path: string, body: object = {}) => {
    const { check } = beginAct(api);
    await report();
    check();
    return api.request(path, 'POST', body);
  };
  const confirm = <K extends CourierMutationKind>(
    kind: K,
    values: Parameters<typeof sendCourierMutation<K>>[1]['values'],
    path: string,
    body: object,
    before: () => Promise<unknown> = () => tryToReportPosition(api),
  ) => sendCourierMutation(api, { id: job.id, kind, values, path: `${delivery}/${path}`, body, before });

  return {
    due,
    may,
    canCloseDelivery: courierCanCloseUnpaidDelivery(job, cash, parcel),
    setOut: () => act(() => send(`${ride}/en-route`)),
    arrive: () => act(() => send(`${ride}/arrived`)),
    start: () => act(() => send(`${ride}/start`)),

    checkPin: () =>
      act(async () => {
        const paths = {
          pickup: `${ride}/verify-pin`,
          delivery: `${delivery}/verify-delivery-pin`,
          return: `${delivery}/verify-return-pin`,
        };
        try {
          await send(paths[courier.pin.kind], { pin: entries.pin });
        } finally {
          entries.type('');
        }
      }),

    receiveCash: () =>
      act(async () => {
        if (!cash || !due || entries.ticked !== 'cash')
          throw new Error('Confirm only the cash you have actually received.');
        const { amount } = due;
        const total = cash.amount_cents;
        if (!amount || !total) throw new Error('Refresh the cash amount first.');
        if (returning) {
          await confirm('return-cash', { amount, total }, 'confirm-return-cash', {
            expected_total_cents: total,
            cash_received_cents: amount,
            cash_received: true,
            confirmation_version: 'VURO_COURIER_RETURN_CASH_V1',
          });
        } else {
          await confirm('cash', { amount, total }, 'confirm-cash', {
            expected_amount_cents: amount,
            cash_received: true,
            confirmation_version: 'VURO_COURIER_CASH_RECEIPT_V1',
          });
        }
        entries.tick('cash', false);
      }),

    complete: () =>
      act(async () => {
        courier.expectCompletion();
        const { check } = beginAct(api);
        await report();
        const now = await poll.refresh();
        if (!now?.cash_receipt_confirmed || now.amount_cents !== cash?.amount_cents)
          throw new Error('Refresh the cash amount before completing.');
        const { can_complete } = await api.request(`/v1/jobs/${id}/fare-preview`);
        if (can_complete !== true)
          throw new Error('Pickup, handover and cash confirmation must be complete.');
        check();
        await api.request(`${ride}/complete`, 'POST', {});
      }),

    fail: (reason: FailureReason, onFailed: () => void) =>
      act(async () => {
        await confirm('failure', { reason }, 'failed-delivery', { reason }, report);
        onFailed();
      }),

    closeUnpaidDelivery: () =>
      act(
        () => {
          const amount = cash?.amount_cents ?? 0;
          courier.expectCompletion();
          return confirm('unpaid-delivery', { amount }, 'close-delivery-unpaid', {
            expected_unpaid_cents: amount,
            no_cash_received: true,
            confirmation_version: 'VURO_COURIER_UNPAID_DELIVERY_V1',
          });
        },
        current && may.closeDelivery && courierCanCloseUnpaidDelivery(job, cash, parcel),
        'Refresh the verified delivery and unpaid amount first.',
      ),

    closeUnpaidReturn: () => {
      const amount = cash?.remaining_cash_due_cents ?? 0;
      act(
        () => {
          courier.expectCompletion();
          return confirm('unpaid-return', { amount }, 'close-return-unpaid', {
            expected_unpaid_cents: amount,
            no_additional_cash_received: true,
            confirmation_version: 'VURO_COURIER_UNPAID_RETURN_V1',
          });
        },
        fresh && may.closeReturn && amount > 0,
        'Refresh the unpaid return first.',
      );
    },

    recordLateCash: () => {
      const amount = cash?.unpaid_cents ?? 0;
      const [path, confirmation_version] = cash?.delivered_unpaid
        ? ['collect-delivery-debt', 'VURO_COURIER_LATE_DELIVERY_CASH_V1']
        : ['collect-return-debt', 'VURO_COURIER_LATE_CASH_V1'];
      const body = { expected_unpaid_cents: amount, cash_received: true, confirmation_version };
      act(
        async () => {
          // The driver is off duty: where they are is nobody's business.
          await confirm('late-cash', { amount }, path, body, async () => undefined);
          entries.tick('late-cash', false);
        },
        fresh && may.recordLate && amount > 0,
        'Refresh the remaining balance first.',
      );
    },

    reportBreakdown: () =>
      act(
        () =>
          confirm('report-breakdown', { reason: 'VEHICLE_BREAKDOWN' }, 'report-breakdown', {
            breakdown_reported: true,
            confirmation_version: 'VURO_COURIER_BREAKDOWN_V1',
          }),
        may.reportBreakdown,
      ),
  };
}
export type DriverDelivery = ReturnType<typeof useDriverDelivery>;
