import { act, fireEvent, render, screen } from '@testing-library/react-native';
import React, { useState } from 'react';
import { Animated, Text } from 'react-native';
// biome-ignore lint/correctness/noUnresolvedImports: only Jest and the type check find this folder's index.
import { createGestureController } from 'react-native-gesture-handler/jest-utils';
import { MapStage, type MapStageProps } from './MapStage';
import type { SheetPosition } from './sheetStops';

const map = (_stage: number, sheet: number) => <Text>{`map above ${sheet}`}</Text>;
const handle = () => screen.getByRole('slider');
const adjust = (actionName: string) =>
  fireEvent(handle(), 'accessibilityAction', { nativeEvent: { actionName } });

test('a drag moves the sheet with the finger, and draws nothing anew until it ends', async () => {
  const drawn = jest.fn();
  const moved = jest.spyOn(Animated.Value.prototype, 'setValue');
  await render(
    <React.Profiler id="stage" onRender={drawn}>
      <MapStage map={map} />
    </React.Profiler>,
  );
  const finger = createGestureController('sheet');
  await act(() => {
    finger.begin();
    finger.activate();
  });
  drawn.mockClear();
  moved.mockClear();
  await act(() => {
    for (let step = 1; step <= 60; step++) finger.update({ translationY: step * -5 });
  });
  expect(drawn).not.toHaveBeenCalled();
  expect(moved.mock.calls.slice(0, 3)).toEqual([[273], [268], [263]]);
  expect(moved).toHaveBeenLastCalledWith(0);
  await act(() => finger.end({ translationY: -300 }));
  expect(handle()).toHaveAccessibilityValue({ text: 'Expanded' });
});

const stage = (props?: Partial<MapStageProps>) => (
  <MapStage
    map={map}
    collapsedContent={<Text>Summary</Text>}
    sheetToolbar={<Text>Tabs</Text>}
    sheetFooter={<Text>Start</Text>}
    {...props}
  >
    <Text>Details</Text>
  </MapStage>
);

test('the actions beside the drag go from stop to stop, and each shows its own parts', async () => {
  await render(stage());
  for (const [action, text, map, shown, hidden] of [
    ['decrement', 'Mostly map', /above 120/, ['Summary', 'Start'], ['Tabs', 'Details']],
    ['increment', 'Halfway', /above 350/, ['Tabs', 'Details', 'Start'], ['Summary']],
    ['increment', 'Expanded', null, ['Tabs', 'Details', 'Start'], ['Summary']],
    ['increment', 'Expanded', null, ['Tabs', 'Details', 'Start'], ['Summary']],
  ] as const) {
    await adjust(action);
    expect(handle()).toHaveAccessibilityValue({ text });
    if (map) expect(screen.getByText(map)).toBeVisible();
    else expect(screen.queryByText(/^map/)).toBeNull();
    for (const part of shown) expect(screen.getByText(part)).toBeVisible();
    for (const part of hidden) expect(screen.queryByText(part)).toBeNull();
  }
});

function PageWithOptions() {
  const [moveTo, setMoveTo] = useState<SheetPosition | null>(null);
  return (
    <>
      <Text onPress={() => setMoveTo('full')}>Options</Text>
      {stage({ initialPosition: 'map', moveTo, onMoved: () => setMoveTo(null) })}
    </>
  );
}

test('a page moves its sheet, also back to where it had moved it before', async () => {
  await render(<PageWithOptions />);
  for (const _ of ['first', 'again']) {
    await fireEvent.press(screen.getByText('Options'));
    expect(handle()).toHaveAccessibilityValue({ text: 'Expanded' });
    await adjust('decrement');
    expect(handle()).toHaveAccessibilityValue({ text: 'Halfway' });
  }
});
