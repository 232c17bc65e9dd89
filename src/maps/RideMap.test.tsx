import { act, render, screen, userEvent } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { appApi } from '../core/build';
import type { MapFrameProps } from '../platform/mapFrame';
import { Shown } from '../ui/Shown';
import { RideMap } from './RideMap';

let frame: MapFrameProps;
jest.mock('../platform/mapFrame', () => ({
  MapFrame: (props: MapFrameProps) => {
    frame = props;
    return null;
  },
}));

beforeEach(() => {
  jest.useFakeTimers();
  AppState.currentState = 'active';
  jest.spyOn(appApi, 'request').mockResolvedValue({ available: true, public_token: `pk.${'a'.repeat(20)}` });
});

const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const idIn = (html: string) => /"id":"([^"]+)"/.exec(html)?.[1];
const say = (message: object, more = {}) =>
  act(async () => frame.onMessage(JSON.stringify({ vuroMap: true, id: idIn(frame.html), message, ...more })));

test('only the own page is heard, and only what can be a place', async () => {
  const pins: object[] = [];
  const ready = jest.fn();
  await render(<RideMap picker onPin={(pin) => pins.push(pin)} onReady={ready} />);
  await pass(0);
  const pin = { type: 'PIN', lat: 1, lng: 2 };
  await say(pin);
  await say({ ...pin, lat: 91 });
  await say(pin, { id: 'other' });
  await say(pin, { vuroMap: 'true' });
  await say({ ...pin, more: 'x'.repeat(2000) });
  await act(async () => frame.onMessage('{'));
  expect(pins).toEqual([{ lat: 1, lng: 2 }]);
  await say({ type: 'READY' });
  expect(ready.mock.calls).toEqual([[false], [true]]);
});

test('a silent page is given up after 25 seconds, and tried again as a new one', async () => {
  await render(<RideMap />);
  await pass(0);
  const first = idIn(frame.html);
  await pass(25_000);
  expect(screen.getByRole('alert')).toHaveTextContent(/taking too long .* \(MAP_TIMEOUT\)$/);
  await userEvent.setup({ advanceTimers: jest.advanceTimersByTime }).press(screen.getByRole('button'));
  expect(idIn(frame.html)).not.toBe(first);
  await say({ type: 'ERROR', code: 'constructor' });
  await pass(25_000);
  expect(screen.getByRole('alert')).toHaveTextContent(/\(MAP_NETWORK\)$/);
});

test('a map out of sight waits until it can be seen, and one that is there stays', async () => {
  frame = undefined as never;
  const map = (when: boolean) => (
    <Shown when={when}>
      <RideMap />
    </Shown>
  );
  const { rerender } = await render(map(false));
  await pass(60_000);
  expect(frame).toBeUndefined();
  await rerender(map(true));
  expect(screen.getByText('Loading map…')).toBeVisible();
  const first = idIn(frame.html);
  await say({ type: 'READY' });
  await rerender(map(false));
  await pass(60_000);
  await rerender(map(true));
  expect(screen.queryByText('Loading map…')).toBeNull();
  expect(idIn(frame.html)).toBe(first);
});

test('a marker goes when it expires, without a new answer', async () => {
  const expires_at = new Date(Date.now() + 1500).toISOString();
  await render(<RideMap markers={[{ lat: 1, lng: 2, label: 'Car', kind: 'nearby', expires_at }]} />);
  await pass(0);
  expect(frame.script).toContain('Car');
  await pass(2000);
  expect(frame.script).not.toContain('Car');
});

test('a map that was switched off for a while loads anew', async () => {
  const ready = jest.fn();
  await render(<RideMap onReady={ready} />);
  await pass(0);
  await say({ type: 'READY' });
  jest.mocked(appApi.request).mockResolvedValueOnce({ available: false });
  await pass(60_000);
  expect(screen.getByRole('alert')).toHaveTextContent('Map access is not configured yet.');
  await pass(60_000);
  expect(screen.getByText('Loading map…')).toBeVisible();
  expect(ready).toHaveBeenLastCalledWith(false);
});

test('a map that lost its line comes back with it, and one on which a place is chosen waits for a press', async () => {
  const { unmount } = await render(<RideMap />);
  await pass(0);
  const first = idIn(frame.html);
  await say({ type: 'READY' });
  await say({ type: 'ERROR', code: 'MAP_NETWORK' });
  jest.mocked(appApi.request).mockRejectedValueOnce(new Error('No line.'));
  await pass(30_000);
  expect(idIn(frame.html)).toBe(first);
  await pass(30_000);
  expect(idIn(frame.html)).not.toBe(first);
  await unmount();

  await render(<RideMap picker />);
  await pass(0);
  const chosen = idIn(frame.html);
  await say({ type: 'ERROR', code: 'MAP_NETWORK' });
  await pass(90_000);
  expect(idIn(frame.html)).toBe(chosen);
});
