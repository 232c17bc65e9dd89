import { act, fireEvent, render, screen } from '@testing-library/react-native';
import React, { createRef } from 'react';
import { Text } from 'react-native';
// biome-ignore lint/correctness/noUnresolvedImports: only Jest and the type check find this folder's index.
import { createGestureController } from 'react-native-gesture-handler/jest-utils';
import { RiderPickupStage, type RiderPickupStageProps, type StageHandle } from './RiderPickupStage';
import { stageStops } from './stageStops';

test.each([
  ['without a title', [720, 72, 376], [172, 376, 648]],
  ['with a title', [720, 106, 450], [172, 450, 614]],
  ['on the smallest stage', [200, 72, 450], [172, 216, 232]],
  ['with a summary in large text', [720, 106, 338, 240], [240, 338, 614]],
] as const)('the stops %s', (_, [height, space, middle, needed], [map, half, full]) => {
  expect(stageStops(height, space, { half: middle, map: needed })).toEqual({ map, half, full });
});

const press = jest.fn();
const stage = (props?: Partial<RiderPickupStageProps>) => (
  <RiderPickupStage
    map={(height, inset) => <Text>{`map ${height} above ${inset}`}</Text>}
    compact={<Text>Summary</Text>}
    footer={<Text>Footer</Text>}
    onBack={press}
    onDetails={press}
    onSafety={press}
    onRecenter={press}
    {...props}
  >
    <Text>Details</Text>
  </RiderPickupStage>
);
const handle = () => screen.getByRole('slider');
const expectAt = (text: string) => expect(handle()).toHaveAccessibilityValue({ text });

test('the handle goes on with every tap, and the panel falls back once before the screen closes', async () => {
  const ref = createRef<StageHandle>();
  await render(stage({ ref }));
  expect(screen.getByText('map 720 above 376')).toBeVisible();
  for (const position of ['full', 'map', 'half']) {
    await fireEvent.press(handle());
    expectAt(position);
  }
  await act(() => ref.current?.reveal());
  expectAt('full');
  const fallBack = () => act(async () => ref.current?.collapseExpanded());
  expect([await fallBack(), await fallBack()]).toEqual([true, false]);
  expectAt('half');
});

test('a drag draws nothing anew until it ends, and a flick carries the panel on', async () => {
  const drawn = jest.fn();
  await render(
    <React.Profiler id="stage" onRender={drawn}>
      {stage({ assigned: true, activeRide: true })}
    </React.Profiler>,
  );
  const finger = createGestureController('panel handle');
  await act(() => {
    finger.begin();
    finger.activate();
  });
  drawn.mockClear();
  await act(() => {
    for (let step = 1; step <= 30; step++) finger.update({ translationY: step });
  });
  expect(drawn).not.toHaveBeenCalled();
  await act(() => finger.end({ translationY: 30, velocityY: 1200 }));
  expectAt('map');
  expect(screen.getByText('Summary')).toBeVisible();
  expect(screen.queryByText('Footer')).toBeNull();
});

test('help is one press away while the rider is with a driver', async () => {
  await render(stage({ assigned: true, title: 'Booking confirmed' }));
  await fireEvent.press(screen.getByRole('button', { name: 'Trip safety' }));
  await screen.rerender(stage({ assigned: true, activeRide: true, title: 'On your way' }));
  await fireEvent.press(screen.getByRole('button', { name: 'Emergency / SOS' }));
  expect(press).toHaveBeenCalledTimes(2);
});

test('the panel opens for each thing that the rider has to answer, and help stays in reach above it', async () => {
  const riding = { assigned: true, activeRide: true, title: 'On your way' };
  await render(stage(riding));
  for (const opensFor of ['one stop', 'another stop']) {
    await fireEvent.press(handle());
    if (opensFor === 'one stop') await fireEvent.press(handle());
    expectAt('map');
    await screen.rerender(stage({ ...riding, opensFor }));
    expectAt('full');
    expect(screen.getAllByRole('button', { name: 'Emergency / SOS' })).toHaveLength(1);
  }
});

test('once the rider has answered, the map is back, unless they moved the panel meanwhile', async () => {
  const asked = stage({ assigned: true, opensFor: 'a stop' });
  await render(stage({ assigned: true }));
  await screen.rerender(asked);
  expectAt('full');
  await screen.rerender(stage({ assigned: true }));
  expectAt('half');

  await screen.rerender(asked);
  await fireEvent.press(handle());
  expectAt('map');
  await screen.rerender(stage({ assigned: true }));
  expectAt('map');
});

const tall = (height: number) => ({ nativeEvent: { layout: { height } } });

test('the map is told how much of it the header covers, so that no car hides there', async () => {
  const map: RiderPickupStageProps['map'] = (_height, _inset, head) => <Text>{`map below ${head}`}</Text>;
  await render(stage({ assigned: true, title: 'Booking confirmed', map }));
  const header = screen.getByRole('heading').parent?.parent;
  if (header) await fireEvent(header, 'layout', tall(135));
  expect(screen.getByText('map below 135')).toBeVisible();
});

test('halfway, the panel is as high as what comes first in it', async () => {
  await render(stage({ assigned: true, lead: <Text>Driver and plate</Text> }));
  expect(screen.getByText('map 720 above 450')).toBeVisible();
  const lead = screen.getByText('Driver and plate').parent;
  if (lead) await fireEvent(lead, 'layout', tall(400));
  expect(screen.getByText(`map 720 above ${24 + 400 + 9 + 64}`)).toBeVisible();
});
