import { render, screen, userEvent } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { Button, Choices, ErrorNotice } from './riderKit';

test('an error notice shows for a message only, and is announced', async () => {
  await render(<ErrorNotice message="" />);
  expect(screen.toJSON()).toBeNull();
  await screen.rerender(<ErrorNotice message="No connection" />);
  expect(screen.getByRole('alert')).toHaveTextContent('No connection');
});

test('a button at work keeps its colour, and one that must wait turns grey', async () => {
  const fill = () => StyleSheet.flatten(screen.getByRole('button').props.style).backgroundColor;
  await render(<Button title="Pay" onPress={jest.fn()} />);
  const usual = fill();
  await screen.rerender(<Button title="Paying…" disabled onPress={jest.fn()} />);
  expect(screen.getByRole('button', { busy: true, disabled: true })).toHaveStyle({ opacity: 1 });
  expect(fill()).toBe(usual);
  await screen.rerender(<Button title="Pay again in 42s" disabled onPress={jest.fn()} />);
  expect(fill()).not.toBe(usual);
});

test('a disabled button and disabled choices take no press', async () => {
  const hear = jest.fn();
  await render(
    <>
      <Button title="Pay" disabled onPress={hear} />
      <Choices value="QUIET" disabled onChange={hear} />
    </>,
  );
  await userEvent.press(screen.getByRole('button', { name: 'Pay' }));
  for (const choice of screen.getAllByRole('radio')) await userEvent.press(choice);
  expect(hear).not.toHaveBeenCalled();
});

test('choices show the one that holds, and report it again when it is pressed', async () => {
  const hear = jest.fn();
  await render(<Choices value="QUIET" onChange={hear} />);
  const [chosen, ...others] = screen.getAllByRole('radio', { checked: true });
  expect(others).toEqual([]);
  if (chosen) await userEvent.press(chosen);
  expect(hear.mock.calls).toEqual([['QUIET']]);
});
