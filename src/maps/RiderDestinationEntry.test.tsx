import { act, render, screen, userEvent } from '@testing-library/react-native';
import type { ApiClient } from '../core/apiClient';
import { reportDriverNetwork } from '../core/connection';
import type { Point } from '../core/records/trip';
import { LayerHost } from '../ui/layers/LayerHost';
import { findNamedPlaces } from './location';
import { Planner } from './mapHarness';
import { retrieve, suggest } from './placeSearch';

jest.mock('./location');
jest.mock('./placeSearch');
jest.useFakeTimers();

const api = {
  request: async () => ({ available: true, public_token: `pk.${'a'.repeat(20)}` }),
} as unknown as ApiClient;
const zoo = { lat: -25.7, lng: 28.2, address: 'The zoo' };
const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTime });

test('the details of a place fill the field for which it was chosen, or none', async () => {
  jest.mocked(suggest).mockResolvedValue([{ mapbox_id: '1', name: 'Zoo' } as never]);
  jest.mocked(findNamedPlaces).mockRejectedValue(new Error());
  let arrive = (_: Point) => {};
  jest.mocked(retrieve).mockImplementation(() => new Promise((done) => (arrive = done)));
  await render(<Planner api={api} />, { wrapper: LayerHost });
  const [pickup, destination] = [screen.getByLabelText('Pickup'), screen.getByLabelText('Destination')];

  await user.type(destination, 'zoo');
  await act(() => jest.advanceTimersByTimeAsync(450));
  await user.press(screen.getByRole('button', { name: 'Choose Zoo' }));
  await user.type(pickup, 'h');
  await act(async () => arrive(zoo));
  expect([pickup.props.value, destination.props.value]).toEqual(['h', 'zoo']);

  await user.press(destination);
  await user.type(destination, '!');
  await act(() => jest.advanceTimersByTimeAsync(450));
  await user.press(screen.getByRole('button', { name: 'Choose Zoo' }));
  await act(async () => arrive(zoo));
  expect([pickup.props.value, destination.props.value]).toEqual(['h', 'The zoo']);
  expect(screen.queryByRole('button', { name: 'Choose Zoo' })).toBeNull();
});

test('places found for an earlier text do not come back with the next one', async () => {
  jest.mocked(suggest).mockResolvedValue([]);
  jest.mocked(findNamedPlaces).mockResolvedValue([{ name: 'Zoo', subtitle: 'Pretoria', point: zoo }]);
  await render(<Planner api={api} />, { wrapper: LayerHost });
  const destination = screen.getByLabelText('Destination');
  await user.type(destination, 'zoo');
  await act(() => jest.advanceTimersByTimeAsync(450));
  await user.press(screen.getByRole('button', { name: 'Choose Zoo' }));
  await user.press(screen.getByRole('button', { name: 'Clear destination' }));
  await user.type(destination, 'ho');
  expect(screen.queryByRole('button', { name: 'Choose Zoo' })).toBeNull();
});

test('a place that both searches know is listed once, and a search that finds none says so', async () => {
  jest
    .mocked(suggest)
    .mockResolvedValue([
      { mapbox_id: '1', name: 'ZOO', place_formatted: 'Pretoria' } as never,
      { mapbox_id: '2', name: 'Zoo', place_formatted: 'Johannesburg' } as never,
    ]);
  jest
    .mocked(findNamedPlaces)
    .mockResolvedValue([{ name: 'Zoo', subtitle: 'Boom Street, Pretoria, Gauteng', point: zoo }]);
  await render(<Planner api={api} />, { wrapper: LayerHost });
  const destination = screen.getByLabelText('Destination');
  await user.type(destination, 'zoo');
  await act(() => jest.advanceTimersByTimeAsync(450));
  expect(screen.getAllByRole('button', { name: /^Choose Zoo/i })).toHaveLength(2);

  jest.mocked(suggest).mockResolvedValue([]);
  jest.mocked(findNamedPlaces).mockRejectedValue(new Error());
  await user.type(destination, 'x');
  await act(() => jest.advanceTimersByTimeAsync(450));
  expect(screen.getByText(/^No place was found/)).toBeOnTheScreen();
});

test('what couldn’t be looked up without a connection is found once that is back', async () => {
  jest.mocked(suggest).mockRejectedValue(new Error());
  jest.mocked(findNamedPlaces).mockRejectedValue(new Error());
  reportDriverNetwork('offline');
  await render(<Planner api={api} />, { wrapper: LayerHost });
  await user.type(screen.getByLabelText('Destination'), 'zoo');
  await act(() => jest.advanceTimersByTimeAsync(450));
  expect(screen.getByText(/^Live place search is unavailable/)).toBeOnTheScreen();
  jest.mocked(suggest).mockResolvedValue([{ mapbox_id: '1', name: 'Zoo' } as never]);
  await act(async () => reportDriverNetwork('online'));
  await act(() => jest.advanceTimersByTimeAsync(450));
  expect(screen.getByRole('button', { name: 'Choose Zoo' })).toBeOnTheScreen();
  expect(screen.queryByText(/^Live place search is unavailable/)).toBeNull();
});
