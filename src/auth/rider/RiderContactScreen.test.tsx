import { render, screen, userEvent } from '@testing-library/react-native';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RiderContactScreen } from './RiderContactScreen';

test('a number is checked, sent once in its full form, and a lost answer blocks nobody', async () => {
  const request = jest.fn(async () => {
    throw new ApiError('CONTACT_ALREADY_SET', 409);
  });
  const onAuthenticated = jest.fn(async () => undefined);
  await render(
    <LayerHost>
      <RiderContactScreen api={{ request } as unknown as ApiClient} onAuthenticated={onAuthenticated} />
    </LayerHost>,
  );
  const press = () => userEvent.press(screen.getByRole('button', { name: 'Continue' }));
  await press();
  expect(screen.getByText('Enter a valid South African mobile number.')).toBeOnTheScreen();
  expect(request).not.toHaveBeenCalled();

  await userEvent.type(screen.getByLabelText('Contact mobile number'), '(082) 123 4567');
  await press();
  expect(request.mock.calls).toEqual([['/v1/me/contact-number', 'POST', { mobile_number: '+27821234567' }]]);
  expect(onAuthenticated).toHaveBeenCalledTimes(1);
  expect(screen.getByText(/^Your contact number is already saved/)).toBeOnTheScreen();
});
