import { act, fireEvent, render, screen } from '@testing-library/react-native';
import React from 'react';
import { AppState, Linking } from 'react-native';
import { ApiError, lostAnswer } from '../../core/apiError';
import { appApi } from '../../core/build';
import { completedStatuses } from '../../core/records/trip';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { usePolling } from '../../core/usePolling';
import { currentFix } from '../../maps/location';
import { ago, onTheRoad, ride, tracking } from '../../trip/sampleRide';
import { readJobDetail, type TripScreenProps } from '../../trip/tripRecords';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RideTripScreen } from './RideTripScreen';

jest.mock('../../maps/RideMap', () => ({ RideMap: () => null }));
jest.mock('../../maps/location', () => ({ currentFix: jest.fn() }));

function Host(props: TripScreenProps) {
  const trip = usePolling(async () => readJobDetail(await props.api.request('/')), props.id);
  return <RideTripScreen {...props} trip={trip} />;
}

type Step = () => unknown;
type Changes = Record<string, unknown>;

/** A driver's app and a backend that knows one ride, whose steps are given. */
async function drive(job: Changes, steps: Record<string, Step> = {}) {
  AppState.currentState = 'active';
  jest.mocked(currentFix).mockResolvedValue({} as never);
  const state: Changes = { ...ride, ...job };
  const sent: string[] = [];
  const request = async (path: string, method = 'GET') => {
    const step = path.split(`${ride.id}/`).at(-1)?.replace('/v1/driver/', '') ?? '';
    if (method === 'POST') sent.push(step);
    if (steps[step]) return steps[step]() as Changes;
    if (step === 'live-map') return { ...tracking.data, job_status: state.job_status };
    if (method === 'POST') return {};
    return structuredClone({ job: state, stops: state.stops });
  };
  jest.spyOn(appApi, 'request').mockImplementation(request as never);
  const completed = jest.fn();
  const left = jest.fn();
  const nothing = () => undefined;
  const drawn = jest.fn();
  await render(
    <LayerHost>
      <React.Profiler id="trip" onRender={drawn}>
        <Host
          api={{ request, session: { user: { id: 'driver' } } } as never}
          id={ride.id}
          role="driver"
          onBack={left}
          onChanged={async () => undefined}
          onImmersiveChange={nothing}
          onCompleted={completed}
        />
      </React.Profiler>
    </LayerHost>,
  );
  return { state, sent, completed, left, drawn };
}
const press = async (label: string) => fireEvent.press(await screen.findByLabelText(label));
const lost = () => {
  throw lostAnswer();
};

test('a step that was carried out counts, though its answer was lost', async () => {
  const steps: Record<string, Step> = {
    'en-route': () => {
      state.job_status = 'DRIVER_EN_ROUTE';
      steps['live-map'] = lost;
      return lost();
    },
  };
  const { state } = await drive({ job_status: 'DRIVER_ASSIGNED' }, steps);
  const { name } = tracking.data?.contact ?? {};
  await screen.findByText(`${name}`);
  await press('On my way');
  await screen.findByLabelText('I’ve arrived');
  // Whom to look for is known as before.
  expect(screen.getByText(`${name}`)).toBeVisible();
  expect(screen.queryByText(/^Connection interrupted/)).toBeNull();
});

test('a step that was lost on its way says so, and can be taken again', async () => {
  await drive({ job_status: 'DRIVER_ASSIGNED' }, { 'en-route': lost });
  await press('On my way');
  await screen.findByRole('alert');
  expect(screen.getByLabelText('On my way')).toBeEnabled();
});

test('why a step failed is said no longer once the ride has moved on', async () => {
  const { state } = await drive({ job_status: 'DRIVER_ASSIGNED' }, { 'en-route': lost });
  await press('On my way');
  await screen.findByRole('alert');
  state.job_status = 'DRIVER_EN_ROUTE';
  await act(async () => requestScreenRefresh());
  await screen.findByLabelText('I’ve arrived');
  expect(screen.queryByRole('alert')).toBeNull();
});

const refused = () => {
  throw new ApiError('DRIVER_TOO_FAR_FROM_STOP', 409);
};
test.each<[string, Record<string, Step>]>([
  ['was too early with “I’ve arrived”', { arrived: refused }],
  ['has no route estimate either', { arrived: refused, 'live-map': lost }],
])('a driver who %s still hears what the rider asks for', async (_, steps) => {
  const asked = {
    id: 'c1',
    job_id: ride.id,
    route_change_status: 'PENDING',
    change_kind: 'ADD_STOP',
    proposed_stops: [{ lat: -25.7, lng: 28.2, address: 'Zoo' }],
    requested_by_user_id: 'rider',
    requester_confirmed_at: ago(1),
    expires_at: ago(-120),
  };
  const changes = { ok: true, job_id: ride.id, route_changes: [asked] };
  await drive({ job_status: 'DRIVER_EN_ROUTE' }, { ...steps, 'route-changes': () => changes });
  await press('I’ve arrived');
  await screen.findByRole('alert');
  expect(await screen.findByText('Rider requested a change')).toBeOnTheScreen();
});

test('a driver who was too far away for a step reads so until the car is there', async () => {
  const at = { lat: Number(ride.pickup_lat) + 0.01, lng: ride.pickup_lng };
  const live = () => {
    const { driver, ...news } = onTheRoad();
    return { ...news, driver: { ...driver, location: { ...driver.location, ...at } } };
  };
  await drive({ job_status: 'DRIVER_EN_ROUTE' }, { arrived: refused, 'live-map': live });
  await press('I’ve arrived');
  await screen.findByText(/^You are too far away/);
  at.lat -= 0.006;
  await act(async () => requestScreenRefresh());
  expect(screen.getByText(/^You are too far away/)).toBeVisible();
  at.lat -= 0.0035;
  await act(async () => requestScreenRefresh());
  expect(screen.queryByText(/^You are too far away/)).toBeNull();

  // Here the map has the car at the address, and the service still says no.
  await press('I’ve arrived');
  expect(await screen.findByText(/^You are too far away/)).toBeVisible();
  await act(async () => requestScreenRefresh());
  expect(screen.getByText(/^You are too far away/)).toBeVisible();
});

test('a driver on the way reads when the ride was booked for, and that luggage needs a hand', async () => {
  const job = {
    luggage_assistance: true,
    assistance_notes: null,
    scheduled_pickup_at: '2027-01-04T05:30:00Z',
  };
  await drive({ job_status: 'DRIVER_EN_ROUTE', ...job });
  await screen.findByText(/^Booked for Mon.*4 Jan.*07:30$/);
  await press('Open ride details and options');
  await screen.findByText('Help with luggage requested');
});

test('no step is taken on the strength of an old status', async () => {
  let answer: Step = () => ({ job: ride });
  await drive({}, { '/': () => answer() });
  await screen.findByLabelText('I’ve arrived');
  answer = lost;
  await act(async () => requestScreenRefresh());
  expect(screen.getByLabelText('I’ve arrived')).toBeDisabled();
});

test('a rider can be called while a step hangs on a bad line', async () => {
  const openURL = jest.spyOn(Linking, 'openURL').mockResolvedValue(undefined);
  await drive({}, { arrived: () => new Promise(() => undefined) });
  await press('I’ve arrived');
  await press('Call rider');
  expect(openURL).toHaveBeenCalledWith('tel:+27821234567');
});

test('a rider can still be called where the line breaks as the driver arrives', async () => {
  const steps: Record<string, Step> = {
    arrived: () => {
      state.job_status = 'DRIVER_ARRIVED';
      steps['live-map'] = lost;
    },
  };
  const { state } = await drive({}, steps);
  await screen.findByText(`${tracking.data?.contact?.name}`);
  await press('I’ve arrived');
  await screen.findByLabelText('Pickup checks');
  expect(screen.getByLabelText('Call rider')).toBeEnabled();
});

test('nobody arrives without a position', async () => {
  const { sent } = await drive({});
  jest.mocked(currentFix).mockRejectedValue(new Error('GPS accuracy is too low.'));
  await press('I’ve arrived');
  await screen.findByText('GPS accuracy is too low.');
  expect(sent).toEqual([]);
});

test('a ride starts once the car, the rider and the PIN are right', async () => {
  const { state, sent } = await drive(
    { job_status: 'DRIVER_ARRIVED', driver_arrived_at: ago(5) },
    {
      'verify-pin': () => {
        if (!state.asked) {
          state.asked = true;
          throw new ApiError('TRIP_PIN_INCORRECT', 400);
        }
        state.start_pin_verified_at = ago(0);
        return {};
      },
    },
  );
  await press('Pickup checks');
  const typed = async (text: string) =>
    fireEvent.changeText(await screen.findByLabelText('Rider’s Trip PIN'), text);
  await typed('12a');
  expect(screen.getByLabelText('Verify Trip PIN')).toBeDisabled();
  await typed('1 23456');
  await press('Verify Trip PIN');
  await screen.findByText(/That PIN was not accepted/);
  expect(screen.getByLabelText('Rider’s Trip PIN')).toHaveDisplayValue('');

  await typed('1234');
  await press('Verify Trip PIN');
  await screen.findByText('PIN verified by Vuro');
  for (const check of ['Vehicle plate matches', 'Booking name confirmed']) await press(check);
  expect(screen.getByLabelText('Start Trip')).toBeDisabled();
  await press('Rider is on board and ready');
  await press('Start Trip');
  expect(sent).toEqual(['verify-pin', 'verify-pin', 'location', 'start']);
});

test('a driver hears that a PIN was lost on its way, though its rider revealed it only just now', async () => {
  const { state } = await drive(
    { job_status: 'DRIVER_ARRIVED', driver_arrived_at: ago(5) },
    {
      'verify-pin': () => {
        state.job_status = 'WAITING_FOR_VERIFICATION';
        return lost();
      },
    },
  );
  await press('Pickup checks');
  await fireEvent.changeText(await screen.findByLabelText('Rider’s Trip PIN'), '1234');
  await press('Verify Trip PIN');
  // On this page, there is nothing to refresh.
  await screen.findByText('Connection interrupted. Check your signal, then try again.');
  // Nobody has to ask the rider once more.
  expect(screen.getByLabelText('Rider’s Trip PIN')).toHaveDisplayValue('1234');
});

test('every stop is reached and left, in its order, before a ride can be completed', async () => {
  const at = { lat: -26.2, lng: 28, address: 'Meadowlands' };
  const stop = (id: string, position: number) => ({ ...at, id, position, stop_status: 'PENDING' });
  const [second, first] = [stop('second', 2), stop('first', 1)];
  const becomes = (one: typeof first, stop_status: string) => () => Object.assign(one, { stop_status });
  const { sent } = await drive(
    { job_status: 'IN_PROGRESS', stops: [second, first] },
    {
      'stops/first/arrived': becomes(first, 'ARRIVED'),
      'stops/first/depart': becomes(first, 'DEPARTED'),
      'stops/second/arrived': becomes(second, 'ARRIVED'),
      'stops/second/depart': becomes(second, 'DEPARTED'),
      'fare-preview': () => ({ can_complete: true, final_total_cents: 10_000 }),
    },
  );
  for (const _ of [first, second]) {
    expect(screen.queryByLabelText('Slide to Complete Trip')).toBeNull();
    await press('Arrived at next stop');
    await press('Leave this stop');
  }
  await screen.findByLabelText('Slide to Complete Trip');
  expect(sent.filter((step) => step !== 'location')).toEqual([
    'stops/first/arrived',
    'stops/first/depart',
    'stops/second/arrived',
    'stops/second/depart',
  ]);
});

test.each(completedStatuses)('a ride is %s only at the fare that the driver saw', async (job_status) => {
  const fares = [10_000, 10_500, 10_500];
  const { state, sent, completed } = await drive(
    { job_status: 'IN_PROGRESS' },
    {
      'fare-preview': () => ({ can_complete: true, final_total_cents: fares.shift() }),
      complete: () => {
        Object.assign(state, {
          job_status,
          final_total_cents: 10_500,
          final_driver_earnings_cents: 8400,
        });
        return lost();
      },
      'payment-status': () => ({}),
    },
  );
  const slide = async () => {
    const slider = await screen.findByLabelText('Slide to Complete Trip');
    await act(async () => undefined);
    await fireEvent(slider, 'accessibilityAction', { nativeEvent: { actionName: 'activate' } });
  };
  await slide();
  await screen.findByText('The final fare changed. Check the updated amount and slide again.');
  screen.getByText('R105.00');
  expect(sent).not.toContain('complete');
  await slide();
  await screen.findByText('Ask the rider for this final cash fare');
  expect(completed.mock.calls).toEqual([[expect.objectContaining({ fare: 10_500, earnings: 8400 })]]);
});

test.each(['PAYMENT_CAPTURED', 'ENDED_EARLY'])(
  'a driver whose rider’s card has been charged for a ride that is %s reads that no cash is due',
  async (job_status) => {
    const over = { job_status, payment_method: 'CARD', final_total_cents: 10_500 };
    const payment = {
      ...{ ...over, job_id: ride.id, currency: 'ZAR', status: 'PAID', amount_cents: 10_500 },
      ...{ payment_confirmed: true, confirmed_at: ago(5), environment: 'LIVE', sandbox_only: false },
    };
    await drive(over, { 'payment-status': () => ({ ok: true, payment }) });
    await screen.findByText('CARD payment confirmed');
    screen.getByText('Do not collect cash');
    screen.getByLabelText('Back to Driver Home');
  },
);

test('a driver whose rider gets out early reads what to ask for in cash', async () => {
  const end = { job_status: 'ENDED_EARLY', ending_disposition: 'CALCULATED', final_total_cents: 3800 };
  await drive(end, { ending: () => ({ ending: { disposition: 'CALCULATED' } }) });
  await screen.findByText('Ask the rider for this final cash fare');
});

test('a driver gives the ride up on a bad line, sees that at once, and says why only once', async () => {
  const steps: Record<string, Step> = { cancel: lost };
  const { state } = await drive({ job_status: 'DRIVER_ARRIVED' }, steps);
  await press('Open ride details and options');
  await press('Cancel my assignment');
  await press('Cancel assignment');
  await press('Vehicle problem');
  state.job_status = 'WAITING_FOR_VERIFICATION';
  await act(async () => requestScreenRefresh());
  await press('Review cancellation');
  await press('Confirm cancellation');
  await screen.findByText(/^Connection interrupted/);
  delete steps.cancel;
  await press('Review cancellation');
  await press('Confirm cancellation');
  await screen.findByText('Assignment released');
});

test('a driver whose ride was taken away isn’t told that they gave it up', async () => {
  const told = { job: { ...ride, payment_method: 'CARD' }, released: false };
  await drive({}, { '/': () => told });
  await screen.findByLabelText('I’ve arrived');
  told.released = true;
  await act(async () => requestScreenRefresh());
  await screen.findByText('This ride is no longer yours');
  expect(screen.queryByText(/^Cancelling your assignment/)).toBeNull();
});

test('a driver whose cancelling was lost reads that the rider cancelled, and what that brings', async () => {
  const ended = { job_status: 'CANCELLED', cancellation_fee_cents: 2500, final_driver_earnings_cents: 2000 };
  const steps: Record<string, Step> = {
    cancel: () => {
      Object.assign(state, ended);
      return lost();
    },
  };
  const { state } = await drive({}, steps);
  for (const name of ['Open ride details and options', 'Cancel my assignment', 'Cancel assignment'])
    await press(name);
  for (const name of ['Vehicle problem', 'Review cancellation', 'Confirm cancellation']) await press(name);
  await screen.findByText('Cancellation confirmed');
  screen.getByText('R20.00');
});

test('a driver whose line ends before the ride does still sees what there is to pay', async () => {
  let read: Step = () => ({ job: { ...ride, job_status: 'IN_PROGRESS' } });
  const preview = () => ({ can_complete: true, final_total_cents: 10_500 });
  await drive({}, { '/': () => read(), 'fare-preview': preview });
  await screen.findByText('Final fare on completion');
  read = lost;
  await act(async () => requestScreenRefresh());
  expect(screen.getByText('Final fare when last checked')).toBeVisible();
  expect(screen.getByText('R105.00')).toBeVisible();
  expect(screen.queryByLabelText('Slide to Complete Trip')).toBeNull();
});

test('a driver sees whose cash to collect, also when the phone has ended the app since', async () => {
  await drive({ job_status: 'IN_PROGRESS' });
  await screen.findByLabelText('Slide to Complete Trip');
  await act(async () => undefined);
  await screen.unmount();
  const over = { job_status: 'COMPLETED', completed_at: ago(60), final_total_cents: 10_500 };
  await drive(over, { 'live-map': () => ({ job_id: ride.id, job_status: 'COMPLETED' }) });
  await screen.findByText(new RegExp(`^Ride with ${tracking.data?.contact?.name}`));
});

test('a driver whose running ride can no longer be read is not kept on it', async () => {
  let gone = false;
  const { left } = await drive(
    { job_status: 'IN_PROGRESS' },
    {
      '/': () => {
        if (gone) throw new ApiError('JOB_NOT_FOUND', 404);
        return { job: { ...ride, job_status: 'IN_PROGRESS' } };
      },
    },
  );
  await screen.findByLabelText('Slide to Complete Trip');
  expect(screen.queryByLabelText('Back to Driver Home')).toBeNull();
  gone = true;
  await act(async () => requestScreenRefresh());
  await press('Expand active trip details');
  await press('Back to Driver Home');
  expect(left).toHaveBeenCalledTimes(1);
});

test('an ending under review outlasts a moment without a connection', async () => {
  let offline = false;
  const expires_at = new Date(Date.now() + 30_000).toISOString();
  await drive(
    { job_status: 'IN_PROGRESS' },
    {
      '/': () => (offline ? lost() : { job: { ...ride, job_status: 'IN_PROGRESS' } }),
      'ending-preview': () => ({ preview: { id: 'p1', expires_at, disposition: 'REVIEW_PENDING' } }),
    },
  );
  await press('Trip options: end trip early');
  await press('End ride early');
  await press('Vehicle problem');
  await press('Review early-ending fare');
  await screen.findByLabelText('Confirm early ending');
  offline = true;
  await act(async () => requestScreenRefresh());
  await screen.findByText('Trip updates interrupted');
  expect(screen.queryByLabelText('Confirm early ending')).toBeNull();
  offline = false;
  await act(async () => requestScreenRefresh());
  expect(await screen.findByLabelText('Confirm early ending')).toBeEnabled();
});

test('a running ride is drawn anew only for news, though each answer was measured later', async () => {
  jest.useFakeTimers({ now: Date.parse('2027-01-01T10:00:05Z') });
  const running = { job_status: 'IN_PROGRESS' };
  const { state, drawn } = await drive(running, {
    'live-map': () => ({ ...onTheRoad(), ...running }),
    'route-changes': () => ({ job_id: ride.id, route_changes: [] }),
    'fare-preview': () => ({ can_complete: true, final_total_cents: 18_450 }),
  });
  await act(() => jest.advanceTimersByTimeAsync(2000));
  screen.getByText('10 min remaining');
  drawn.mockClear();
  await act(() => jest.advanceTimersByTimeAsync(40_000));
  expect(drawn).not.toHaveBeenCalled();
  state.dropoff_address = '7 Loop Street';
  await act(() => jest.advanceTimersByTimeAsync(5000));
  expect(drawn).toHaveBeenCalled();
});

const lastMessage = {
  id: '0a1b2c3d-0000-4000-8000-000000000001',
  client_id: '0a1b2c3d-0000-4000-8000-000000000002',
  sequence: '1',
  sender: 'other',
  body: 'Please use the back gate',
  created_at: '2027-01-01T10:00:00Z',
};
test.each([
  ['what the rider wrote last', [lastMessage], /^Messages end when the ride starts/],
  ['that there was nothing', [], /^Trip chat is not available yet/],
])(
  'at the wheel nothing can be written, but a driver reads %s, with the call beside it',
  async (_, messages, text) => {
    const page = {
      ...{ ok: true, job_id: ride.id, assignment_driver_id: ride.driver_user_id, viewer_role: 'driver' },
      ...{ messages, more: false, direction: 'older' },
    };
    const job = { ...ride, job_status: 'IN_PROGRESS' };
    await drive(job, { '/': () => ({ job, unread_messages: messages.length }), messages: () => page });
    await press('Expand active trip details');
    await press(messages.length ? 'Message rider, 1 unread' : 'Message rider');
    expect(await screen.findByText(text)).toBeVisible();
    for (const { body } of messages) expect(screen.getByText(body)).toBeVisible();
    expect(screen.queryByLabelText('Pickup message')).toBeNull();
    expect(screen.getByRole('button', { name: 'Call rider' })).toBeEnabled();
  },
);

test('the driver of a cancelled cash ride reads that the fee isn’t theirs to collect', async () => {
  await drive({ job_status: 'CANCELLED', payment_method: 'CASH', cancellation_fee_cents: 2500 });
  expect(await screen.findByText('Collect nothing now')).toBeVisible();
});
