import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
// biome-ignore lint/correctness/noUnresolvedImports: only Jest and the type check find this folder's index.
import { createGestureController } from 'react-native-gesture-handler/jest-utils';
import { LayerHost } from '../layers/LayerHost';
import { ChooseRideSheet, type ChooseRideSheetProps } from './ChooseRideSheet';

const page = (props?: Partial<ChooseRideSheetProps>) => (
  <LayerHost>
    <ChooseRideSheet
      backLabel="Back"
      onBack={() => undefined}
      disabled={false}
      map={() => null}
      selected={<Text>Comfort</Text>}
      footer={<Text>Confirm</Text>}
      resetKey="a"
      {...props}
    >
      <Text>All rides</Text>
    </ChooseRideSheet>
  </LayerHost>
);
const position = () => screen.getByRole('slider').props['aria-valuetext'];
const adjust = (actionName: string) =>
  fireEvent(screen.getByRole('slider'), 'accessibilityAction', { nativeEvent: { actionName } });

test('the sheet is pulled by its list, one position at a time', async () => {
  await render(page());
  const pull = (translationY: number) =>
    act(() => {
      const finger = createGestureController('choose-ride-pull');
      finger.begin();
      finger.activate();
      finger.end({ translationY });
    });
  await pull(400);
  expect(screen.getByText('Comfort')).toBeVisible();
  expect(screen.queryByText('All rides')).toBeNull();
  await pull(-700);
  expect(position()).toBe('Halfway');
  expect(screen.getByText('All rides')).toBeVisible();
});

test('a screen reader moves it, except while the page is busy, and a new step puts it back', async () => {
  await render(page());
  await adjust('increment');
  expect(position()).toBe('Expanded');
  await screen.rerender(page({ disabled: true }));
  await adjust('decrement');
  expect(position()).toBe('Expanded');
  await screen.rerender(page({ resetKey: 'b' }));
  expect(position()).toBe('Halfway');
});
