import { fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { ApiError } from '../../core/apiError';
import { appApi } from '../../core/build';
import { usePolling } from '../../core/usePolling';
import { ago, ride, tracking } from '../../trip/sampleRide';
import { readJobDetail, type TripScreenProps } from '../../trip/tripRecords';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RideTripScreen } from './RideTripScreen';

jest.mock('../../maps/RideMap', () => ({ RideMap: () => null }));
jest.mock('../../maps/location', () => ({ currentFix: async () => ({}) }));

function Trip(props: TripScreenProps) {
  const trip = usePolling(async () => readJobDetail(await props.api.request('/')), props.id);
  return <RideTripScreen {...props} trip={trip} />;
}

const asked = {
  id: 'c1',
  job_id: ride.id,
  route_change_status: 'PENDING',
  change_kind: 'ADD_STOP',
  proposed_stops: [{ lat: -25.7, lng: 28.2, address: 'Zoo' }],
  quoted_total_before_cents: 5000,
  quoted_total_after_cents: 6000,
  transport_fare_delta_cents: 1000,
  requested_by_user_id: 'rider',
  requester_confirmed_at: ago(1),
  expires_at: ago(-120),
};

/** A driver on the way to a rider who has asked for a stop. */
async function drive(refused: Record<string, ApiError>) {
  AppState.currentState = 'active';
  const job = { ...ride, job_status: 'DRIVER_EN_ROUTE' };
  const answers: Record<string, object> = {
    'route-changes': { ok: true, job_id: ride.id, route_changes: [asked] },
    'live-map': { ...tracking.data, job_status: job.job_status },
  };
  const request = async (path: string) => {
    const step = path.split(`${ride.id}/`)[1] ?? '';
    if (refused[step]) throw refused[step];
    return answers[step] ?? structuredClone({ job, stops: [] });
  };
  jest.spyOn(appApi, 'request').mockImplementation(request as never);
  const nothing = () => undefined;
  await render(
    <LayerHost>
      <Trip
        api={{ request, session: { user: { id: 'driver' } } } as never}
        id={ride.id}
        role="driver"
        onBack={nothing}
        onChanged={async () => undefined}
        onImmersiveChange={nothing}
      />
    </LayerHost>,
  );
}

test.failing('a driver who was too early with “I’ve arrived” still hears what the rider asks for', async () => {
  await drive({ arrived: new ApiError('DRIVER_TOO_FAR_FROM_STOP', 409) });
  await fireEvent.press(await screen.findByLabelText('I’ve arrived'));
  await screen.findByRole('alert');
  expect(screen.getByText('Rider requested a change')).toBeVisible();
});

test.failing('a driver without a route estimate still hears what the rider asks for', async () => {
  await drive({ 'live-map': new ApiError('ROUTING_DOWN', 503) });
  await screen.findByText(/^Route estimate is unavailable/);
  expect(screen.getByText('Rider requested a change')).toBeVisible();
});
