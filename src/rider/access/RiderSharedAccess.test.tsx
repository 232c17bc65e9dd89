import { act, render, screen, userEvent } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeStore } from '../../core/fakeStore';
import { LayerHost } from '../../ui/layers/LayerHost';
import { fakeAccess, token } from './fakeAccess';
import { RiderSharedAccess } from './RiderSharedAccess';
import { approvedAccess, sharedList } from './sampleAccess';
import { sharedPermissions } from './sharedPermissions';
import { type SharedPort, type SharedResolution, sharedAccessStore } from './sharedRequest';

let mockScan = (_: string) => {};
let mockEnabled = false;
jest.mock('./RiderSharedScanner', () => ({
  RiderSharedScanner: ({ enabled, onCode }: { enabled: boolean; onCode: typeof mockScan }) => {
    mockEnabled = enabled;
    mockScan = onCode;
    return null;
  },
}));

const start = Date.parse(sharedList.serverTime);
beforeEach(() => {
  // The phone's clock is an hour fast.
  jest.useFakeTimers({ now: start + 3_600_000, doNotFake: ['setImmediate', 'queueMicrotask'] });
});
afterEach(() => jest.useRealTimers());

/** A rider's phone and the service that keeps the access, which both outlive the app. */
function setUp() {
  const phone = fakeStore();
  const { service, port } = fakeAccess();
  const onClose = jest.fn();
  const open = (given: SharedPort | undefined = port) =>
    render(
      <RiderSharedAccess
        owner="u1"
        visible
        onClose={onClose}
        port={given}
        store={sharedAccessStore('u1', phone)}
      />,
      { wrapper: LayerHost },
    );
  const saved = () => phone.disk.has('vuro.rider.shared.u1.v1.pending');
  return { phone, service, port, open, saved, onClose };
}

const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTime });
const button = (name: string) => screen.findByRole('button', { name });
const press = async (name: string, role = 'button') => user.press(await screen.findByRole(role, { name }));
const seen = async (text: string | RegExp) => expect(await screen.findByText(text)).toBeVisible();
const type = async (text: string) => user.type(await screen.findByLabelText('Business email address'), text);
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

test('a request whose answer was lost with the app is sent once, and shows in the list', async () => {
  const { service, open, saved } = setUp();
  service.answers = false;
  await open();
  await press('Request access');
  await type('Office@Example.com');
  await press('Access receipts', 'checkbox');
  await press('Review request');
  await press('Submit request');
  await seen(/^Couldn’t confirm this request\./);

  await screen.unmount();
  await open();
  await seen('Request submitted');
  await press('Done');
  expect(await screen.findAllByText('Pending approval')).toHaveLength(2);
  expect(saved()).toBe(false);
  expect(service.sent).toEqual([
    expect.objectContaining({
      kind: 'REQUEST',
      recipientLabel: 'office@example.com',
      permissions: ['BOOK_NOW', 'SCHEDULE', 'CATEGORIES', 'TRACK', 'MESSAGE', 'NOTIFICATIONS'],
    }),
  ]);
});

test('a pending request is cancelled as the rider saw it', async () => {
  const { service, open } = setUp();
  await open();
  await press('Cancel request');
  await press('Confirm cancel request');
  await seen('Request cancelled');
  await press('Done');
  await seen('This access request was cancelled.');
  expect(service.sent).toEqual([expect.objectContaining({ accessId: 'p', expectedRevision: 3 })]);
});

test('a code is shown until it expires by the service’s clock, and never again once it was left', async () => {
  const { open, saved } = setUp();
  await open();
  await press('Request access');
  await type('office@example.com');
  await press('Generate request QR');
  await press('Generate request QR');
  await press('Show request QR');
  await seen('QR expires in about 10 minutes');
  await pass(9 * 60_000 + 1000);
  await seen('QR expires in about 1 minute');
  await pass(60_000);
  await seen('This QR has expired');
  expect(saved()).toBe(true);
  await user.press((await screen.findAllByRole('button', { name: 'Back to shared access' }))[0] as never);
  await seen('Manage Business Rides for Others');
  expect(saved()).toBe(false);
});

test('a code that the phone can’t put away holds nobody back', async () => {
  const { phone, open, saved } = setUp();
  await open();
  await press('Request access');
  await type('office@example.com');
  await press('Generate request QR');
  await press('Generate request QR');
  await press('Show request QR');
  phone.full = true;
  const back = async () =>
    user.press((await screen.findAllByRole('button', { name: 'Back to shared access' }))[0] as never);
  await back();
  await seen(/^The saved request result could not be cleared\./);
  await back();
  await seen('Manage Business Rides for Others');
  expect(saved()).toBe(true);
});

test('a code that expired while the app was closed isn’t shown as good', async () => {
  const { port, open } = setUp();
  await open();
  await press('Request access');
  await type('office@example.com');
  await press('Generate request QR');
  await press('Generate request QR');
  await seen('Request QR ready');
  await screen.unmount();

  const { read } = port;
  port.read = async () => ({ ...(await read()), serverTime: '2027-01-15T08:11:00Z' });
  await open();
  await press('Show request QR');
  await seen('This QR has expired');
});

test('what is older than half a minute grants nothing until it is read again', async () => {
  const { open } = setUp();
  await open();
  await press('Book for Lerato');
  await seen('Rides for Lerato Khumalo');
  await pass(31_000);
  await seen('Needs refresh');
  expect(screen.queryByText(/4242/)).toBeNull();
  await press('Refresh access');
  await press('Request immediate rides');
  await seen(/^This shared-trip service is not available yet\./);
});

test('whoever scans or cancels has half a minute for it, and doesn’t wait for the list', async () => {
  const { port, open } = setUp();
  await open();
  await pass(20_000);
  await press('Cancel request');
  await pass(20_000);
  expect(await button('Confirm cancel request')).toBeEnabled();
  await user.press((await screen.findAllByRole('button', { name: 'Keep request' }))[0] as never);
  await press('Request access');
  port.read = () => new Promise(() => {});
  await press('Scan QR code');
  expect(mockEnabled).toBe(true);
});

test('a refreshed list takes back that nothing can be asked for', async () => {
  const { open } = setUp();
  await open();
  await press('Request access');
  await pass(31_000);
  await press('Generate request QR');
  await seen('Access requests are not available. Your details are kept.');
  await press('Refresh shared access');
  expect(screen.queryByText(/^Access requests are not available/)).toBeNull();
});

test('the form tells of a refresh that failed, and asks for none where the service takes no requests', async () => {
  const { port, open } = setUp();
  const { read } = port;
  port.read = () => Promise.reject(new Error('offline'));
  await open();
  await press('Request access');
  await seen(/^Couldn’t refresh shared access\./);
  port.read = async () => ({ ...(await read()), capabilities: { requests: false, scan: false, qr: false } });
  await press('Refresh shared access');
  await seen('Access requests are not available yet.');
  expect(screen.queryByRole('button', { name: 'Refresh shared access' })).toBeNull();
});

test('an access that was taken back while the app was away grants nothing on return', async () => {
  AppState.currentState = 'active';
  const listen = jest.spyOn(AppState, 'addEventListener');
  const { service, open } = setUp();
  await open();
  await press('Book for Lerato');
  service.records = [{ ...approvedAccess, state: 'REVOKED' }];
  await act(async () => {
    for (const state of ['background', 'active'] as const)
      for (const [, listener] of listen.mock.calls) listener(state);
  });
  await seen(/^Access has been revoked\./);
});

test('an access ends by the service’s clock', async () => {
  const { service, open } = setUp();
  service.records = [{ ...approvedAccess, validUntil: '2027-01-15T08:00:10Z' }];
  await open();
  await seen('Approved');
  await pass(11_000);
  await seen('Expired');
});

test('an invitation is reviewed under the name that the service knows, and gives way to what is typed', async () => {
  const { open } = setUp();
  await open();
  await press('Request access');
  await press('Scan QR code');
  await act(async () => mockScan('https://example.com'));
  await act(async () => mockScan(JSON.stringify({ type: 'VURO_BUSINESS_ACCESS_INVITE', v: 1, token })));
  await seen('Karoo Solar');
  await press('Back to request access');
  await seen(/^Business QR selected: Karoo Solar\./);
  await type('a');
  expect(screen.queryByText(/^Business QR selected/)).toBeNull();
  expect(await button('Review request')).toBeDisabled();
});

test('whoever goes back while a recipient is checked isn’t led forward again', async () => {
  const { port, open } = setUp();
  let answer = (_: SharedResolution) => {};
  const { resolve } = port;
  port.resolve = () => new Promise((done) => (answer = done));
  await open();
  await press('Request access');
  await type('office@example.com');
  await press('Review request');
  await press('Back to shared access');
  const late = await resolve({ method: 'EMAIL', value: 'office@example.com' }, sharedPermissions);
  await act(async () => answer(late));
  await seen('Manage Business Rides for Others');
});

test('nothing is sent while the phone can’t keep it, nor past a request that it can’t read', async () => {
  const { phone, service, open } = setUp();
  await open();
  await press('Request access');
  await type('office@example.com');
  await press('Review request');
  phone.full = true;
  await press('Submit request');
  await seen('Couldn’t save the request safely. Nothing was submitted.');
  expect(await button('Submit request')).toBeVisible();

  await screen.unmount();
  phone.disk.set('vuro.rider.shared.u1.v1.pending', '{');
  await open();
  await seen(/^Saved request information could not be read\./);
  await press('Request access');
  expect(await button('Review request')).toBeDisabled();
  expect(service.sent).toEqual([]);
});

test('without a service nothing can be sent, and what was typed is kept', async () => {
  const { phone, onClose } = setUp();
  const open = () =>
    render(
      <RiderSharedAccess owner="u1" visible onClose={onClose} store={sharedAccessStore('u1', phone)} />,
      { wrapper: LayerHost },
    );
  await open();
  await seen('Shared access is not available yet. No request can be sent.');
  await press('Request access');
  await type('office@example.com');
  await press('Generate request QR');
  await seen('Access requests are not available. Your details are kept.');

  await screen.unmount();
  await open();
  await press('Request access');
  expect(await screen.findByDisplayValue('office@example.com')).toBeVisible();
});
