import { fireEvent, render, screen } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { Layer } from '../layers/Layer';
import { LayerHost } from '../layers/LayerHost';
import { Shown } from '../Shown';
import { HelpContext } from './PageBoundary';

let whole: boolean;
function Page() {
  if (!whole) throw new Error('A field is missing.');
  return <Text>The page</Text>;
}

beforeEach(() => {
  whole = false;
  jest.spyOn(console, 'error').mockImplementation(() => {});
});

const app = (page: ReactNode) => (
  <HelpContext value={<Text>SOS</Text>}>
    <LayerHost>
      {page}
      <Text>Tab bar</Text>
    </LayerHost>
  </HelpContext>
);

test.each([
  [
    'page',
    <Shown key="page" when>
      <Page />
    </Shown>,
  ],
  [
    'layer',
    <Layer key="layer" label="Layer">
      <Page />
    </Layer>,
  ],
])(
  'a %s that can’t be drawn leaves the rest and the way to help alone, and may be tried again',
  async (_, page) => {
    await render(app(page));
    expect(screen.getByText('Tab bar', { includeHiddenElements: true })).toBeTruthy();
    expect(screen.getByText('SOS')).toBeTruthy();
    whole = true;
    await fireEvent.press(screen.getByText('Try again'));
    expect(screen.getByText('The page')).toBeTruthy();
  },
);

test('a fault is over once something else is to be shown', async () => {
  const tab = (name: string) => (
    <Shown when shows={name}>
      <Page />
    </Shown>
  );
  await render(app(tab('home')));
  whole = true;
  await screen.rerender(app(tab('home')));
  expect(screen.queryByText('The page')).toBeNull();
  await screen.rerender(app(tab('trips')));
  expect(screen.getByText('The page')).toBeTruthy();
});

test('a layer that can’t be drawn can be closed, and one for emergencies still leads to the dialler', async () => {
  const onClose = jest.fn();
  await render(
    app(
      <Layer level="emergency" label="Emergency" onClose={onClose}>
        <Page />
      </Layer>,
    ),
  );
  expect(screen.getByText('Call emergency services · 112')).toBeTruthy();
  await fireEvent.press(screen.getByText('Close'));
  expect(onClose).toHaveBeenCalledTimes(1);
  expect(screen.getByText('Tab bar')).toBeTruthy();
});
