import type { ReactNode } from 'react';
import { courierStatusLabel } from '../core/records/trip';
import { openPlace } from '../platform/links';
import { reportPosition, tryToReportPosition } from '../trip/reportPosition';
import type { TripReceipt } from '../trip/tripRecords';
import { Page } from '../ui/page/layout';
import { BookerBreakdownSteps, DriverBreakdownSteps } from './breakdownSteps';
import { CourierBar } from './CourierBar';
import { CourierBreakdownView } from './CourierBreakdownView';
import { sendCourierMutation } from './confirmation';
import { askCourierPin } from './courierPins';
import { type Breakdown, useBreakdown } from './useBreakdown';
import type { CourierTrip } from './useCourierTrip';
import { useShownPin } from './useShownPin';

type Props = {
  courier: CourierTrip;
  role: 'rider' | 'driver';
  active: boolean;
  car: ReactNode;
  onBack: () => void;
  onHelp?: () => void;
  onSafety: () => void;
  onCompleted?: (receipt: TripReceipt) => void;
};

/** The way back of a parcel whose vehicle broke down, and of the cash that was paid for it. */
export function CourierBreakdownScreen({ courier, role, active, car, onBack, onCompleted, ...on }: Props) {
  const { job, trip, action, access } = courier;
  const breakdown = useBreakdown(courier, active, onCompleted);
  const { record } = breakdown;
  const driver = role === 'driver';
  const { pickup_lat: lat, pickup_lng: lng } = job;
  const Steps = driver ? DriverSteps : BookerSteps;
  return (
    <Page
      header={
        <CourierBar
          title={courierStatusLabel(job, record ?? { breakdown_reported: true })}
          kind="COURIER BREAKDOWN"
          busy={action.busy}
          onBack={onBack}
        />
      }
    >
      <CourierBreakdownView
        {...on}
        job={job}
        record={record}
        driver={driver}
        busy={action.busy}
        failure={action.error}
        error={trip.error || breakdown.error || access.error}
        onPlace={
          driver && !record?.return_completed && lat != null && lng != null
            ? () => void action.run(() => openPlace({ lat, lng }))
            : undefined
        }
        onRefresh={() => void action.run(breakdown.refresh)}
      >
        {car}
        <Steps courier={courier} breakdown={breakdown} active={active} />
      </CourierBreakdownView>
    </Page>
  );
}

type StepsProps = { courier: CourierTrip; breakdown: Breakdown; active: boolean };

function DriverSteps({ courier: { api, job }, breakdown }: StepsProps) {
  const { record, entries, act } = breakdown;
  if (!record) return null;
  const path = `/v1/courier/driver/jobs/${encodeURIComponent(job.id)}`;
  const amount = record.cash_refund_due_cents ?? 0;
  const before = () => reportPosition(api);
  return (
    <DriverBreakdownSteps
      {...breakdown}
      record={record}
      onVerify={() =>
        act(async () => {
          try {
            await before();
            await api.request(`${path}/verify-breakdown-return`, 'POST', { pin: entries.pin });
          } finally {
            entries.type('');
          }
        })
      }
      onRefund={() =>
        act(() =>
          sendCourierMutation(api, {
            id: job.id,
            kind: 'breakdown-refund',
            values: { amount },
            path: `${path}/declare-breakdown-refund`,
            body: {
              expected_amount_cents: amount,
              cash_refunded: true,
              confirmation_version: 'VURO_COURIER_BREAKDOWN_REFUND_V1',
            },
            before: () => tryToReportPosition(api),
          }),
        )
      }
      onClose={() =>
        act(() => {
          breakdown.expectCompletion();
          return sendCourierMutation(api, {
            id: job.id,
            kind: 'breakdown-close',
            values: { refund: amount },
            path: `${path}/close-breakdown`,
            body: {},
            before,
          });
        })
      }
    />
  );
}

function BookerSteps({ courier: { api, job, action }, breakdown, active }: StepsProps) {
  const { record, act } = breakdown;
  const { value, expired, show } = useShownPin(job, 'breakdown', active && !record?.return_verified);
  if (!record) return null;
  const amount = record.cash_refund_due_cents ?? 0;
  return (
    <BookerBreakdownSteps
      {...breakdown}
      record={record}
      pin={value}
      expired={expired}
      onPin={() => void action.run(() => show(() => askCourierPin(api, job.id, 'breakdown')))}
      onReceived={() =>
        act(() =>
          sendCourierMutation(api, {
            id: job.id,
            kind: 'breakdown-refund-received',
            values: { amount },
            path: `/v1/courier/jobs/${encodeURIComponent(job.id)}/confirm-breakdown-refund`,
            body: {
              expected_amount_cents: amount,
              cash_received: true,
              confirmation_version: 'VURO_COURIER_BREAKDOWN_REFUND_RECEIVED_V1',
            },
          }),
        )
      }
    />
  );
}
