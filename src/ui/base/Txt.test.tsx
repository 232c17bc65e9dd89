import { fireEvent, render, screen } from '@testing-library/react-native';
import { AccessibilityInfo, Platform } from 'react-native';
import { TextSize, Txt } from './Txt';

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
    <TextSize value={2}>
      <Txt as="title">{text}</Txt>
    </TextSize>,
  );
  const before = screen.getByText(text).props.maxFontSizeMultiplier;
  await fireEvent(screen.getByText(text), 'layout', { nativeEvent: { layout: { width } } });
  const after = screen.getByText(text).props.maxFontSizeMultiplier;
  expect([before, after < before]).toEqual([2, smaller]);
});
