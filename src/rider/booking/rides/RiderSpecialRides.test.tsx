/*
 * Checks that the page opens with the applied ride marked and hands over a new choice when Apply
 * is pressed.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { SpecialRidesPage } from './RiderSpecialRides';

test('three riders may ask for the Women ride that has seats for them', async () => {
  const onApply = jest.fn();
  await render(
    <SpecialRidesPage
      passengers={3}
      assistedAvailable
      assistedSelected
      bakkieAvailable
      bakkieSelected={false}
      womenValue={null}
      womenAvailable
      error=""
      onClose={jest.fn()}
      onApply={onApply}
      onClear={jest.fn()}
    />,
  );
  expect(screen.getByRole('radio', { name: 'Assisted' })).toBeChecked();
  // For three passengers the Women+ limit of 2 fails, while Women++ allows 3 and stays open to a
  // press.
  expect(screen.getByRole('radio', { name: 'Women+' })).toBeDisabled();
  await fireEvent.press(screen.getByRole('radio', { name: 'Women++' }));
  await fireEvent.press(screen.getByRole('button', { name: 'Apply special ride' }));
  expect(onApply).toHaveBeenCalledWith('WOMEN_PLUS_PLUS');
});
