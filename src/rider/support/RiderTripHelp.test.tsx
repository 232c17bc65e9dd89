import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { ApiError, lostAnswer } from '../../core/apiError';
import type { Job } from '../../core/records/trip';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RiderTripHelp } from './RiderTripHelp';

AppState.currentState = 'active';

type Sent = { request_id: string; topic: string; job_id: string | null; body: string };
const job: Job = {
  id: 'j1',
  rider_user_id: 'u1',
  job_status: 'COMPLETED',
  dropoff_address: 'Rosebank',
  stops: [],
};

/** A service with one case at most; `lost` drops the answer to its opening. */
function service(userId = 'u1') {
  const world = {
    lost: false,
    offline: false,
    sent: undefined as Sent | undefined,
    /** Answers wait for it. */
    slow: undefined as Promise<void> | undefined,
  };
  const about = () => ({
    id: 'c1',
    reference: 'A1',
    owner_user_id: userId,
    status: 'OPEN',
    subject: 'Lost property',
    topic: world.sent?.topic,
    job_id: world.sent?.job_id,
    updated_at: '2027-01-01T08:00Z',
  });
  const message = { id: 'm1', sequence: '1', case_id: 'c1', author_role: 'RIDER', kind: 'MESSAGE' };
  const request = async (path: string, _method: string, body?: object) => {
    if (world.offline) throw new ApiError('CONNECTION_INTERRUPTED');
    if (path === '/v1/support/capabilities')
      return { ok: true, contract: 'VURO_SUPPORT_1', cases_available: true };
    if (body) {
      world.sent = body as Sent;
      await world.slow;
      if (world.lost) throw lostAnswer();
      return {};
    }
    if (path.startsWith('/v1/support/requests/'))
      return {
        ok: true,
        request_id: world.sent?.request_id,
        operation: 'CREATE',
        case: about(),
        request_payload: { body: world.sent?.body },
      };
    return {
      ok: true,
      case: about(),
      messages: [{ ...message, body: world.sent?.body }],
      next_before: null,
    };
  };
  const api = { request, epoch: 0, session: { user: { id: userId } } } as unknown as ApiClient;
  return { world, api };
}

const help = (api: ApiClient, more: Partial<Parameters<typeof RiderTripHelp>[0]> = {}) => (
  <LayerHost>
    <RiderTripHelp api={api} job={job} visible onClose={jest.fn()} {...more} />
  </LayerHost>
);
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const field = () => screen.getByLabelText('Tell us what happened');

async function write(text: string) {
  await press('Lost property');
  await fireEvent.changeText(field(), text);
  await press('Continue');
  await press('Submit case');
}

test('a lost bag is reported with its trip, and the conversation opens', async () => {
  const { api, world } = service();
  await render(help(api));
  await write('My red bag');
  expect(world.sent).toMatchObject({ topic: 'LOST_PROPERTY', job_id: 'j1', body: 'My red bag' });
  expect(await screen.findByText('#A1 · Lost property')).toBeVisible();
  for (const _ of [1, 2]) await press('Back');
  await press('Lost property');
  expect(field().props.value).toBe('');
});

test('where the answer is lost the words stay, also when another screen of the trip takes over, and the case is found again without another', async () => {
  const { api, world } = service('u2');
  world.lost = true;
  const view = await render(help(api));
  await write('My blue bag');
  expect(screen.getByText(/^The result is not confirmed/)).toBeVisible();
  const first = world.sent;

  await view.unmount();
  await render(help(api));
  expect(screen.getByText('My blue bag')).toBeVisible();
  await press('Check saved request');
  expect(await screen.findByText('#A1 · Lost property')).toBeVisible();
  expect(world.sent).toBe(first);
});

test('a case that was sent as another screen of the trip took over is settled there', async () => {
  const { api, world } = service('u5');
  let answer = () => {};
  world.slow = new Promise((done) => {
    answer = done;
  });
  const view = await render(help(api));
  await write('My green bag');
  await view.unmount();
  await render(help(api));
  expect(screen.getByText(/^A support request is saved/)).toBeVisible();
  await act(async () => answer());
  expect(await screen.findByText('#A1 · Lost property')).toBeVisible();
  expect(screen.queryByText(/^A support request is saved/)).toBeNull();
});

test('the trip for which help is asked comes first, and a press on another one moves neither', async () => {
  const { api } = service('u6');
  const trip = (id: string, day: number) => ({
    ...job,
    id,
    rider_user_id: 'u6',
    dropoff_address: `Stop ${id}`,
    created_at: `2027-01-0${day}T08:00Z`,
  });
  const old = trip('old', 1);
  const jobs = [2, 3, 4, 5, 6, 7].map((day) => trip(`of day ${day}`, day));
  await render(help(api, { job: old, jobs }));
  const order = () =>
    screen.getAllByRole('button', { name: /^Select trip/ }).map((card) => card.props.accessibilityLabel);
  const before = order();
  expect(before[0]).toBe('Select trip to Stop old');
  await press('Select trip to Stop of day 7');
  expect(order()).toEqual(before);
});

test('somebody else’s trip is neither chosen nor listed', async () => {
  const { api, world } = service('u3');
  await render(help(api));
  expect(screen.queryByText(/Rosebank/)).toBeNull();
  await write('Hello');
  expect(world.sent?.job_id).toBeNull();
});

test('without a line, nobody is told that their cases don’t exist here', async () => {
  const { api, world } = service('u4');
  world.offline = true;
  await render(help(api));
  await press('Your cases');
  expect(await screen.findByText('Could not load your cases.')).toBeVisible();
  expect(screen.queryByText(/^Case history is not available/)).toBeNull();
});
