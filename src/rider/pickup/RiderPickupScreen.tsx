import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { canCancel, isActive } from '../../core/records/trip';
import { useAction } from '../../core/useAction';
import { callHelp } from '../../platform/links';
import { TripMessages } from '../../trip/chat/TripMessages';
import { useUnread } from '../../trip/chat/useUnread';
import { StopRequestCard } from '../../trip/StopRequestCard';
import { safetyRide } from '../../trip/safetyRide';
import type { JobDetail } from '../../trip/tripRecords';
import { useStopRequest } from '../../trip/useStopRequest';
import type { RiderTripProps } from '../../trip/useTripHelp';
import { Txt } from '../../ui/base/Txt';
import { PlanScreen } from '../../ui/kits/PlanScreen';
import { PlanProblem } from '../../ui/kits/planKit';
import { Layer } from '../../ui/layers/Layer';
import { useBack } from '../../ui/layers/useBack';
import { FamilyWalletPaymentBody } from '../family/reports/FamilyWalletPayment';
import { RiderPaystackRefundCard } from '../payments/RiderPaystackRefundCard';
import type { CardRide } from '../payments/useCardRide';
import { RiderVerificationSheet } from '../security/RiderVerificationSheet';
import { RiderTripHelp } from '../support/RiderTripHelp';
import { runEnding } from './FailedEnding';
import { JourneyMap } from './JourneyMap';
import { reconnectingTitle } from './pickupRules';
import { RideDetailsPage } from './RideDetailsPage';
import { RiderEndingCard } from './RiderEndingCard';
import type { StageHandle } from './RiderPickupStage';
import { RiderPickupView } from './RiderPickupView';
import { RiderSafetyCancelled, SafetyReportPending } from './RiderSafetyCancelled';
import { useRidePreference } from './useRidePreference';
import { type RiderPickup, useImmersive, useRiderPickup } from './useRiderPickup';

/** A rider's ride from the request until the driver has checked the PIN. */
export const RiderPickupScreen = (props: RiderTripProps) =>
  props.trip.data ? <Pickup {...props} detail={props.trip.data} /> : null;

function Pickup(props: RiderTripProps & { detail: JobDetail }) {
  const { api, trip, help, active = true, initialDetails = false, onBack } = props;
  const action = useAction();
  const stage = useRef<StageHandle>(null);
  const pickup = useRiderPickup({ ...props, action, stage });
  const { job, stops, phase, stale, live, safety, report, on } = pickup;
  const preference = useRidePreference(api, job, trip.refresh);
  /** "payment" is the details, on their way to the card payment among them. */
  const [page, setPage] = useState<'details' | 'payment' | 'cancel' | null>(
    initialDetails ? 'details' : null,
  );
  const title = page === 'cancel' ? 'Cancel this request?' : 'Ride details';
  const [chatting, setChatting] = useState(false);
  const unread = useUnread(trip, { role: 'rider', open: chatting });
  const [checking, setChecking] = useState(false);
  const request = useStopRequest({
    api,
    job,
    stops,
    role: 'rider',
    action,
    statusStale: stale,
    onChanged: pickup.refresh,
  });
  const keepStop = useEffectEvent(props.newStop[1]);
  useEffect(() => keepStop(request.place), [request.place]);
  if (!active && page) setPage(null);
  if (page === 'cancel' && !canCancel(job)) setPage(null);
  // A rider who has just agreed to pay again waits for a driver now. Behind the details they would miss who comes.
  const { unpaid } = pickup;
  const [wasUnpaid, setWasUnpaid] = useState(unpaid);
  if (wasUnpaid !== unpaid) {
    setWasUnpaid(unpaid);
    if (!unpaid && page === 'details') setPage(null);
  }
  if (chatting && !(active && pickup.assigned)) setChatting(false);
  // The chat with the last driver, and the errors from their time, aren't for the next.
  const [met, setMet] = useState(job.driver_user_id);
  if (met !== job.driver_user_id) {
    setMet(job.driver_user_id);
    setChatting(false);
    action.setError('');
    report.setError('');
  }

  useImmersive(active, props.onImmersiveChange);
  const back = () => {
    if (!isActive(job) || !stage.current?.collapseExpanded()) onBack();
  };
  useBack(() => active && back());

  const openHelp = () => help.setOpen(true);
  const openSafety = () => {
    setPage(null);
    help.setOpen(false);
    safetyRide.set(job.id);
  };
  const closePage = () => setPage(null);
  const helpPage = (
    <RiderTripHelp
      api={api}
      job={job}
      jobs={props.supportJobs}
      visible={active && help.open}
      onClose={() => help.setOpen(false)}
      onSafety={openSafety}
    />
  );

  if (phase === 'safety-cancelled')
    return (
      <>
        <AfterReport
          {...props}
          driver={live.driver}
          safety={safety}
          refund={pickup.card.refund}
          onSupport={openHelp}
        />
        {helpPage}
      </>
    );

  return (
    <>
      <RiderPickupView
        {...pickup}
        stage={stage}
        map={(height, inset, head) => (
          <JourneyMap
            job={job}
            stops={stops}
            searching={pickup.searching}
            fix={live.position}
            route={live.line}
            center={pickup.centre}
            height={height}
            inset={inset}
            head={head}
          />
        )}
        busy={action.busy || report.busy}
        reporting={report.busy}
        reportFailure={report.error}
        request={request}
        loading={stale && trip.loading}
        driver={live.driver}
        located={live.position !== null}
        canCall={live.phone !== ''}
        unread={unread}
        checkError={pickup.confirmed ? '' : safety.error || (live.driver ? '' : live.error)}
        failure={action.error}
        record={
          pickup.wallet ? (
            <FamilyWalletPaymentBody api={api} value={pickup.wallet} active={active} onHelp={openHelp} />
          ) : null
        }
        error={trip.error}
        on={{
          ...on,
          back,
          details: () => setPage('details'),
          payment: () => setPage('payment'),
          message: () => setChatting(true),
          cancel: () => setPage('cancel'),
          safety: openSafety,
          help: openHelp,
          check: () => setChecking(true),
        }}
      />
      <Layer open={active && page !== null} kind="bleed" label={title} onClose={closePage}>
        <PlanScreen
          title={title}
          step="Your existing ride"
          backLabel="Back to trip"
          resetKey={title}
          onBack={closePage}
        >
          {page === 'cancel' ? (
            <>
              <Txt>
                Your request stays active until the backend confirms cancellation. Review any fee before you
                decide.
              </Txt>
              <RiderEndingCard
                api={api}
                job={job}
                action={{
                  ...action,
                  busy: action.busy || stale,
                  run: runEnding(job, 'cancellation', action.run),
                }}
                onDone={pickup.refresh}
              />
            </>
          ) : (
            <RideDetailsPage
              api={api}
              job={job}
              stops={stops}
              previous={pickup.retryable}
              preference={preference}
              cardRide={pickup.card}
              toPayment={{ wanted: page === 'payment', onShown: () => setPage('details') }}
              busy={action.busy}
              stale={stale}
              loading={page !== null && trip.loading}
              stopIsNews={request.asked || request.ended !== ''}
              stopRequest={pickup.assigned ? <StopRequestCard request={request} /> : null}
              onSavePreference={() => void action.run(preference.save)}
              onSafety={openSafety}
              onCheck={() => setChecking(true)}
              onHelp={openHelp}
              onCancel={() => setPage('cancel')}
              onRefresh={on.refresh}
              onChanged={pickup.refresh}
            />
          )}
          <PlanProblem
            error={action.error}
            // Nothing can be refreshed where a ride is cancelled: it is read again by itself.
            standing={trip.error && page === 'cancel' ? reconnectingTitle : trip.error}
          />
        </PlanScreen>
      </Layer>
      {pickup.assigned ? (
        <TripMessages
          visible={chatting}
          api={api}
          jobId={job.id}
          driverId={job.driver_user_id ?? ''}
          role="rider"
          onClose={() => setChatting(false)}
        />
      ) : null}
      {checking ? (
        <RiderVerificationSheet
          api={api}
          visible={active}
          kind="night"
          pickupAt={job.scheduled_pickup_at}
          onClose={() => {
            setChecking(false);
            void pickup.refresh();
          }}
        />
      ) : null}
      {helpPage}
    </>
  );
}

type AfterReportProps = RiderTripProps & {
  detail: JobDetail;
  driver: RiderPickup['live']['driver'];
  safety: RiderPickup['safety'];
  refund: CardRide['refund'];
  onSupport: () => void;
};

/** After a report of a wrong driver or car. Errors from before it, such as a PIN that failed, don't show here. */
function AfterReport({ api, detail, driver, safety, refund, ...on }: AfterReportProps) {
  const { onBack, onRebook, onSupport } = on;
  const { busy, error, run, setError } = useAction();
  const outcome = safety.data?.mismatch_case;
  return outcome ? (
    <RiderSafetyCancelled
      outcome={outcome}
      driver={driver}
      refund={
        detail.job.payment_method === 'CARD' ? (
          <RiderPaystackRefundCard api={api} jobId={detail.job.id} poll={refund} />
        ) : null
      }
      busy={busy}
      error={error}
      onBack={onBack}
      onSupport={onSupport}
      onFindAnother={() => (onRebook ? void run(() => onRebook(detail, 'retry')) : onBack())}
      onEmergency={() => callHelp(setError)}
    />
  ) : (
    <SafetyReportPending
      driver={driver}
      busy={busy}
      loading={safety.loading}
      error={error || safety.error}
      onEmergency={() => callHelp(setError)}
      onBack={onBack}
      onRetry={() => void safety.refresh()}
    />
  );
}
