import { act, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { Layer } from '../ui/layers/Layer';
import { LayerHost } from '../ui/layers/LayerHost';
import { RequestEnded } from './RequestEnded';

beforeEach(() => {
  jest.useFakeTimers();
  AppState.currentState = 'active';
});
afterEach(() => jest.useRealTimers());

test.each([
  ['what was agreed goes by itself', { agreed: true, covered: false }, 1],
  ['what was agreed waits beneath another page', { agreed: true, covered: true }, 0],
  ['a refusal stays until it was read', { agreed: false, covered: false }, 0],
])('%s', async (_, { agreed, covered }, gone) => {
  const onEndRead = jest.fn();
  const page = (under: boolean) => (
    <>
      <RequestEnded request={{ ended: 'How it ended', agreed, onEndRead }} />
      <Layer open={under} label="Messages">
        {null}
      </Layer>
    </>
  );
  await render(page(covered), { wrapper: LayerHost });
  await act(() => jest.advanceTimersByTime(60_000));
  expect(onEndRead).toHaveBeenCalledTimes(gone);
  // Whoever comes back to the page still has time to read it.
  await screen.rerender(page(false));
  await act(() => jest.advanceTimersByTime(15_000));
  expect(onEndRead).toHaveBeenCalledTimes(gone);
});
