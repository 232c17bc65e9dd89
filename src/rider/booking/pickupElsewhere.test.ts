import { act, renderHook } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { currentFix, reverseAddress } from '../../maps/location';
import type { BookingProps } from './Booking';
import { sandton, soweto } from './planFixture';
import { useBooking } from './useBooking';

jest.mock('../../maps/location');
jest.mock('../../platform/permissions', () => ({
  readPermission: async () => ({ status: 'granted', precise: true, canAsk: false }),
}));
const stand = (place: typeof sandton) =>
  jest
    .mocked(currentFix)
    .mockResolvedValue({ ...place, accuracy_meters: 8, heading_degrees: null, speed_mps: null });

test.failing('a rider who opens the app again in the evening is picked up where they are then', async () => {
  jest.useFakeTimers({ now: Date.parse('2027-03-01T06:00:00Z'), advanceTimers: true });
  AppState.currentState = 'active';
  const listen = jest.spyOn(AppState, 'addEventListener');
  jest.mocked(reverseAddress).mockResolvedValue('Current location');
  stand(soweto);
  const api = { epoch: 1, session: { user: { id: 'u1' } }, request: async () => ({}) };
  const { result } = await renderHook(() => useBooking({ api } as unknown as BookingProps));
  await act(async () => undefined);
  expect(result.current.plan.pickup).toMatchObject({ lat: soweto.lat });

  const turn = (state: 'background' | 'active') =>
    act(async () => {
      AppState.currentState = state;
      for (const [, changed] of listen.mock.calls) changed(state);
    });
  await turn('background');
  jest.setSystemTime(Date.parse('2027-03-01T16:00:00Z'));
  stand(sandton);
  await turn('active');
  expect(result.current.plan.pickup).toMatchObject({ lat: sandton.lat });
});
