import { fireEvent, render, screen } from '@testing-library/react-native';
import React from 'react';
import { Animated, Text } from 'react-native';
import { MapStage, type MapStageProps } from './MapStage';

const map = (_stage: number, sheet: number) => <Text>{`map above ${sheet}`}</Text>;
const handle = () => screen.getByRole('slider');
const adjust = (actionName: string) =>
  fireEvent(handle(), 'accessibilityAction', { nativeEvent: { actionName } });

/** A finger on the handle at a height, as the phone reports it. */
const touch = (y: number, before: number, time: number) => ({
  nativeEvent: { touches: [{}], changedTouches: [{}], pageX: 200, pageY: y, timestamp: time },
  touchHistory: {
    numberActiveTouches: 1,
    indexOfSingleActiveTouch: 0,
    mostRecentTimeStamp: time,
    touchBank: [
      {
        touchActive: true,
        startPageX: 200,
        startPageY: 350,
        startTimeStamp: 0,
        currentPageX: 200,
        currentPageY: y,
        currentTimeStamp: time,
        previousPageX: 200,
        previousPageY: before,
        previousTimeStamp: time - 16,
      },
    ],
  },
});

const finger = (step: 'Grant' | 'Move' | 'Release', y: number, before: number, time: number) =>
  fireEvent(handle(), `responder${step}`, touch(y, before, time));

test('a drag moves the sheet with the finger, and draws nothing anew until it ends', async () => {
  const drawn = jest.fn();
  const moved = jest.spyOn(Animated.Value.prototype, 'setValue');
  await render(
    <React.Profiler id="stage" onRender={drawn}>
      <MapStage map={map} />
    </React.Profiler>,
  );
  await finger('Grant', 350, 350, 0);
  drawn.mockClear();
  moved.mockClear();
  for (let step = 1; step <= 60; step++) await finger('Move', 350 - step * 5, 355 - step * 5, step * 16);
  expect(drawn).not.toHaveBeenCalled();
  expect(moved.mock.calls.slice(0, 3)).toEqual([[273], [268], [263]]);
  expect(moved).toHaveBeenLastCalledWith(0);
  await finger('Release', 50, 50, 1000);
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

test('a request moves the sheet once for each key', async () => {
  await render(stage({ initialPosition: 'map', positionRequest: { position: 'full', key: 1 } }));
  expect(handle()).toHaveAccessibilityValue({ text: 'Expanded' });
  await screen.rerender(stage({ positionRequest: { position: 'half', key: 1 } }));
  expect(handle()).toHaveAccessibilityValue({ text: 'Expanded' });
  await screen.rerender(stage({ positionRequest: { position: 'half', key: 2 } }));
  expect(handle()).toHaveAccessibilityValue({ text: 'Halfway' });
});
