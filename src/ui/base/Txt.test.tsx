import { fireEvent, render, screen } from '@testing-library/react-native';
import { AccessibilityInfo, Platform, Text } from 'react-native';
import { Txt, WindowContext } from './Txt';

test('an iPhone says what comes as an alert and what changes, each once', async () => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  const say = jest.spyOn(AccessibilityInfo, 'announceForAccessibilityWithOptions').mockReturnValue();
  const page = (left: number, problem: string) => (
    <>
      <Txt live>{left} left</Txt>
      {problem ? <Txt alert>{problem}</Txt> : null}
      <Txt>{left}</Txt>
    </>
  );
  await render(page(3, ''));
  await screen.rerender(page(3, 'No line.'));
  await screen.rerender(page(2, 'No line.'));
  expect(say.mock.calls.map(([text]) => text)).toEqual(['No line.', '2 left']);
});

test.each([
  ['an amount', 'R1,361.50', 100, true],
  ['a title', 'Your promotions', 100, true],
  ['a title with room', 'Your promotions', 250, false],
  ['a paragraph', 'What you agree to here applies to all promotions.', 100, false],
])('large text becomes smaller where a word would break: %s', async (_, text, width, smaller) => {
  await render(
    <WindowContext value={{ width: 390, fontScale: 2 }}>
      <Txt as="title">{text}</Txt>
    </WindowContext>,
  );
  const before = screen.getByText(text).props.maxFontSizeMultiplier;
  await fireEvent(screen.getByText(text), 'layout', { nativeEvent: { layout: { width } } });
  const after = screen.getByText(text).props.maxFontSizeMultiplier;
  expect([before, after < before]).toEqual([2, smaller]);
});

test('a text that became smaller grows with its room, and a new one fits although the phone tells of no new frame', async () => {
  Object.defineProperty(Text.prototype, 'offsetWidth', { configurable: true, value: 100 });
  const label = (text: string) => (
    <WindowContext value={{ width: 390, fontScale: 2 }}>
      <Txt as="title">{text}</Txt>
    </WindowContext>
  );
  const size = (text: string) => screen.getByText(text).props.maxFontSizeMultiplier;
  await render(label('To go'));
  expect(size('To go')).toBe(2);
  await screen.rerender(label('Promotions'));
  expect(size('Promotions')).toBeLessThan(2);
  // Only as wide as its word now: no reason to become smaller still.
  const before = size('Promotions');
  await fireEvent(screen.getByText('Promotions'), 'layout', { nativeEvent: { layout: { width: 90 } } });
  expect(size('Promotions')).toBe(before);
  await fireEvent(screen.getByText('Promotions'), 'layout', { nativeEvent: { layout: { width: 400 } } });
  expect(size('Promotions')).toBe(2);
  Reflect.deleteProperty(Text.prototype, 'offsetWidth');
});
