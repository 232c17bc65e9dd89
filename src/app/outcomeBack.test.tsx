import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState, DeviceEventEmitter } from 'react-native';
import { appApi } from '../core/build';
import type { Job } from '../core/records/trip';
import { requestScreenRefresh } from '../core/screenRefresh';
import { usePolling } from '../core/usePolling';
import { CourierTripScreen } from '../courier/CourierTripScreen';
import { RideTripScreen } from '../driver/trip/RideTripScreen';
import { RiderJourneyScreen } from '../rider/journey/RiderJourneyScreen';
import { RiderPickupScreen } from '../rider/pickup/RiderPickupScreen';
import { ride, tracking } from '../trip/sampleRide';
import { readJobDetail, type TripScreenProps } from '../trip/tripRecords';
import { useTripHelp } from '../trip/useTripHelp';
import { LayerHost } from '../ui/layers/LayerHost';
import { tripRoute } from './tripRoute';

jest.unmock('../ui/layers/useSettled');
jest.mock('../maps/RideMap', () => ({ RideMap: () => null }));

const screens = {
  courier: CourierTripScreen,
  pickup: RiderPickupScreen,
  journey: RiderJourneyScreen,
  ride: RideTripScreen,
};
function Trip(props: TripScreenProps) {
  const trip = usePolling(async () => readJobDetail(await props.api.request('/')), props.id);
  const help = useTripHelp();
  if (!trip.data) return null;
  const Screen = screens[tripRoute(trip.data, props.role)];
  return <Screen {...props} trip={trip} help={help} newStop={[null, () => undefined]} />;
}

const parcel = { service_code: 'SEND', vehicle_tier_code: 'SCOOTER_COURIER' } as const;
test.each<[TripScreenProps['role'], string, string, Partial<Job>, string]>([
  ['rider', 'IN_PROGRESS', 'COMPLETED', {}, ''],
  ['rider', 'IN_PROGRESS', 'ENDED_EARLY', {}, ''],
  ['rider', 'DRIVER_ARRIVED', 'CANCELLED', {}, ''],
  ['rider', 'SEARCHING', 'NO_DRIVER_FOUND', {}, 'Pickup panel. Tap to change panel height'],
  ['driver', 'IN_PROGRESS', 'COMPLETED', {}, ''],
  ['driver', 'IN_PROGRESS', 'ENDED_EARLY', {}, ''],
  ['driver', 'DRIVER_ARRIVED', 'CANCELLED', {}, ''],
  ['rider', 'IN_PROGRESS', 'COMPLETED', parcel, 'Refresh Courier status'],
  ['driver', 'IN_PROGRESS', 'CANCELLED', parcel, 'Refresh Courier status'],
])(
  'the phone’s back button closes at once what came of a %s’s trip from %s to %s %j',
  async (role, before, after, more, last) => {
    AppState.currentState = 'active';
    const job = { ...ride, ...more, job_status: before };
    let hangs = false;
    const request = async (path: string) => {
      if (path === '/') return structuredClone({ job, stops: [] });
      if (hangs) return new Promise(() => undefined);
      return path.endsWith('/live-map') ? { ...tracking.data, job_status: job.job_status } : {};
    };
    jest.spyOn(appApi, 'request').mockImplementation(request as never);
    const left = jest.fn();
    await render(
      <LayerHost>
        <Trip
          api={{ request, epoch: 0, session: { user: { id: role } } } as never}
          id={ride.id}
          role={role}
          onBack={left}
          onChanged={async () => undefined}
          onImmersiveChange={() => undefined}
        />
      </LayerHost>,
    );
    hangs = true;
    // The last thing that was pressed while it ran.
    if (last) await fireEvent.press(screen.getByLabelText(last));
    job.job_status = after;
    await act(async () => requestScreenRefresh());
    await act(() => DeviceEventEmitter.emit('hardwareBackPress'));
    expect(left).toHaveBeenCalledTimes(1);
  },
);
