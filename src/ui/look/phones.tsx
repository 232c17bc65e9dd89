// Phones lay pages out otherwise than the browser in which they are made and pictured. Here every pictured state is laid
// out as on a phone, and told so, until it comes to rest. Then each text has to show whole.
import { act, render, screen } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { Dimensions, View } from 'react-native';
import { LayerHost } from '../layers/LayerHost';
import { HelpContext } from '../page/PageBoundary';
import { type Box, type Phone, phoneLayout, textOf } from './phoneLayout';
import type { Looks } from './Stage';

// The test renderer hears nothing of what the phone itself moves, such as a panel.
jest.mock('../motion', () => ({ ...jest.requireActual<object>('../motion'), useNativeDriver: false }));

const { globSync } = jest.requireActual<{ globSync: (pattern: string) => string[] }>('node:fs');
const views = globSync('src/**/*.look.tsx')
  .map((path) => path.slice('src/'.length, -'.look.tsx'.length))
  .sort()
  .map((view) => [view, jest.requireActual<{ default: Looks }>(`../../${view}.look`).default] as const);

type Help = (view: string) => ReactNode;
const open = (look: ReactNode, help: ReactNode) =>
  render(
    <HelpContext value={help}>
      <LayerHost>
        <View style={{ flex: 1 }}>{look}</View>
      </LayerHost>
    </HelpContext>,
  );

function hold(phone: Phone) {
  jest.useFakeTimers();
  const window = { ...phone, scale: 3 };
  Dimensions.set({ window, screen: window });
  return phoneLayout(phone);
}

/** Every page on each of these phones, with the app's way to `help`. Jest tries phones of different files side by side. */
export const layOutOn = (help: Help, phones: readonly Phone[]) =>
  describe.each(phones)('$width × $height, text × $fontScale:', (phone) => everyPage(help, phone));

function everyPage(help: Help, phone: Phone) {
  let layOut: Awaited<ReturnType<typeof phoneLayout>>;
  beforeAll(async () => {
    layOut = await hold(phone);
  });

  test.each(views)('%s', async (view, looks) => {
    const faults = new Set<string>();
    for (const [state, look] of Object.entries(looks)) {
      await open(look, help(view));
      const told = new Map<unknown, string>();
      const check = async () => {
        const page = await atRest(layOut, told);
        const found = page
          ? cutTexts(page, { x: 0, y: 0, right: phone.width, bottom: Infinity })
          : ['never comes to rest'];
        for (const fault of found) faults.add(`${state}: ${fault}`);
      };
      await check();
      // Down and up again, a panel comes to each of its places.
      for (const actionName of panel() ? ['decrement', 'decrement', 'increment', 'increment'] : []) {
        await act(() => panel()?.props.onAccessibilityAction({ nativeEvent: { actionName } }));
        await check();
      }
      await screen.unmount();
    }
    expect([...faults]).toEqual([]);
  });
}

/** On each of these phones, the text shows whole before anybody scrolls. */
export const showsAtOnce = (
  text: string,
  view: string,
  state: string,
  help: Help,
  phones: readonly Phone[],
) =>
  test.each(phones)(`${text} shows at once on $width × $height, text × $fontScale`, async (phone) => {
    const layOut = await hold(phone);
    await open(Object.fromEntries(views)[view]?.[state], help(view));
    const page = await atRest(layOut, new Map());
    const end = endOf(page, ({ of, textHeight }) => textHeight > 0 && textOf(of) === text);
    expect(end).toBeLessThan(endOf(page, ({ of }) => of.type === 'RCTScrollView'));
  });

/** How far below the top of the page the first such part of it ends. */
function endOf(part: Box | undefined, fits: (part: Box) => boolean): number {
  if (!part) return Number.NaN;
  if (fits(part)) return part.y + part.height;
  const end = part.inside.map((inner) => endOf(inner, fits)).find((end) => end >= 0);
  return part.y + (end ?? Number.NaN);
}

const panel = () =>
  screen.container.queryAll(
    ({ props }) => props.onAccessibilityAction && /panel|sheet/i.test(props.accessibilityLabel),
  )[0];

/** Tells every part of the page where it lies, as a phone does, until that changes nothing any more. */
async function atRest(layOut: (page: typeof screen.container) => Box, told: Map<unknown, string>) {
  for (let turn = 0; turn < 20; turn++) {
    await act(() => jest.advanceTimersByTimeAsync(100));
    const page = layOut(screen.container);
    const news: (() => void)[] = [];
    const compare = ({ of, x, y, width, height, inside }: Box) => {
      const layout = { x, y, width, height };
      const now = Object.values(layout).join();
      if (of.props.onLayout && told.get(of) !== now) {
        told.set(of, now);
        news.push(() => of.props.onLayout({ nativeEvent: { layout }, persist: jest.fn() }));
      }
      inside.forEach(compare);
    };
    compare(page);
    if (news.length === 0) return page;
    await act(() => {
      for (const tell of news) tell();
    });
  }
  return undefined;
}

/** Where the part around begins, and beyond what nothing shows. */
type Around = { x: number; y: number; right: number; bottom: number };

/** The texts of which something is missing, and the lists that nobody can scroll to their end. */
function cutTexts({ of, style, inside, textHeight, ...box }: Box, around: Around): string[] {
  if (style.display === 'none') return [];
  const moves = Array.isArray(style.transform) ? style.transform : [];
  const x = moves.reduce((sum, { translateX = 0 }) => sum + translateX, around.x + box.x);
  const y = moves.reduce((sum, { translateY = 0 }) => sum + translateY, around.y + box.y);
  const ends = {
    right: Math.min(around.right, x + box.width),
    bottom: Math.min(around.bottom, y + box.height),
  };

  const scrolls = of.type === 'RCTScrollView';
  const whole = { width: box.width, height: scrolls || of.props.multiline ? box.height : textHeight };
  const shown = { width: Math.max(0, ends.right - x), height: Math.max(0, ends.bottom - y) };
  const text = textOf(of).trim();
  // A list that doesn't scroll yet rises with its panel first.
  const counts = scrolls ? of.props.scrollEnabled !== false : textHeight > 0;
  if (counts && text && (shown.width < Math.max(1, whole.width - 1) || shown.height < whole.height - 1))
    return [`${size(shown)} of ${size(whole)} points show of "${text.slice(0, 60)}"`];

  const { right, bottom } = style.overflow === 'hidden' ? ends : around;
  const within = {
    x,
    y,
    right: scrolls && of.props.horizontal ? Infinity : right,
    bottom: scrolls && !of.props.horizontal ? Infinity : bottom,
  };
  return inside.flatMap((part) => cutTexts(part, within));
}

const size = ({ width, height }: { width: number; height: number }) =>
  `${Math.round(width)} × ${Math.round(height)}`;
