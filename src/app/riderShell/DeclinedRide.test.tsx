import { fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import type { Job } from '../../core/records/trip';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DeclinedRide } from './DeclinedRide';

const ride = { id: 'a', job_status: 'SEARCHING', payment_method: 'CARD' } as Job;

test.each([
  ['was declined', 'PAYMENT_FAILED', 'RELEASED', 1],
  ['is agreed to anew', 'PAYMENT_FAILED', 'READY', 0],
])(
  'who left a ride whose card %s is led back where that keeps drivers away',
  async (_, state, status, led) => {
    const { api, calls } = fakeBackend({
      'GET /v1/paystack/live/trips/a': {
        ok: true,
        environment: 'live',
        booking: { status },
        operation: { id: 'o', state },
      },
    });
    AppState.currentState = 'active';
    const onOpen = jest.fn();
    await render(<DeclinedRide api={api} jobs={[ride]} onOpen={onOpen} />, { wrapper: LayerHost });
    await waitFor(() => expect(calls).toHaveLength(1));
    const buttons = screen.queryAllByRole('button', { name: 'Choose how to go on' });
    expect(buttons).toHaveLength(led);
    if (buttons[0]) await fireEvent.press(buttons[0]);
    expect(onOpen.mock.calls).toEqual(led ? [['a']] : []);
  },
);
