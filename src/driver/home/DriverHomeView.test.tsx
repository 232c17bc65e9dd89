import { act, fireEvent, render, screen } from '@testing-library/react-native';
import React from 'react';
import { Animated, Text } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
// biome-ignore lint/correctness/noUnresolvedImports: only Jest and the type check find this folder's index.
import { createGestureController } from 'react-native-gesture-handler/jest-utils';
import { type AvailabilityProps, DriverAvailabilitySlider } from './DriverAvailabilitySlider';
import { HomeSheet } from './HomeSheet';

/** Drags by so many points; what React draws meanwhile is counted. */
async function drag(id: string, by: { translationX?: number; translationY?: number }, drawn: jest.Mock) {
  const finger = createGestureController(id);
  await act(() => {
    finger.begin();
    finger.activate();
  });
  drawn.mockClear();
  await act(() => finger.update(by));
  const meanwhile = drawn.mock.calls.length;
  await act(() => finger.end(by));
  return meanwhile;
}

const slider = () => screen.getByRole('slider', { name: 'Driver availability' });

async function openSlider(props: Partial<AvailabilityProps>) {
  const drawn = jest.fn();
  const onToggle = jest.fn(async () => undefined);
  const all = { online: false, confirmed: true, canToggle: true, busy: false, onToggle, ...props };
  const slider = (online: boolean) => (
    <GestureHandlerRootView>
      <React.Profiler id="slider" onRender={drawn}>
        <DriverAvailabilitySlider {...all} online={online} />
      </React.Profiler>
    </GestureHandlerRootView>
  );
  const { rerender } = await render(slider(all.online));
  return { drawn, onToggle, become: (online: boolean) => rerender(slider(online)) };
}

test.each([
  ['just past the middle, it goes online', { online: false }, 74, 1],
  ['in the middle, it goes back', { online: false }, 73.5, 0],
  ['past the middle the other way, it goes offline', { online: true }, -74, 1],
  ['further to where it is, nothing changes', { online: true }, 74, 0],
  ['while the state is old, nothing changes', { busy: true }, 140, 0],
  ['before the state is known, nothing changes', { confirmed: false }, 140, 0],
])('let go %s', async (_, props, translationX, changes) => {
  const { drawn, onToggle } = await openSlider(props);
  expect(await drag('availability', { translationX }, drawn)).toBe(0);
  expect(onToggle).toHaveBeenCalledTimes(changes);
});

test('who taps the slider learns how it is meant', async () => {
  const { onToggle } = await openSlider({});
  const finger = createGestureController('availability');
  await act(() => {
    finger.begin();
    finger.fail();
  });
  screen.getByText('Slide right to go online');
  expect(onToggle).not.toHaveBeenCalled();
});

test('a change shows while it runs, and after it what the backend says', async () => {
  let end = () => {};
  const onToggle = () => new Promise<void>((done) => (end = done));
  const { become } = await openSlider({ onToggle });
  const goOnline = () =>
    fireEvent(slider(), 'accessibilityAction', { nativeEvent: { actionName: 'increment' } });
  await goOnline();
  expect(slider()).toHaveAccessibilityValue({ text: 'Going online…' });
  // The backend may tell of it before the change is over.
  await become(true);
  expect(slider()).toHaveAccessibilityValue({ text: 'Going online…' });
  await become(false);
  await act(async () => end());
  expect(slider()).toHaveAccessibilityValue({ text: 'Offline' });
});

test('the sheet follows the finger without drawing anything anew, and rests at the nearest stop', async () => {
  const drawn = jest.fn();
  const moved = jest.spyOn(Animated.Value.prototype, 'setValue');
  const onImmersive = jest.fn();
  await render(
    <React.Profiler id="sheet" onRender={drawn}>
      <HomeSheet
        map={(_height, covered) => <Text>{`${covered} covered`}</Text>}
        header={null}
        onMap={() => null}
        controls={null}
        onImmersive={onImmersive}
      >
        {(position) => <Text>{position}</Text>}
      </HomeSheet>
    </React.Profiler>,
  );
  moved.mockClear();
  expect(await drag('dashboard', { translationY: 100 }, drawn)).toBe(0);
  expect(moved).toHaveBeenCalledWith(614 - 152);
  screen.getByText('104 covered');
  expect(onImmersive).toHaveBeenLastCalledWith(true);
  const handle = screen.getByRole('button', { name: 'Expand or collapse dashboard' });
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 1000);
  await fireEvent.press(handle);
  screen.getByText('collapsed');
  await fireEvent.press(handle);
  screen.getByText('expanded');
});
