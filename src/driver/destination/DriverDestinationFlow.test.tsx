import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { ApiError, lostAnswer } from '../../core/apiError';
import { forgetOutcomes, outcomes } from '../../core/outcomes';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverDestinationFlow } from './DriverDestinationFlow';

jest.mock('../../maps/RideMap', () => ({ RideMap: () => null }));
const mockNew = { lat: -26.1, lng: 28.05, address: '77 New Street' };
jest.mock('../../maps/location', () => ({
  findNamedPlaces: async () => [{ point: mockNew, name: 'New Street', subtitle: '' }],
}));

const home = { lat: -25.78, lng: 28.27, address: '4 Protea Road' };
const work = { lat: -25.75, lng: 28.19, address: '9 Church Street' };

const settings = { is_online: true, active: null, home, work, favourites: [] as object[] };

async function open(write: (path: string, body?: object) => unknown, read = (): object => settings) {
  AppState.currentState = 'active';
  const request = async (path: string, method = 'GET', body?: object) =>
    method === 'GET' ? read() : write(path, body);
  const [closed, updated] = [jest.fn(), jest.fn()];
  const api = { request, epoch: 0, session: { user: { id: 'd' } } };
  const page = await render(
    <LayerHost>
      <DriverDestinationFlow
        api={api as never}
        onClose={closed}
        onUpdated={updated}
        onNavigate={() => undefined}
      />
    </LayerHost>,
  );
  await fireEvent.press(await screen.findByText('4 Protea Road'));
  await fireEvent.press(screen.getByLabelText('Set Destination'));
  return { api, page, closed, updated };
}

test('a destination that is saved after its page closed closes no other page, and driver and home hear of it', async () => {
  let save: () => void = () => undefined;
  const { page, closed, updated } = await open(() => new Promise<object>((done) => (save = () => done({}))));
  await page.rerender(<LayerHost>{null}</LayerHost>);
  await act(async () => save());
  expect(updated).toHaveBeenCalled();
  expect(closed).not.toHaveBeenCalled();
  expect(outcomes.get()).toMatchObject([{ text: 'Your changes are saved.' }]);
  forgetOutcomes();
});

test('a refusal says what to do, and keeps the choice', async () => {
  const { closed } = await open(() => {
    throw new ApiError('LOCATION_REQUIRED', 409);
  });
  await screen.findByText('A fresh GPS location is required. Check location access and try again.');
  expect(screen.getByLabelText('Set Destination')).toBeEnabled();
  expect(closed).not.toHaveBeenCalled();
});

test('a second try that takes long sends nothing to the account of whoever has signed in meanwhile', async () => {
  const sent = jest.fn(() => {
    throw lostAnswer();
  });
  let end = () => {};
  let hangs = false;
  const { api } = await open(sent, () =>
    hangs ? new Promise((_, fail) => (end = () => fail(new ApiError('SESSION_CHANGED')))) : settings,
  );
  hangs = true;
  await fireEvent.press(screen.getByLabelText('Set Destination'));
  expect(sent).toHaveBeenCalledTimes(1);
  Object.assign(api, { epoch: 2, session: { user: { id: 'other' } } });
  await act(async () => end());
  expect(sent).toHaveBeenCalledTimes(1);
});

test('a switch and a place are saved as the driver left them', async () => {
  const sent: unknown[] = [];
  await open((path, body) => {
    sent.push([path.replace('/v1/driver/destination/', ''), body]);
    return {};
  });
  const press = async (label: string) => fireEvent.press(await screen.findByLabelText(label));
  await press('Automatic Home destination');
  await press('Enable automatic Home');
  await press('Save Settings');
  await press('Edit Work');
  await press('Save Changes');
  expect(sent.slice(1)).toEqual([
    ['automatic-home', { enabled: true }],
    ['place/work', { id: undefined, name: 'Work', point: work }],
  ]);
  // The driver reads it on the page, so nothing is told elsewhere.
  expect(outcomes.get()).toEqual([]);
});

test('a driver who has moved, and was on the way to the old home, heads for the new one', async () => {
  const sent: unknown[] = [];
  await open((_, body) => {
    sent.push(body);
    return {};
  });
  const press = async (label: string) => fireEvent.press(await screen.findByLabelText(label));
  await press('Edit Home');
  await press('Clear selection');
  await fireEvent.changeText(await screen.findByLabelText('Search for an address'), 'new street');
  await fireEvent.press(await screen.findByText('New Street'));
  await press('Save Changes');
  await press('Set Destination');
  await waitFor(() => expect(sent.at(-1)).toMatchObject({ label: 'Home', point: mockNew }));
});

test.each([
  ['that arrived isn’t kept twice', true, 'Gym'],
  ['that arrived isn’t kept twice when the driver names it anew', true, 'Sport'],
  ['that never arrived is sent again, though one like it was there before', false, 'Gym'],
])('a favourite whose answer was lost and %s', async (_, arrives, name) => {
  const lost = () => {
    throw lostAnswer();
  };
  const kept: object[] = [{ id: 'old', name: 'Gym', point: mockNew }];
  let tries = 0;
  let down = false;
  await open(
    (path, body) => {
      if (!path.endsWith('favourite')) return {};
      tries += 1;
      if (tries > 1 || arrives) kept.splice(1, Object(body).id ? 1 : 0, { ...body, id: 'new' });
      if (tries > 1) return {};
      down = arrives;
      return lost();
    },
    () => (down ? lost() : { ...settings, favourites: [...kept] }),
  );
  const press = async (label: string) => fireEvent.press(await screen.findByLabelText(label));
  await press('Add Favourite');
  await fireEvent.changeText(await screen.findByLabelText('Place name'), 'Gym');
  await fireEvent.changeText(screen.getByLabelText('Search for an address'), 'new street');
  await fireEvent.press(await screen.findByText('New Street'));
  await press('Save Changes');
  await screen.findByRole('alert');
  down = false;
  await fireEvent.changeText(screen.getByLabelText('Place name'), name);
  await press('Save Changes');
  await screen.findByLabelText('Set Destination');
  expect(kept).toMatchObject([{ name: 'Gym' }, { name }]);
});
