import { act, render, screen, userEvent } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { Press } from '../base/Press';
import { LayerHost } from './LayerHost';
import { useAsk } from './useAsk';

function Card({ hear }: { hear: (answer: string | null) => void }) {
  const ask = useAsk();
  const remove = async () => {
    const answers = [
      { id: 'remove', title: 'Remove card', danger: true },
      { id: 'keep', title: 'Keep it' },
    ] as const;
    hear(await ask({ title: 'Remove this card?', answers }));
  };
  return <Press label="Remove" onPress={remove} />;
}

test.each([
  ['its answer', () => userEvent.press(screen.getByRole('button', { name: 'Keep it' })), 'keep'],
  ['null after the back button', () => act(() => DeviceEventEmitter.emit('hardwareBackPress')), null],
  ['null when the page that asked is gone', () => screen.rerender(<LayerHost>{null}</LayerHost>), null],
])('a question gives %s', async (_, answer, given) => {
  const hear = jest.fn();
  await render(
    <LayerHost>
      <Card hear={hear} />
    </LayerHost>,
  );
  await userEvent.press(screen.getByRole('button', { name: 'Remove' }));
  expect(screen.getByRole('heading', { name: 'Remove this card?' })).toBeVisible();
  await answer();
  expect(hear.mock.calls).toEqual([[given]]);
  expect(screen.queryByRole('heading')).toBeNull();
});

function Farewell() {
  const ask = useAsk();
  const tell = () => ask({ title: 'You are signed in', answers: [{ id: 'ok', title: 'OK' }], stays: true });
  return <Press label="Sign in" onPress={tell} />;
}

test('news that stays outlives the page that told it', async () => {
  await render(
    <LayerHost>
      <Farewell />
    </LayerHost>,
  );
  await userEvent.press(screen.getByRole('button', { name: 'Sign in' }));
  await screen.rerender(<LayerHost>{null}</LayerHost>);
  await userEvent.press(screen.getByRole('button', { name: 'OK' }));
  expect(screen.queryByRole('heading')).toBeNull();
});
