import { render } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { Layer } from './layers/Layer';
import { LayerHost } from './layers/LayerHost';
import type { Level } from './layers/stack';
import { useInFront } from './useInFront';

/** A page on which a card is added, in a layer of its own. */
function AddCard({ heard }: { heard: (ask: () => boolean) => void }) {
  heard(useInFront());
  return <Layer label="Add card">{null}</Layer>;
}

async function isInFront(around: (page: ReactElement) => ReactElement) {
  const heard = jest.fn<void, [() => boolean]>();
  await render(around(<AddCard heard={heard} />), { wrapper: LayerHost });
  return heard.mock.lastCall?.[0]();
}

test.each<[Level, boolean]>([
  ['page', true],
  ['offer', false],
  ['emergency', false],
])('beneath a layer for %s, a page is still in front: %s', async (level, still) => {
  const lies = (page: ReactElement) => (
    <>
      {page}
      <Layer level={level} label="Above">
        {null}
      </Layer>
    </>
  );
  expect(await isInFront(lies)).toBe(still);
});

test('what the menu opened is in front of it', async () => {
  const inMenu = (page: ReactElement) => (
    <Layer level="menu" label="Menu">
      {page}
    </Layer>
  );
  expect(await isInFront(inMenu)).toBe(true);
});
