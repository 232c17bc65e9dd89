import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useAction } from '../../core/useAction';
import { completedForRating, savedJourneyRating } from '../../trip/journey';
import { addsStop } from '../../trip/routeChange';
import { safetyRide } from '../../trip/safetyRide';
import type { JobDetail } from '../../trip/tripRecords';
import { useRouteRequest } from '../../trip/useRouteRequest';
import type { RiderTripProps } from '../../trip/useTripHelp';
import { Txt } from '../../ui/base/Txt';
import { PickupButton } from '../../ui/kits/pickupKit';
import { PlanProblem } from '../../ui/kits/planKit';
import { Layer } from '../../ui/layers/Layer';
import { useBack } from '../../ui/layers/useBack';
import { FamilyWalletPaymentBody } from '../family/reports/FamilyWalletPayment';
import { RideCard } from '../payments/RideCard';
import { JourneyMap } from '../pickup/JourneyMap';
import { reconnectingTitle } from '../pickup/pickupRules';
import { RiderEndingCard } from '../pickup/RiderEndingCard';
import type { StageHandle } from '../pickup/RiderPickupStage';
import { useRidePreference } from '../pickup/useRidePreference';
import { useImmersive } from '../pickup/useRiderPickup';
import { RiderTripHelp } from '../support/RiderTripHelp';
import { calling, refreshing, running } from './journeyActs';
import { JourneyPage, JourneyTools } from './journeyKit';
import { DetailsPage, EndingPage, MessagePage, PaymentPage, SafeStopPage } from './journeyPages';
import { RiderFeedback } from './RiderFeedback';
import { ReceiptView, RideView } from './RiderJourneyViews';
import { RiderRouteChange } from './RiderRouteChange';
import { ShareRide } from './ShareRide';
import { usePlaceDrafts } from './usePlaceDrafts';
import { useRiderJourney } from './useRiderJourney';

/** A rider's ride from its start until long after its end. */
export function RiderJourneyScreen(props: RiderTripProps) {
  const { api, trip, onBack } = props;
  if (!trip.data) return null;
  if (api.session?.user.id === trip.data.job.rider_user_id) return <Journey {...props} detail={trip.data} />;
  return (
    <JourneyPage title="Trip unavailable" onBack={onBack}>
      <Txt>Sign in with the account that owns this trip.</Txt>
    </JourneyPage>
  );
}

const titles = {
  tools: 'Trip tools',
  destination: 'Change destination',
  stops: 'Add stop',
  share: 'Share trip',
  'safe-stop': 'Request a safe stop',
  ending: 'Review early ending',
  message: 'Message your driver',
  payment: 'Payment status',
  details: 'Ride details',
} as const;
type Page = keyof typeof titles;

function Journey(props: RiderTripProps & { detail: JobDetail }) {
  const { api, trip, detail, help, active = true, onBack, onChanged } = props;
  const ride = useRiderJourney(props);
  const { job, stops, riding, stale, live, payment } = ride;
  const action = useAction();
  const { busy } = action;
  const drafts = usePlaceDrafts(job, stops, props.newStop[0]);
  const stage = useRef<StageHandle>(null);

  /** The pages that lie over the ride, the last one on top. */
  const [pages, setPages] = useState<readonly Page[]>([]);
  const [rating, setRating] = useState(false);
  const [endingOpen, setEndingOpen] = useState(false);
  const [wasRiding, setWasRiding] = useState(riding);
  if (wasRiding !== riding || (!active && (pages.length > 0 || rating))) {
    setWasRiding(riding);
    setPages([]);
    setRating(false);
  }
  const page = pages.at(-1);
  const open = (next: Page) => {
    if (busy) return;
    if (next === 'destination') drafts.begin();
    if (next === 'tools') setEndingOpen(false);
    setPages([...pages, next]);
  };

  const ended = useEffectEvent(() => {
    // An error from the ride would only puzzle a rider who reads the receipt.
    action.setError('');
    void onChanged();
  });
  const rode = useRef(riding);
  useEffect(() => {
    if (rode.current && !riding) ended();
    rode.current = riding;
  }, [riding]);
  useImmersive(active, props.onImmersiveChange);

  const back = () => {
    if (pages.length > 0) setPages(pages.slice(0, -1));
    else if (!stage.current?.collapseExpanded()) onBack();
  };
  useBack(() => active && back());

  const refresh = refreshing(trip, onChanged);
  const request = useRouteRequest({
    api,
    job,
    stops,
    role: 'rider',
    action,
    statusStale: stale,
    onChanged: refresh,
  });
  const review = () => open(request.change && !addsStop(request.change) ? 'destination' : 'stops');
  const run = running(action.run);
  const preference = useRidePreference(api, job, refresh);
  const openHelp = () => help.setOpen(true);
  const openSafety = () => {
    help.setOpen(false);
    safetyRide.set(job.id);
  };
  const canCall = riding && live.phone !== '';
  const onCall = calling(live.phone, action.setError);
  const error = action.error || trip.error;
  const views = {
    ...ride,
    request,
    busy,
    error,
    canCall,
    onCall,
    onBack: back,
    onOpen: open,
    onHelp: openHelp,
    onSafety: openSafety,
    onReview: review,
    onRefresh: run(refresh),
  };

  const content = (shown: Page) => {
    switch (shown) {
      case 'tools':
        return (
          <JourneyTools
            busy={busy}
            onReview={request.change && review}
            endingOpen={endingOpen}
            onEndingOpen={setEndingOpen}
            onOpen={(next) => (next === 'safety' ? openSafety() : open(next))}
          />
        );
      case 'destination':
      case 'stops':
        return (
          <RiderRouteChange
            key={shown}
            request={request}
            stops={stops}
            mode={shown}
            onDone={back}
            {...drafts.of(shown)}
          />
        );
      case 'share':
        return <ShareRide job={job} />;
      case 'safe-stop':
        return (
          <SafeStopPage
            canCall={canCall}
            onCall={onCall}
            canEnd={riding && !stale && !busy}
            onKeepRiding={() => {
              setEndingOpen(false);
              setPages([]);
            }}
            onEnding={() => open('ending')}
          />
        );
      case 'ending':
        return (
          <EndingPage>
            <RiderEndingCard
              api={api}
              job={job}
              action={{ ...action, busy: busy || stale || !riding }}
              onDone={refresh}
            />
          </EndingPage>
        );
      case 'message':
        return <MessagePage canCall={canCall} onCall={onCall} onHelp={openHelp} />;
      case 'payment':
        if (job.payment_method === 'FAMILY_WALLET')
          return <FamilyWalletPaymentBody api={api} value={payment.wallet} onHelp={openHelp} />;
        return job.payment_method === 'CARD' ? (
          <>
            <RideCard api={api} job={job} ride={ride.card} />
            <PickupButton title="Get help" onPress={openHelp} />
          </>
        ) : (
          <PaymentPage
            method={ride.parted ? null : job.payment_method}
            payment={payment.view}
            error={payment.poll.error}
            busy={busy || payment.poll.loading}
            onRefresh={run(async () => {
              await payment.poll.refresh();
              await refresh();
            })}
            onHelp={openHelp}
          />
        );
      case 'details':
        return (
          <DetailsPage
            job={job}
            stops={stops}
            riding={riding}
            parted={ride.parted}
            payment={payment.view}
            preference={preference}
            busy={busy}
            stale={stale}
            loading={trip.loading}
            onPayment={() => open('payment')}
            onSavePreference={run(preference.save)}
            onSafety={openSafety}
            onRefresh={run(refresh)}
            onHelp={openHelp}
          />
        );
    }
  };

  return (
    <>
      {riding ? (
        <RideView
          {...views}
          // Behind a page, nobody reads how a request ended.
          request={page ? { ...request, ended: '' } : request}
          stage={stage}
          map={(height, inset, head) => (
            <JourneyMap
              job={job}
              stops={stops}
              fix={live.position}
              route={live.line}
              center={ride.centre}
              height={height}
              inset={inset}
              head={head}
            />
          )}
        />
      ) : (
        <ReceiptView
          {...views}
          ending={detail.ending?.reason_code}
          rated={savedJourneyRating(ride.ratings.ratings, job, job.rider_user_id) !== null}
          onRate={() => setRating(true)}
          map={<JourneyMap job={job} stops={stops} height={208} />}
        />
      )}
      <Layer open={active && page !== undefined} label={page ? titles[page] : ''} onClose={back}>
        {page ? (
          <JourneyPage
            title={titles[page]}
            hero={page === 'tools'}
            backLabel={backLabel(pages.at(-2), riding)}
            onBack={back}
            headerAction={<PickupButton title="Details" onPress={() => open('details')} />}
          >
            {content(page)}
            <PlanProblem
              error={action.error}
              standing={trip.error && page === 'ending' ? reconnectingTitle : trip.error}
            />
          </JourneyPage>
        ) : null}
      </Layer>
      {completedForRating(job) ? (
        <RiderFeedback
          api={api}
          job={job}
          visible={active && rating}
          state={ride.ratings.ratings}
          fresh={ride.ratings.fresh && !stale}
          refresh={ride.ratings.refresh}
          driverName={ride.driver?.name}
          onClose={() => setRating(false)}
        />
      ) : null}
      <RiderTripHelp
        api={api}
        job={job}
        jobs={props.supportJobs}
        visible={active && help.open}
        onClose={() => help.setOpen(false)}
        onSafety={openSafety}
      />
    </>
  );
}

function backLabel(below: Page | undefined, riding: boolean): string {
  if (below === 'tools') return 'Back to trip tools';
  if (below === 'safe-stop') return 'Back to safe stop';
  return riding ? 'Back to trip' : 'Back to trip summary';
}
