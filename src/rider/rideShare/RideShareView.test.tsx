import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import * as v from 'valibot';
import { safetyRide } from '../../trip/safetyRide';
import { HelpContext } from '../../ui/page/PageBoundary';
import { RideShareView } from './RideShareView';
import { rideShareSchema } from './rideShareRequest';

test.each([
  ['IN_PROGRESS'],
  // The last rider may still sit in the car.
  ['COMPLETED'],
])('help is one press away in a shared ride that is %s', async (journey_status) => {
  const journey = { id: 'j1', journey_status, stops: [], members: [] };
  const record = { requestId: 'r1', plan: { pickup: {}, destination: {} } };
  await render(
    <RideShareView
      // Also while something else is under way.
      ride={{ data: { journey }, busy: true } as never}
      record={record as never}
      owner="u1"
      onBack={jest.fn()}
      onHelp={jest.fn()}
    />,
  );
  await fireEvent.press(screen.getByRole('button', { name: 'Emergency / SOS' }));
  expect(safetyRide.get()).toBe('j1');
  safetyRide.set(null);
});

test.each([
  ['waits for it', 'WAITING_FOR_PICKUP', 1],
  ['has left it', 'DROPPED_OFF', 0],
])('who shares a car and %s reads its plate: %s', async (_, member_status, plates) => {
  const members = [{ rider_user_id: 'u1', member_status }];
  const answer = {
    request: { id: 'r1', status: 'MATCHED' },
    journey: { id: 'j1', journey_status: 'IN_PROGRESS', stops: [], members },
    driver: { name: 'Nomsa', vehicle: { registration_number: 'XB 51 BN GP' } },
  };
  await render(
    <RideShareView
      ride={{ data: v.parse(rideShareSchema, answer) } as never}
      record={{ requestId: 'r1', plan: { pickup: {}, destination: {} } } as never}
      owner="u1"
      onBack={jest.fn()}
      onHelp={jest.fn()}
    />,
  );
  expect(screen.queryAllByText(/XB 51 BN GP/)).toHaveLength(plates);
});

test.each([
  ['their own door', '1 First Street', 'WAITING_FOR_PICKUP', 1],
  ['somebody else’s door', null, 'WAITING_FOR_PICKUP', 0],
  ['the door at which they got in', '1 First Street', 'ON_BOARD', 0],
])(
  'the car stands at %s: who shares it reads so only if they have to come',
  async (_, address, member_status, told) => {
    const answer = {
      request: { id: 'r1', status: 'MATCHED', pickup_address: '1 First Street' },
      journey: {
        id: 'j1',
        journey_status: 'IN_PROGRESS',
        stops: [{ id: 's1', stop_type: 'PICKUP', stop_status: 'ARRIVED', address }],
        members: [{ rider_user_id: 'u1', member_status }],
      },
      driver: { name: 'Nomsa', vehicle: { registration_number: 'XB 51 BN GP' } },
    };
    await render(
      <RideShareView
        ride={{ data: v.parse(rideShareSchema, answer) } as never}
        record={{ requestId: 'r1', plan: { pickup: {}, destination: {} } } as never}
        owner="u1"
        onBack={jest.fn()}
        onHelp={jest.fn()}
      />,
    );
    expect(screen.queryAllByText(/^Your driver has arrived/)).toHaveLength(told);
  },
);

test('an app that starts anew on a bad line has the way to help before it hears of the shared ride', async () => {
  await render(
    <HelpContext value={<Text>SOS</Text>}>
      <RideShareView
        ride={{ data: undefined } as never}
        record={{ requestId: 'r1' } as never}
        owner="u1"
        onBack={jest.fn()}
        onHelp={jest.fn()}
      />
    </HelpContext>,
  );
  expect(screen.getByText('SOS')).toBeOnTheScreen();
});

test.each([
  ['found no driver', 'EXPIRED', null, 0],
  ['was ended by VURO on the way', 'CANCELLED', 'd1', 1],
])(
  'who shared a ride that %s chooses again, and reads of nothing that is over',
  async (_, status, driver, ended) => {
    const data = {
      request: { id: 'r1', status },
      group: { id: 'g1', reserved_driver_user_id: driver },
      journey: driver && { id: 'j1', journey_status: 'IN_PROGRESS', stops: [], members: [] },
    };
    await render(
      <RideShareView
        ride={{ data, over: true } as never}
        record={{ requestId: 'r1', plan: { pickup: {}, destination: {} } } as never}
        owner="u1"
        onBack={jest.fn()}
        onHelp={jest.fn()}
      />,
    );
    expect(screen.getByText('Choose what happens next')).toBeVisible();
    for (const text of [
      'Finding your shared Driver',
      'Recovering your shared ride',
      'Shared ride in progress',
    ])
      expect(screen.queryByText(text)).toBeNull();
    expect(screen.queryAllByText(/VURO ended your shared ride/)).toHaveLength(ended);
    // A rider whose shared ride was ended on the way may stand at the roadside.
    expect(screen.queryAllByRole('button', { name: 'Emergency / SOS' })).toHaveLength(ended);
  },
);

test.each([
  ['nobody has taken yet', 'MATCHED', { driver_asked: true }, /looks for a driver until 16:32/],
  [
    'nobody can take just now',
    'MATCHED',
    { driver_asked: false },
    /No driver is free just now.* until 16:32/,
  ],
  ['nobody took', 'EXPIRED', {}, /No driver could take/],
  [
    'went on without them',
    'CANCELLED',
    { reserved_driver_user_id: 'd1' },
    /goes on without you.*pay nothing/,
  ],
])('who shares a ride that %s reads so', async (_, status, more, text) => {
  const taken_out_at = status === 'CANCELLED' ? '2026-06-01T14:20:00Z' : undefined;
  const data = {
    request: { id: 'r1', status, taken_out_at },
    group: { id: 'g1', search_ends_at: '2026-06-01T14:32:00Z', ...more },
  };
  await render(
    <RideShareView
      ride={{ data, over: status !== 'MATCHED' } as never}
      record={{ requestId: 'r1', plan: { pickup: {}, destination: {} } } as never}
      owner="u1"
      onBack={jest.fn()}
      onHelp={jest.fn()}
    />,
  );
  expect(screen.getByText(text)).toBeVisible();
  expect(screen.queryAllByText(/VURO is now offering/)).toHaveLength(
    'driver_asked' in more && more.driver_asked ? 1 : 0,
  );
});

test.each([
  ['the others are still on the way', 'IN_PROGRESS'],
  ['nobody has locked the fares', 'COMPLETED'],
])('who has been dropped off is free, though %s', async (_, journey_status) => {
  const members = [{ rider_user_id: 'u1', member_status: 'DROPPED_OFF' }];
  const journey = { id: 'j1', journey_status, stops: [], members };
  const done = jest.fn();
  await render(
    <RideShareView
      ride={{ data: { journey }, done } as never}
      record={{ requestId: 'r1', plan: { pickup: {}, destination: {} } } as never}
      owner="u1"
      onBack={jest.fn()}
      onHelp={jest.fn()}
    />,
  );
  await fireEvent.press(screen.getByRole('button', { name: 'Done' }));
  expect(done).toHaveBeenCalled();
});
