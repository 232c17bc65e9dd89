import { act, fireEvent, render, screen, userEvent } from '@testing-library/react-native';
import { useEffect, useState } from 'react';
import { Text } from 'react-native';
import { Press } from '../base/Press';
import { Layer, type LayerProps } from './Layer';
import { LayerHost } from './LayerHost';

jest.unmock('./useSettled');
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const wait = (time: number) => act(() => jest.advanceTimersByTime(time));

function Ending({ onEnd }: { onEnd: () => void }) {
  const [reviewed, setReviewed] = useState(false);
  return reviewed ? (
    <Press final label="End ride" onPress={onEnd} />
  ) : (
    <Press label="Review" onPress={() => setReviewed(true)} />
  );
}

test('a finger that meant another button ends nothing, and one that means it does', async () => {
  const end = jest.fn();
  await render(<Ending onEnd={end} />, { wrapper: LayerHost });
  await press('Review');
  await press('End ride');
  await wait(400);
  await press('End ride');
  expect(end).not.toHaveBeenCalled();
  await wait(100);
  await press('End ride');
  expect(end).toHaveBeenCalledTimes(1);
});

test.each<[string, Partial<LayerProps>]>([
  ['an offer', { level: 'offer' }],
  ['a bar', { kind: 'bar' }],
])(
  'just after %s has gone, a press does nothing to the ride beneath it, and help waits for nobody',
  async (_, above) => {
    const arrive = jest.fn();
    const help = jest.fn();
    const app = (there: boolean) => (
      <>
        <Press final label="I’ve arrived" onPress={arrive} />
        <Press label="SOS" onPress={help} />
        {there ? (
          <Layer {...above} label="News">
            <Text>R80</Text>
          </Layer>
        ) : null}
      </>
    );
    const { rerender } = await render(app(true), { wrapper: LayerHost });
    await wait(5000);
    await rerender(app(false));
    await press('I’ve arrived');
    await press('SOS');
    expect(arrive).not.toHaveBeenCalled();
    expect(help).toHaveBeenCalledTimes(1);
    await wait(500);
    await press('I’ve arrived');
    expect(arrive).toHaveBeenCalledTimes(1);
  },
);

function Changing({ onPress }: { onPress: (name: string) => void }) {
  const [name, setName] = useState('I’ve arrived');
  useEffect(() => {
    const timer = setTimeout(() => setName('Start trip'), 1000);
    return () => clearTimeout(timer);
  }, []);
  return <Press final label={name} onPress={() => onPress(name)} />;
}

test('a slow finger means what the button was as it came down', async () => {
  const pressed = jest.fn();
  const user = userEvent.setup({
    // In steps, so that the page is drawn while the finger is down.
    async advanceTimers(time) {
      for (let past = 0; past <= time; past += 100) await wait(100);
    },
  });
  await render(<Changing onPress={pressed} />, { wrapper: LayerHost });
  await wait(600);
  await user.longPress(screen.getByRole('button', { name: 'I’ve arrived' }), { duration: 1500 });
  expect(pressed).not.toHaveBeenCalled();
  await user.longPress(screen.getByRole('button', { name: 'Start trip' }), { duration: 1500 });
  expect(pressed.mock.calls).toEqual([['Start trip']]);
});
