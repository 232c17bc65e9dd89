import { render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { ApiError } from '../../core/apiError';
import { RiderRideShare } from './RiderRideShare';

test.failing('a shared ride that the service doesn’t know can be planned again', async () => {
  AppState.currentState = 'active';
  const request = async () => {
    throw new ApiError('RIDE_SHARE_REQUEST_NOT_FOUND', 404);
  };
  const plan = { pickup: { address: 'Here' }, destination: { address: 'There' } };
  const on = jest.fn();
  await render(
    <RiderRideShare
      api={{ request, session: { user: { id: 'u1' } } } as never}
      record={{ userId: 'u1', quoteId: 'q1', requestId: 'r1', plan } as never}
      sending={false}
      active
      onBack={on}
      onRecovered={on}
      onRetry={on}
      onConvertSolo={on}
      onDone={on}
    />,
  );
  expect(await screen.findByRole('button', { name: 'Retry Ride Share' })).toBeEnabled();
});
