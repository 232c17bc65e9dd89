import { render, screen } from '@testing-library/react-native';
import { AccessibilityInfo, Platform } from 'react-native';
import { Txt, WordRoom } from './Txt';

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

test('large text on a control stops growing before an amount breaks at its cents', async () => {
  const growth = async (text: string) => {
    await render(
      <WordRoom value={100}>
        <Txt>{text}</Txt>
      </WordRoom>,
    );
    return screen.getByText(text).props.maxFontSizeMultiplier;
  };
  expect(await growth('R1,361.50')).toBeLessThan(await growth('R1,361'));
});
