import { act, fireEvent, render, screen } from '@testing-library/react-native';
import React from 'react';
// biome-ignore lint/correctness/noUnresolvedImports: only Jest and the type check find this folder's index.
import { createGestureController } from 'react-native-gesture-handler/jest-utils';
import { SlideComplete } from './SlideComplete';

async function slider(width: number, disabled = false) {
  const complete = jest.fn();
  const drawn = jest.fn();
  const show = (off: boolean) => (
    <React.Profiler id="slider" onRender={drawn}>
      <SlideComplete disabled={off} onComplete={complete} />
    </React.Profiler>
  );
  const { rerender } = await render(show(disabled));
  const track = screen.getByRole('button');
  await fireEvent(track, 'layout', { nativeEvent: { layout: { width } } });
  const swipe = async (translationX: number, meanwhile?: () => unknown) => {
    const finger = createGestureController('slide-complete');
    await act(() => {
      finger.begin();
      finger.activate();
      for (let step = 1; step <= 20; step++) finger.update({ translationX: (translationX * step) / 20 });
    });
    await meanwhile?.();
    await act(() => finger.end({ translationX }));
  };
  const activate = () => fireEvent(track, 'accessibilityAction', { nativeEvent: { actionName: 'activate' } });
  return { complete, drawn, swipe, activate, disable: () => rerender(show(true)) };
}

test.each([
  [300, 200, 0],
  [300, 201, 1],
  [300, 400, 1],
  [140, 140, 0],
])('on a track of %s, a swipe of %s completes %s times', async (width, dx, times) => {
  const { complete, drawn, swipe } = await slider(width);
  drawn.mockClear();
  await swipe(dx);
  expect(complete).toHaveBeenCalledTimes(times);
  expect(drawn).not.toHaveBeenCalled();
});

test('what is switched off, or becomes so under the finger, does not complete', async () => {
  const { complete, swipe, activate, disable } = await slider(300);
  await swipe(250, disable);
  await activate();
  expect(complete).not.toHaveBeenCalled();
});

test('a screen reader completes without a swipe', async () => {
  const { complete, activate } = await slider(140);
  await activate();
  expect(complete).toHaveBeenCalledTimes(1);
});
