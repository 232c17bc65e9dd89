import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState, Text } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { queueApprovalMessage } from '../../core/records/approval';
import { Layer } from '../../ui/layers/Layer';
import { LayerHost } from '../../ui/layers/LayerHost';
import { seenBanners } from './securityMessages';
import { useRiderSecurityMessages } from './useRiderSecurityMessages';

const id = '0b5ade59-8f9c-4d8b-9c5d-0c8a6f0c1111';
const at = '2027-03-01T19:00:00Z';
const message = {
  id,
  type: 'SECURITY_APPROVED',
  approved_at: at,
  created_at: at,
  read_at: null,
  banner_acknowledged_at: null,
};
const path = '/v1/rider/security-messages';
const answers = {
  [`GET ${path}/banner`]: { ok: true, message },
  [`POST ${path}/${id}/acknowledge-banner`]: { ok: true },
  [`GET ${path}`]: { ok: true, messages: [message, { id: 'odd' }], next_offset: null },
  [`GET ${path}/${id}`]: { ok: true, message },
  [`POST ${path}/${id}/read`]: { ok: true },
};

type Props = { api: ReturnType<typeof fakeBackend>['api']; reads?: boolean };
/** `reads`: another page is open. */
function Rider({ api, reads = false }: Props) {
  const { banner, modal } = useRiderSecurityMessages(api, true, () => undefined);
  return (
    <>
      {banner}
      {modal}
      <Layer open={reads} label="Settings">
        <Text>Settings</Text>
      </Layer>
    </>
  );
}

/** Each rider has a phone that remembers nothing yet. */
async function open(rider: string, more = {}) {
  AppState.currentState = 'active';
  const backend = fakeBackend({ ...answers, ...more }, rider);
  const page = await render(<Rider api={backend.api} />, { wrapper: LayerHost });
  await act(async () => undefined);
  return { ...backend, page };
}
const banner = () => screen.queryByTestId('security-approval-banner');

test('an approval is told once, and the service hears of it until it knows', async () => {
  const acknowledged = `POST ${path}/${id}/acknowledge-banner`;
  const first = await open('u1', { [acknowledged]: 503 });
  expect(banner()).toBeTruthy();
  await first.page.unmount();
  const second = await open('u1');
  expect(banner()).toBeNull();
  expect(second.calls).toContain(acknowledged);
});

test('the banner leads to its message, and from there back to the list', async () => {
  await open('u2');
  await fireEvent.press(screen.getByRole('button', { name: 'Open your Security Check approval message' }));
  await act(async () => undefined);
  screen.getByText('Your identity verification is complete.');
  expect(banner()).toBeNull();
  await fireEvent.press(screen.getByRole('button', { name: 'Back' }));
  await act(async () => undefined);
  screen.getByText('1 March 2027 · Unread');
});

const tap = (user_id: string) =>
  queueApprovalMessage(
    { type: 'SECURITY_APPROVED', app_role: 'rider', user_id, approval_event_id: id },
    user_id,
  );

test('a tapped notification opens its message, also when it was tapped first', async () => {
  tap('u3');
  const { calls } = await open('u3');
  screen.getByText('Your identity verification is complete.');
  expect(calls).toContain(`POST ${path}/${id}/read`);
});

test('it opens above the page that the rider is on', async () => {
  const { page, api } = await open('u4');
  await page.rerender(<Rider api={api} reads />);
  screen.getByText('Settings');
  await act(async () => tap('u4'));
  screen.getByText('Your identity verification is complete.');
  expect(screen.queryByText('Settings')).toBeNull();
});

test('only what the phone will remember is acknowledged, and it remembers the last 200', async () => {
  let saved: string | null = null;
  let full = false;
  const store = {
    read: async () => saved,
    write: async (_: string, text: string | null) => {
      if (full) throw new Error('The phone is full.');
      saved = text;
    },
  };
  const { api, calls } = fakeBackend({});
  const seen = seenBanners('u4', store);
  for (let count = 0; count < 250; count += 1)
    await seen.acknowledge(api, `m${count}`).catch(() => undefined);
  expect(JSON.parse(saved ?? '')).toEqual(Array.from({ length: 200 }, (_, index) => `m${index + 50}`));
  full = true;
  await expect(seen.acknowledge(api, 'last')).rejects.toThrow('The phone is full.');
  expect(calls).toHaveLength(250);
});
