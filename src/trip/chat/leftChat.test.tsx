/*
 * Closes the chat while a message is on its way, then lets the sending fail, once by a refusal and
 * once by a lost answer. The post hangs until the test rejects it, while reads are answered at
 * once with an empty page. The reason must then be found among the shared outcomes, under the
 * title of the chat and with its ride.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { ApiError, lostAnswer } from '../../core/apiError';
import { forgetOutcomes, outcomes } from '../../core/outcomes';
import { LayerHost } from '../../ui/layers/LayerHost';
import { TripMessages } from './TripMessages';

afterEach(() => act(async () => forgetOutcomes()));

test.each([
  [
    'was refused',
    new ApiError('RIDE_MESSAGE_RATE_LIMITED', 429),
    'Please wait a moment before sending another message.',
  ],
  ['may be lost', lostAnswer(), 'Messages could not be confirmed. Check your connection and try again.'],
])(
  'whoever closes the chat while a message is sent hears that it %s, before the ride is over',
  async (_, error, text) => {
    AppState.currentState = 'active';
    // Does nothing until the post has started and put its own reject here, so it may be called
    // only after the button was pressed.
    let fail = (_: Error) => {};
    const request = (_path: string, method = 'GET') =>
      method === 'POST'
        ? new Promise((_resolve, reject) => {
            fail = reject;
          })
        : Promise.resolve({
            ...{ ok: true, job_id: 'j1', assignment_driver_id: 'd1', viewer_role: 'rider' },
            ...{ messages: [], more: false, direction: 'older' },
          });
    const api = { request, epoch: 1, session: { user: { id: 'u1' } } } as unknown as ApiClient;
    const chat = (visible: boolean) => (
      <LayerHost>
        <TripMessages visible={visible} api={api} jobId="j1" driverId="d1" role="rider" onClose={jest.fn()} />
      </LayerHost>
    );
    const { rerender } = await render(chat(true));
    await fireEvent.changeText(await screen.findByLabelText('Pickup message'), 'Blue gate');
    await fireEvent.press(screen.getByRole('button', { name: 'Send message' }));
    await rerender(chat(false));
    // After the rejection the hook reads once more before it tells the reason, and act lets that
    // finish.
    await act(async () => fail(error));
    expect(outcomes.get()).toMatchObject([{ page: 'Message your driver', text, ofRide: 'j1' }]);
  },
);
