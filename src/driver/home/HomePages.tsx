import { type ReactNode, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { Button } from '../../ui/kits/riderKit';
import type { Tab } from '../../ui/page/TabBar';
import { Shown } from '../../ui/Shown';
import { type DashboardSection, DriverExpandedPhaseScreens } from '../dashboard/DriverExpandedPhaseScreens';
import { DriverRatingScreen } from '../dashboard/DriverRatingScreen';
import { AllowanceCard } from '../dashboard/TimeDriven';
import { DriverSupportScreen } from '../support/DriverSupportScreen';
import { type DriverDrivingTime, useDrivingSeconds } from './useDriverDrivingTime';

/** A page of the driver's home; with an id it opens at that ride or offer. */
export type HomePage = { page: 'rating' | DashboardSection; id?: string };

type Props = {
  api: ApiClient;
  header: ReactNode;
  open: HomePage | null;
  onOpen: (page: HomePage | null) => void;
  drivingTime: DriverDrivingTime;
  onTab: (tab: Tab) => void;
  onOpenRide: (id: string) => void;
  onOpenTrip: (id: string) => void;
};

/** The pages to which the figures of the driver's home lead. What was chosen in them stays while they are closed. */
export function HomePages({ api, header, open, onOpen, drivingTime, onTab, ...trips }: Props) {
  const page = open?.page ?? null;
  const rating = page === 'rating';
  const [asking, setAsking] = useState(false);
  if (asking && !rating) setAsking(false);
  /** The compliments were opened from the rating, and lead back there. */
  const [fromRating, setFromRating] = useState(false);
  if (fromRating && page !== 'compliments') setFromRating(false);

  const leave = () => onOpen(null);
  const exit = <Button title="Back to home" secondary onPress={leave} />;
  return (
    <>
      <Shown late when={rating} exit={exit}>
        <DriverRatingScreen
          api={api}
          visible={rating}
          onClose={leave}
          onCompliments={() => {
            setFromRating(true);
            onOpen({ page: 'compliments' });
          }}
          onSupport={() => setAsking(true)}
          onTab={(tab) => {
            leave();
            onTab(tab);
          }}
        />
      </Shown>
      <Shown when={page !== null && !rating} shows={page ?? undefined} exit={exit}>
        <DriverExpandedPhaseScreens
          api={api}
          header={header}
          section={page === 'rating' ? null : page}
          initialId={open?.id}
          allowance={
            <Allowance
              value={drivingTime}
              onPress={() => {
                leave();
                drivingTime.viewDetails();
              }}
            />
          }
          onClose={() => onOpen(fromRating ? { page: 'rating' } : null)}
          onTab={(tab) => {
            leave();
            onTab(tab);
          }}
          onRating={() => onOpen({ page: 'rating' })}
          onOpenRide={trips.onOpenRide}
          onOpenTrip={trips.onOpenTrip}
        />
      </Shown>
      <DriverSupportScreen
        api={api}
        visible={asking}
        initialTopic="DRIVER_RATINGS"
        onClose={() => setAsking(false)}
      />
    </>
  );
}

/** A component of its own, so that the page isn't drawn anew every second. */
function Allowance({ value, onPress }: { value: DriverDrivingTime; onPress: () => void }) {
  const { remaining, rest } = useDrivingSeconds(value);
  return <AllowanceCard remaining={remaining} rest={rest} onPress={onPress} />;
}
