import { fireEvent, render, screen } from '@testing-library/react-native';
import type { ApiClient } from '../../core/apiClient';
import { ride } from '../../trip/sampleRide';
import { RiderEndingCard } from './RiderEndingCard';

test.each(['CASH', 'FAMILY_WALLET'] as const)(
  'the reason for a cancellation stays as it was given when a driver accepts, and goes with that driver (%s)',
  async (payment_method) => {
    const action = { busy: false, error: '', run: jest.fn(), setError: jest.fn() };
    const card = (job: object) => (
      <RiderEndingCard
        api={{ session: null } as ApiClient}
        job={{ ...ride, payment_method, ...job }}
        action={action}
        onDone={jest.fn()}
      />
    );
    const { rerender } = await render(card({ job_status: 'SEARCHING', driver_user_id: null }));
    await fireEvent.press(screen.getByRole('button', { name: 'Cancel ride' }));
    await fireEvent.press(screen.getByRole('radio', { name: 'Other reason' }));
    await fireEvent.changeText(screen.getByPlaceholderText('Add details'), 'My bus came');
    await rerender(card({ job_status: 'DRIVER_ACCEPTED', driver_user_id: 'd1' }));
    expect(screen.getByRole('radio', { name: 'Other reason' })).toBeChecked();
    expect(screen.getByPlaceholderText('Add details').props.value).toBe('My bus came');
    await fireEvent.changeText(screen.getByPlaceholderText('Add details'), 'He shouted at me');
    await rerender(card({ job_status: 'SEARCHING', driver_user_id: null }));
    await rerender(card({ job_status: 'DRIVER_ACCEPTED', driver_user_id: 'd2' }));
    expect(screen.queryByDisplayValue('He shouted at me')).toBeNull();
  },
);
