import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { ReviewPassengerSelector, type ReviewPassengerSelectorProps } from './ReviewPassengerSelector';

const onChange = jest.fn();
beforeEach(() => onChange.mockClear());
const selector = (props: Partial<ReviewPassengerSelectorProps>) => (
  <ReviewPassengerSelector
    value={2}
    max={3}
    disabled={false}
    onChange={onChange}
    onChangeVehicle={jest.fn()}
    {...props}
  />
);
const glideTo = (x: number) =>
  fireEvent(screen.getByLabelText('Passengers'), 'momentumScrollEnd', {
    nativeEvent: { contentOffset: { x } },
  });
const flingTo = async (x: number) => {
  await fireEvent(screen.getByLabelText('Passengers'), 'scrollBeginDrag');
  await glideTo(x);
};

test('a fling chooses the nearest number; one that is pressed again is confirmed', async () => {
  await render(selector({}));
  await flingTo(100);
  expect(onChange).toHaveBeenLastCalledWith(3);
  await screen.rerender(selector({ value: 3 }));
  await fireEvent.press(screen.getByRole('radio', { name: '3 passengers' }));
  expect(onChange).toHaveBeenCalledTimes(2);
});

test('a page that is put away while its numbers glide chooses none', async () => {
  await render(selector({}));
  await fireEvent.press(screen.getByRole('button', { name: 'Next passenger count' }));
  await glideTo(0);
  expect(onChange.mock.calls).toEqual([[3]]);
});

test('before anything is chosen, even the first number can be', async () => {
  await render(selector({ value: null }));
  expect(screen.getByRole('button', { name: 'Next passenger count' })).toBeDisabled();
  await flingTo(4);
  expect(onChange).toHaveBeenLastCalledWith(1);
});

test('a fling that ends while the order is on its way changes nothing, and counts anew afterwards', async () => {
  await render(selector({}));
  await act(() => new Promise((placed) => requestAnimationFrame(placed)));
  await screen.rerender(selector({ disabled: true }));
  await flingTo(116);
  expect(onChange).not.toHaveBeenCalled();
  await screen.rerender(selector({}));
  await flingTo(116);
  expect(onChange).toHaveBeenCalledWith(3);
});

test('more passengers than seats ask for another vehicle', async () => {
  await render(selector({ value: 4 }));
  expect(screen.getByRole('button', { name: 'Change vehicle' })).toBeVisible();
  expect(screen.queryByRole('radio')).toBeNull();
});
