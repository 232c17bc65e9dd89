import type { ReactNode, Ref } from 'react';
import { View } from 'react-native';
import type { Job, Stop } from '../../core/records/trip';
import { AssignedDriverCard, type DriverRating, type DriverVehicle } from '../../trip/AssignedDriverCard';
import { completedForRating, type JourneyPaymentView } from '../../trip/journey';
import { RequestEnded } from '../../trip/RequestEnded';
import type { RouteRequest } from '../../trip/useRouteRequest';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { ButtonPair, PickupButton } from '../../ui/kits/pickupKit';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { LeftCar } from '../pickup/CarCard';
import { FailedEnding } from '../pickup/FailedEnding';
import { reconnectingTitle } from '../pickup/pickupRules';
import { RiderPickupStage, type RiderPickupStageProps, type StageHandle } from '../pickup/RiderPickupStage';
import { journeyColours as colours, JourneyPage, reviewRequest } from './journeyKit';
import { ReceiptSummary } from './ReceiptSummary';

type Common = {
  job: Job;
  driver: { name?: string | null; vehicle?: DriverVehicle | null } | null;
  ratings: { driver?: DriverRating };
  /** What is shown may be out of date. */
  stale: boolean;
  /** An action runs. */
  busy: boolean;
  error: string;
  onBack: () => void;
  onHelp: () => void;
  onRefresh: () => void;
};

export type RideViewProps = Common & {
  stage?: Ref<StageHandle>;
  map: RiderPickupStageProps['map'];
  /** When the rider will be there, in words. */
  arrival: string;
  /** A change of the route that rider or driver has asked for. */
  request: Pick<RouteRequest, 'asked' | 'change' | 'ended' | 'agreed' | 'onEndRead'>;
  live: { position: object | null; line: object | null; error: string };
  canCall: boolean;
  recenter: () => void;
  onCall: () => void;
  onOpen: (page: 'details' | 'share' | 'tools' | 'message') => void;
  onSafety: () => void;
  /** Opens the route request that waits. */
  onReview: () => void;
};

/** The ride while it runs. */
export function RideView({ stage, job, driver, stale, busy, live, arrival, onOpen, ...ride }: RideViewProps) {
  const { request } = ride;
  const lost = !live.position || !live.line || live.error !== '';
  return (
    <RiderPickupStage
      ref={stage}
      activeRide
      assigned
      title={stale ? reconnectingTitle : 'On your way'}
      subtitle={
        stale
          ? 'Your trip is saved. Refresh for the latest status.'
          : arrival || 'Arrival estimate unavailable'
      }
      timely={!stale}
      opensFor={request.asked && request.change?.id}
      onBack={ride.onBack}
      onDetails={() => onOpen('details')}
      onSafety={ride.onSafety}
      onRecenter={ride.recenter}
      map={ride.map}
      compact={
        <View>
          <Txt as="value" color={colours.ink}>
            {driver?.name || 'Your driver'}
          </Txt>
          <Txt color={colours.ink}>{driver?.vehicle?.registration_number || 'Plate unavailable'}</Txt>
        </View>
      }
      footer={
        <ButtonPair>
          <PickupButton title="Share trip" icon="share" onPress={() => onOpen('share')} />
          <PickupButton title="Trip tools" icon="sliders" onPress={() => onOpen('tools')} />
        </ButtonPair>
      }
      lead={
        <>
          <FailedEnding job={job} onHelp={ride.onHelp} />
          {stale ? (
            <Notice
              mood="bad"
              text="Updates are interrupted. Refresh before requesting a route or fare change."
            >
              <PickupButton title="Refresh trip" disabled={busy} onPress={ride.onRefresh} />
            </Notice>
          ) : null}
          {request.asked ? (
            <Notice text="Your driver requested a change">
              <PickupButton primary title={reviewRequest} disabled={busy} onPress={ride.onReview} />
            </Notice>
          ) : request.change ? (
            <Notice text="A route request is waiting for confirmation. Review it in Trip tools." />
          ) : null}
          <RequestEnded request={request} />
          <AssignedDriverCard
            mode="active"
            name={driver?.name}
            vehicle={driver?.vehicle}
            tier={job.vehicle_tier_code}
            rating={ride.ratings.driver}
            canCall={ride.canCall}
            onCall={ride.onCall}
            onMessage={() => onOpen('message')}
          />
          {lost && !stale ? (
            <Txt as="small" color={colours.muted}>
              Live trip position or ETA is unavailable. Your ride remains active.
            </Txt>
          ) : null}
        </>
      }
    >
      <ErrorNotice message={ride.error} />
    </RiderPickupStage>
  );
}

export type ReceiptViewProps = Common & {
  stops: readonly Stop[];
  map: ReactNode;
  payment: { view: JourneyPaymentView };
  /** The rider has rated the driver. */
  rated: boolean;
  onRate: () => void;
  /** Why the ride ended early, as a code. */
  ending?: string | null;
  onOpen: (page: 'details' | 'payment') => void;
};

/** After the ride. */
export const ReceiptView = ({ job, driver, ending, onOpen, ...ride }: ReceiptViewProps) => (
  <JourneyPage
    title="Trip details"
    backLabel="Back to my rides"
    onBack={ride.onBack}
    footer={
      completedForRating(job) ? (
        <PickupButton
          primary
          title={ride.rated ? 'View your feedback' : 'Rate your ride'}
          onPress={ride.onRate}
        />
      ) : (
        <PickupButton title="Get help" onPress={ride.onHelp} />
      )
    }
  >
    <ReceiptSummary
      job={job}
      stops={ride.stops}
      stale={ride.stale}
      map={ride.map}
      payment={ride.payment.view}
      driver={
        job.driver_user_id ? (
          <AssignedDriverCard
            mode="receipt"
            name={driver?.name}
            vehicle={driver?.vehicle}
            tier={job.vehicle_tier_code}
            rating={ride.ratings.driver}
          />
        ) : null
      }
      onPayment={() => onOpen('payment')}
      onDetails={() => onOpen('details')}
      onRefresh={ride.onRefresh}
    />
    <LeftCar job={job} />
    {completedForRating(job) ? (
      <PickupButton title="Get help with this trip" icon="help" onPress={ride.onHelp} />
    ) : null}
    {driver || !job.driver_user_id ? null : (
      <Txt as="small" color={colours.muted}>
        This saved-trip API does not return the historical driver identity or vehicle details.
      </Txt>
    )}
    {job.job_status === 'ENDED_EARLY' ? (
      <Txt color={colours.ink}>
        {`Ending reason: ${ending?.toLowerCase().replaceAll('_', ' ') || 'Recorded by VURO'}.`}
      </Txt>
    ) : null}
    <ErrorNotice message={ride.error} />
  </JourneyPage>
);
