import { useState } from 'react';
import * as v from 'valibot';
import { listOf } from '../../core/answers';
import { isActive, type Job, jobSchema } from '../../core/records/trip';
import { validMapPoint } from '../../maps/mapPoint';
import { openDirections } from '../../platform/links';
import { Txt } from '../../ui/base/Txt';
import { DriverAction, DriverEmpty, DriverPanel, DriverRow, DriverSegment } from '../../ui/kits/driverKit';
import { Foot } from '../../ui/page/Foot';
import { TextLink } from '../../ui/TextLink';
import { TripPlacesMap } from '../earnings/TripPlacesMap';
import { whenText } from './dashboardFormats';
import { Feature, SectionPage, type SectionProps, StatusPill } from './SectionPage';
import { useSection } from './useSection';

const ridesSchema = v.looseObject({ upcoming: listOf(jobSchema), past: listOf(jobSchema) });
export type ScheduledTab = 'upcoming' | 'past';

type Props = SectionProps & {
  tab: ScheduledTab;
  onChoose: (tab: ScheduledTab) => void;
  /** A ride to which another page leads. */
  initialId?: string | null;
  /** Opens a ride that is to come or runs; `onOpenTrip` one that is over. */
  onOpenRide: (id: string) => void;
  onOpenTrip: (id: string) => void;
};

/** The rides for a chosen time that are this driver's. */
export function ScheduledRides({ api, tab, onChoose, initialId, ...page }: Props) {
  const rides = useSection(api, '/v1/driver/experience/scheduled', ridesSchema);
  const [chosen, setChosen] = useState<string | null | undefined>(initialId);
  const [error, setError] = useState('');
  const all = rides.data ? [...rides.data.upcoming, ...rides.data.past] : [];
  const ride = all.find(({ id }) => id === chosen);
  const frame = { header: page.header, onTab: page.onTab, error };

  if (ride)
    return (
      <SectionPage
        {...frame}
        title="Scheduled ride"
        section={rides}
        onRefresh={rides.refresh}
        onBack={() => setChosen(null)}
      >
        <ScheduledRide
          ride={ride}
          onNavigate={() => {
            setError('');
            openDirections({ lat: ride.pickup_lat ?? 0, lng: ride.pickup_lng ?? 0 }).catch(() =>
              setError('Could not open navigation.'),
            );
          }}
          onOpen={() => {
            page.onClose();
            if (isActive(ride)) page.onOpenRide(ride.id);
            else page.onOpenTrip(ride.id);
          }}
          onHelp={() => page.onHelp('DRIVER_TRIP', ride.id)}
        />
      </SectionPage>
    );
  return (
    <SectionPage
      {...frame}
      title="Scheduled rides"
      section={rides}
      onRefresh={rides.refresh}
      onBack={page.onClose}
    >
      <ScheduledList
        tab={tab}
        upcoming={rides.data?.upcoming ?? []}
        past={rides.data?.past ?? []}
        onTab={onChoose}
        onOpen={(id) => {
          setError('');
          setChosen(id);
        }}
      />
    </SectionPage>
  );
}

const tabs = [
  { id: 'upcoming', title: 'Upcoming' },
  { id: 'past', title: 'Past' },
] as const;

type ListProps = Record<ScheduledTab, readonly Job[]> & {
  tab: ScheduledTab;
  onTab: (tab: ScheduledTab) => void;
  onOpen: (id: string) => void;
};
export function ScheduledList({ tab, onTab, onOpen, ...lists }: ListProps) {
  return (
    <>
      <DriverSegment options={tabs} value={tab} onChange={onTab} />
      {tab === 'upcoming' ? (
        <Feature icon="calendar" figure={`${lists.upcoming.length}`} text="Upcoming scheduled rides" />
      ) : null}
      {lists[tab].map((ride) => (
        <DriverPanel key={ride.id}>
          <Txt as="heading">{whenText(ride.scheduled_pickup_at)}</Txt>
          <StatusPill status={ride.job_status} />
          <DriverRow icon="pin" label={ride.pickup_address || 'Pickup unavailable'} />
          <DriverRow icon="navigation" label={ride.dropoff_address || 'Destination unavailable'} />
          <DriverRow
            last
            icon="car"
            label={ride.vehicle_tier_code || 'Ride category unavailable'}
            value={ride.payment_method || 'Payment unavailable'}
          />
          <DriverAction secondary title="View ride" onPress={() => onOpen(ride.id)} />
        </DriverPanel>
      ))}
      {lists[tab].length === 0 ? (
        <DriverEmpty
          icon="calendar"
          title={`No ${tab} scheduled rides`}
          description="Your assigned scheduled rides will appear here when available."
        />
      ) : null}
      <Txt as="small" muted>
        Pickup times are shown in South African local time.
      </Txt>
    </>
  );
}

type RideProps = { ride: Job; onNavigate: () => void; onOpen: () => void; onHelp: () => void };
export function ScheduledRide({ ride, onNavigate, onOpen, onHelp }: RideProps) {
  const pickup = { lat: ride.pickup_lat, lng: ride.pickup_lng };
  const near = ride.job_status === 'DRIVER_EN_ROUTE' || ride.job_status === 'DRIVER_ARRIVED';
  return (
    <>
      <TripPlacesMap job={ride} dropoff="Drop-off" height={180} />
      <Txt as="heading">{whenText(ride.scheduled_pickup_at)}</Txt>
      <StatusPill status={ride.job_status} />
      <DriverPanel>
        <DriverRow icon="pin" label="Pickup" detail={ride.pickup_address || 'Pickup details unavailable'} />
        <DriverRow
          last
          icon="navigation"
          label="Drop-off"
          detail={ride.dropoff_address || 'Destination unavailable'}
        />
      </DriverPanel>
      <DriverPanel blue>
        <Txt as="value">Before your pickup</Txt>
        <Txt>
          Be online and ready for pickup instructions. The trip starts only after the passenger is on board.
        </Txt>
      </DriverPanel>
      <DriverPanel>
        <DriverRow label="Ride category" value={ride.vehicle_tier_code || 'Not available'} />
        <DriverRow last label="Payment" value={ride.payment_method || 'Not available'} />
      </DriverPanel>
      {near && validMapPoint(pickup) ? (
        <Foot>
          <DriverAction icon="navigation" title="Navigate to pickup" onPress={onNavigate} />
        </Foot>
      ) : (
        <DriverAction disabled title="Navigation opens closer to pickup" onPress={onNavigate} />
      )}
      <DriverAction secondary title="Open assigned ride" onPress={onOpen} />
      <TextLink title="Get help with this ride" onPress={onHelp} />
    </>
  );
}
