import { renderHook } from '@testing-library/react-native';
import { useCenter } from './useCenter';

jest.mock('../../maps/location');

const car = (lat: number) => ({ lat, lng: 28.2, recorded_at: new Date().toISOString() });

test('the map looks at the car again after a ride, and not before', async () => {
  const { result, rerender } = await renderHook(
    ({ lat, away }: { lat: number; away: boolean }) => useCenter(car(lat), away),
    { initialProps: { lat: -25.74, away: false } },
  );
  await rerender({ lat: -25.75, away: false });
  expect(result.current.center).toMatchObject({ lat: -25.74 });
  await rerender({ lat: -25.76, away: true });
  await rerender({ lat: -25.79, away: true });
  await rerender({ lat: -25.79, away: false });
  expect(result.current.center).toMatchObject({ lat: -25.79, lng: 28.2 });
});
