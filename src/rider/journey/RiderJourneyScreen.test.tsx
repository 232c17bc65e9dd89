import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import React from 'react';
import { AppState, Linking, Share } from 'react-native';
import { tripRoute } from '../../app/tripRoute';
import { ApiError } from '../../core/apiError';
import type { Job, Point } from '../../core/records/trip';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { usePolling } from '../../core/usePolling';
import { currentFix, findPlaces } from '../../maps/location';
import { safetyRide } from '../../trip/safetyRide';
import { onTheRoad, ride, tracking } from '../../trip/sampleRide';
import { readJobDetail, type TripScreenProps } from '../../trip/tripRecords';
import { useTripHelp } from '../../trip/useTripHelp';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RiderPickupScreen } from '../pickup/RiderPickupScreen';
import { RiderJourneyScreen } from './RiderJourneyScreen';
import { paymentView } from './useRidePayment';

jest.mock('../../maps/RideMap', () => ({ RideMap: () => null }));
jest.mock('../../maps/location', () => ({ currentFix: jest.fn(), findPlaces: jest.fn() }));

function Trip(props: TripScreenProps) {
  const trip = usePolling(async () => readJobDetail(await props.api.request(`/v1/jobs/${props.id}`)), '');
  const help = useTripHelp();
  const newStop = React.useState<Point | null>(null);
  if (!trip.data) return null;
  const Screen = tripRoute(trip.data, 'rider') === 'pickup' ? RiderPickupScreen : RiderJourneyScreen;
  return <Screen {...props} trip={trip} help={help} newStop={newStop} />;
}

/** A rider's app and a backend that knows one ride. */
async function open(job: Partial<Job>, liveMap: () => object = () => ({ ...tracking.data })) {
  AppState.currentState = 'active';
  const state = { ...ride, ...job };
  const request = async (path: string) => {
    if (path.endsWith('/live-map')) return { ...liveMap(), job_status: state.job_status };
    if (path === `/v1/jobs/${ride.id}`) return structuredClone({ job: state, stops: [] });
    if (path.endsWith('/route-changes')) return { ok: true, job_id: ride.id, route_changes: [] };
    if (path.endsWith('/cancellation-preview')) return { can_cancel: true, cancellation_fee_cents: 0 };
    if (/\/(report-mismatch|cancel)$/.test(path)) {
      // The driver started the ride a moment before.
      state.job_status = 'IN_PROGRESS';
      throw new ApiError('JOB_NOT_IN_PROGRESS', 409);
    }
    throw new Error(path);
  };
  const left = jest.fn();
  const drawn = jest.fn();
  await render(
    <LayerHost>
      <React.Profiler id="trip" onRender={drawn}>
        <Trip
          api={{ request, session: { user: { id: 'rider' } } } as never}
          id={ride.id}
          role="rider"
          onBack={left}
          onChanged={async () => undefined}
          onImmersiveChange={() => undefined}
        />
      </React.Profiler>
    </LayerHost>,
  );
  return {
    left,
    drawn,
    becomes: async (changes: Partial<Job>) => {
      Object.assign(state, changes);
      await act(async () => requestScreenRefresh());
    },
  };
}
const press = async (name: string) => fireEvent.press(await screen.findByRole('button', { name }));

test('help that a rider reads stays while the ride starts and ends', async () => {
  const { becomes } = await open({ job_status: 'DRIVER_ARRIVED' });
  await press('View details');
  await press('Get help');
  await press('Emergency and safety options');
  await screen.findByText('Get urgent help');
  await becomes({ job_status: 'IN_PROGRESS' });
  await screen.findByText('On your way', { includeHiddenElements: true });
  screen.getByText('Get urgent help');
  await becomes({ job_status: 'COMPLETED', final_total_cents: 12_000 });
  await screen.findByText('Completed', { includeHiddenElements: true });
  screen.getByText('Get urgent help');
});

test('a stop that a rider was choosing as the ride began is there under "Add stop"', async () => {
  const place = { lat: -26.2, lng: 28, address: '8 Vilakazi Street' };
  jest.mocked(findPlaces).mockResolvedValue([place]);
  const { becomes } = await open({ job_status: 'DRIVER_ARRIVED' });
  await press('View details');
  await waitFor(() => expect(screen.getByRole('button', { name: 'Add a stop' })).toBeEnabled());
  await press('Add a stop');
  await fireEvent(screen.getByLabelText('Additional stop'), 'focus');
  await fireEvent.changeText(screen.getByLabelText('Additional stop'), 'Vilakazi');
  await press(`Select ${place.address}`);
  await becomes({ job_status: 'IN_PROGRESS' });
  await press('Trip tools');
  await press('Add stop');
  expect(screen.getByLabelText('Additional stop')).toHaveDisplayValue(place.address);
});

test('the receipt takes the place of a ride that ends, and still names its driver', async () => {
  jest.spyOn(Linking, 'openURL').mockRejectedValue(new Error('cancelled'));
  const { becomes, left } = await open({ job_status: 'IN_PROGRESS' });
  await press('Call');
  await screen.findByRole('alert');
  await press('Trip tools');
  await press('Details');
  await screen.findByText('Current estimate');
  await becomes({ job_status: 'COMPLETED', final_total_cents: 12_000 });
  await screen.findByText('Total fare');
  expect(screen.getAllByText('R120.00')).toHaveLength(2);
  screen.getByText('Thandeka Mokoena');
  expect(screen.queryByText('Current estimate')).toBeNull();
  expect(screen.queryByRole('alert')).toBeNull();
  await press('Back to my rides');
  expect(left).toHaveBeenCalledTimes(1);
});

test('nothing is called shared while a later try failed', async () => {
  jest.spyOn(Share, 'share').mockResolvedValue({ action: 'sharedAction', activityType: undefined });
  jest.mocked(currentFix).mockRejectedValue(new Error('Allow location access.'));
  await open({ job_status: 'IN_PROGRESS' });
  await press('Share trip');
  await press('Share ride summary');
  await screen.findByText(/share menu opened/);
  await press('Share current location snapshot');
  await screen.findByText('Allow location access.');
  expect(screen.queryByText(/share menu opened/)).toBeNull();
});

test('help is at hand while a position is looked for, and no share menu comes up over it', async () => {
  const menu = jest.spyOn(Share, 'share').mockClear();
  let found: (fix: never) => void = () => undefined;
  jest.mocked(currentFix).mockReturnValue(new Promise((resolve) => (found = resolve)));
  await open({ job_status: 'IN_PROGRESS' });
  await press('Trip tools');
  await press('Share trip');
  await press('Share current location snapshot');
  await press('Back to trip tools');
  await press('Emergency / SOS');
  expect(safetyRide.get()).toBe(ride.id);
  await act(async () => found({ lat: -26.2, lng: 28 } as never));
  expect(menu).not.toHaveBeenCalled();
});

test.each([
  [12_000, 12_000, true],
  [12_000, 10_000, false],
  // Nobody has paid what isn't known yet.
  [null, 12_000, false],
  [12_000, undefined, false],
])(
  'of a fare of %s cents, a card charge of %s counts as paid: %s',
  (final_total_cents, amount_cents, paid) => {
    const job = { ...ride, job_status: 'COMPLETED', payment_method: 'CARD', final_total_cents } as Job;
    const operation = { id: 'o1', state: 'PAID', amount_cents };
    const card = { ok: true, environment: 'live', payment_confirmed: true, operation } as const;
    expect(paymentView(job, { card }, { fresh: true })).toMatchObject({
      title: 'Card payment confirmed',
      paid,
    });
  },
);

test('a ride on the road is drawn anew only for news, though each answer was measured later', async () => {
  jest.useFakeTimers({ now: Date.parse('2027-01-01T10:00:05Z') });
  const { drawn, becomes } = await open({ job_status: 'IN_PROGRESS' }, onTheRoad);
  await act(() => jest.advanceTimersByTimeAsync(2000));
  screen.getByText('Arriving 12:10 · 10 min');
  drawn.mockClear();
  await act(() => jest.advanceTimersByTimeAsync(40_000));
  expect(drawn).not.toHaveBeenCalled();
  await becomes({ quoted_total_cents: 20_000 });
  expect(drawn).toHaveBeenCalled();
});

test.each([
  ['reports the wrong car', ['Mismatch? Report & cancel'], /nothing was reported or cancelled/i],
  [
    'cancels',
    [
      'View details',
      'Cancel ride',
      'Cancel ride',
      'Change of plans',
      'Review cancellation',
      'Confirm cancellation',
    ],
    /nothing was cancelled/i,
  ],
])('whoever %s as the ride begins reads that it came to nothing, and finds help', async (_, steps, text) => {
  await open({ job_status: 'WAITING_FOR_VERIFICATION' });
  for (const step of steps) await fireEvent.press(await screen.findByLabelText(step));
  await screen.findByText('On your way');
  expect(screen.getByRole('alert')).toHaveTextContent(text);
  await press('Get help');
  await screen.findByRole('button', { name: 'Emergency and safety options' });
});
