import { fireEvent, render, screen } from '@testing-library/react-native';
import { AuthCodeInput } from './AuthCodeInput';

// The focus moves in the next frame, which may come after the test.
beforeEach(() => jest.useFakeTimers());

test.each([
  ['a digit lands in its box', '12', 2, '3', '123'],
  ['a letter changes nothing', '12', 2, 'x', undefined],
  ['a pasted line fills all boxes', '12', 0, 'Code: 654 321', '654321'],
  ['an emptied box closes the gap', '123', 1, '', '13'],
])('%s', async (_, value, place, text, code) => {
  const onChange = jest.fn();
  await render(<AuthCodeInput value={value} onChange={onChange} />);
  await fireEvent.changeText(screen.getByTestId(`email-code-${place}`), text);
  expect(onChange.mock.lastCall?.[0]).toBe(code);
});

test('backspace in an empty box takes the digit before it', async () => {
  const onChange = jest.fn();
  await render(<AuthCodeInput value="12" onChange={onChange} />);
  const backspace = { nativeEvent: { key: 'Backspace' } };
  await fireEvent(screen.getByTestId('email-code-2'), 'keyPress', backspace);
  await fireEvent(screen.getByTestId('email-code-1'), 'keyPress', backspace);
  expect(onChange.mock.calls).toEqual([['1']]);
});

test('where the phone tells of the backspace only after the digit is gone, one press takes one digit', async () => {
  const onChange = jest.fn();
  const { rerender } = await render(<AuthCodeInput value="123" onChange={onChange} />);
  await fireEvent.changeText(screen.getByTestId('email-code-2'), '');
  // A slow phone needs a while to draw it.
  jest.setSystemTime(Date.now() + 200);
  await rerender(<AuthCodeInput value="12" onChange={onChange} />);
  await fireEvent(screen.getByTestId('email-code-2'), 'keyPress', { nativeEvent: { key: 'Backspace' } });
  expect(onChange.mock.calls).toEqual([['12']]);
});
