import { useState } from 'react';
import { View } from 'react-native';
import { canCancel, courierStatusLabel, isActive, isAtPickup, type Job } from '../core/records/trip';
import type { MapMarker } from '../maps/mapPoint';
import { RideMap } from '../maps/RideMap';
import type { TripTracking } from '../maps/tripTracking';
import { dial } from '../platform/links';
import { TripSafety } from '../trip/TripSafety';
import type { OpenTripProps } from '../trip/tripRecords';
import { Copy, Heading } from '../ui/kits/riderKit';
import { useBack } from '../ui/layers/useBack';
import { MapStage } from '../ui/MapStage';
import { Page } from '../ui/page/layout';
import { courierFlowEnabled } from './access';
import { CourierBar } from './CourierBar';
import { CourierBreakdownScreen } from './CourierBreakdownScreen';
import { CourierDriverControls } from './CourierDriverControls';
import { CourierPinCard } from './CourierPinCard';
import { CourierTripView } from './CourierTripView';
import { askCourierPin } from './courierPins';
import { courierTierLabel } from './form';
import { type CourierTrip, useCourierTrip } from './useCourierTrip';
import { useShownPin } from './useShownPin';

/** One delivery, for the person who booked it and for its driver. */
export function CourierTripScreen(props: OpenTripProps) {
  const job = props.trip.data?.job;
  return job ? <Delivery {...props} job={job} /> : null;
}

function Delivery({ job, ...props }: OpenTripProps & { job: Job }) {
  const { role, car, active = true, onBack, onDriverEmergency } = props;
  const courier = useCourierTrip(props, job);
  const { action, access, cash, details, returning, refresh } = courier;
  const [safetyOpen, setSafetyOpen] = useState(false);
  // At a door, what is to be done there shows on every phone without a search for it: a PIN to pass on, or one to check.
  const busyAtDoor = role === 'driver' ? courier.atDoor : isAtPickup(job) && !courier.pin.verified;
  const wanted = busyAtDoor ? 'full' : 'half';
  const [panel, setPanel] = useState<typeof wanted>('half');
  useBack(() => active && ((isActive(job) && action.busy) || onBack()));

  const safety = safetyOpen ? <TripSafety job={job} onClose={() => setSafetyOpen(false)} /> : null;
  const openSafety = () => setSafetyOpen(true);
  const on = {
    onHelp: props.onHelp,
    onSafety: (role === 'driver' && onDriverEmergency) || openSafety,
  };
  // Support may have ended the delivery during the return: then nothing is left to bring back or refund.
  if (cash.data?.breakdown_reported && job.job_status !== 'CANCELLED') {
    return (
      <>
        <CourierBreakdownScreen
          {...{ courier, role, active, car, onBack, ...on }}
          onCompleted={props.onCompleted}
        />
        {safety}
      </>
    );
  }

  const status = courierStatusLabel(job, cash.data);
  const kind = `${courierTierLabel(job.vehicle_tier_code)} · CASH`;
  const header = <CourierBar title={status} kind={kind} busy={action.busy} onBack={onBack} />;
  const content = (
    <CourierTripView
      job={job}
      cash={cash.data}
      parcel={details.data}
      driver={role === 'driver'}
      busy={action.busy}
      failure={action.error}
      error={props.trip.error || details.error || cash.error || access.error}
      enabled={!access.data || courierFlowEnabled(access.data)}
      {...on}
      onCall={(phone) => dial(phone, action.setError)}
      onRefresh={() => void action.run(refresh)}
    >
      {car}
      {role === 'rider' && isActive(job) ? <BookerPin courier={courier} active={active} /> : null}
      {role === 'driver' ? <CourierDriverControls courier={courier} /> : null}
    </CourierTripView>
  );
  return (
    <>
      {isActive(job) ? (
        <MapStage
          header={header}
          headerBar
          scrollResetKey={courier.stands}
          moveTo={wanted === panel ? null : wanted}
          onMoved={() => setPanel(wanted)}
          map={(height, bottomInset) => (
            <RideMap
              fullBleed
              height={height}
              bottomInset={bottomInset}
              markers={courierMarkers(job, returning, courier.tracking.location)}
            />
          )}
          collapsedContent={
            <View style={{ paddingHorizontal: 18 }}>
              <Heading>{status}</Heading>
            </View>
          }
        >
          {content}
        </MapStage>
      ) : (
        <Page header={header}>{content}</Page>
      )}
      {safety}
    </>
  );
}

function BookerPin({ courier, active }: { courier: CourierTrip; active: boolean }) {
  const { api, job, pin, action, ready, refresh } = courier;
  const due = !pin.verified && (pin.kind !== 'pickup' || isAtPickup(job));
  const { show, value, expired } = useShownPin(job, pin.kind, active && due);
  if (!due) {
    return canCancel(job) && !pin.verified ? (
      <Copy muted>You get the pickup PIN here once the courier is at the sender.</Copy>
    ) : null;
  }
  return (
    <CourierPinCard
      kind={pin.kind}
      pin={value}
      expired={expired}
      disabled={!ready}
      onAsk={() =>
        void action.run(async () => {
          await show(() => askCourierPin(api, job.id, pin.kind));
          await refresh();
        })
      }
    />
  );
}

/** Where the parcel goes now is the destination: on its way back, that is the pickup. */
export function courierMarkers(job: Job, returning: boolean, driver: TripTracking['location']): MapMarker[] {
  const at = (lat: unknown, lng: unknown) => ({ lat, lng }) as { lat: number; lng: number };
  return [
    {
      ...at(job.pickup_lat, job.pickup_lng),
      ...(returning
        ? { label: 'Return to sender', kind: 'destination' }
        : { label: 'Parcel pickup', kind: 'pickup' }),
    },
    {
      ...at(job.dropoff_lat, job.dropoff_lng),
      ...(returning
        ? { label: 'Delivery attempt', kind: 'pickup' }
        : { label: 'Parcel destination', kind: 'destination' }),
    },
    ...(driver ? [{ ...driver, label: 'Courier', kind: 'driver' as const }] : []),
  ];
}
