import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { DriverRiderPhoto } from './DriverRiderPhoto';
import { driverRiderPhoto } from './riderPhoto';

jest.mock('../../ui/pictures/readPhoto', () => ({ readPhoto: async (address: string) => `data:${address}` }));

const url = 'https://own.files.test/1.png?token=a';
const expiring = (seconds: number) => new Date(Date.now() + seconds * 1000).toISOString();
const saved = (changes: object = {}) => ({
  ok: true,
  job_id: 'j1',
  photo: {
    status: 'SAVED',
    capture_id: '5D2F8A30-7c4e-0b1a-9f66-0a1b2c3d4e5f',
    url,
    expires_at: expiring(600),
    ...changes,
  },
});
const none = { status: 'REJECTED', url: null, expires_at: null };

test.each([
  ['a saved photo', saved()],
  ['the longest address', saved({ url: url.padEnd(8192, 'a') })],
  ['no photo', { ...saved(), photo: none }],
])('takes %s', (_, answer) => {
  expect(driverRiderPhoto(answer, 'j1')).toEqual(answer);
});

test.each([
  ['of another job', { ...saved(), job_id: 'j2' }],
  ['that failed', { ...saved(), ok: false }],
  ['without a photo', { ok: true, job_id: 'j1' }],
  ['of an unknown status', saved({ status: 'PENDING' })],
  ['with an odd id', saved({ capture_id: 'photo-1' })],
  ['from another host', saved({ url: 'https://elsewhere.test/1.png' })],
  ['with an endless address', saved({ url: url.padEnd(8193, 'a') })],
  ['without an end', saved({ expires_at: 'soon' })],
  ['with an address of no photo', { ...saved(), photo: { ...none, url } }],
  ['that leaves out the address', { ...saved(), photo: { status: 'MISSING', expires_at: null } }],
])('refuses an answer %s', (_, answer) => {
  expect(() => driverRiderPhoto(answer, 'j1')).toThrow('RIDER_PHOTO_UNAVAILABLE');
});

const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const photo = () => screen.queryByLabelText(/^Rider profile photo for/);
const refresh = () => screen.queryByLabelText('Refresh rider photo');

async function meet(answer: () => unknown, props: { compact?: boolean } = {}) {
  jest.useFakeTimers();
  AppState.currentState = 'active';
  const api = { request: async () => answer(), session: { user: { id: 'driver' } } };
  await render(<DriverRiderPhoto api={api as never} jobId="j1" riderName=" " {...props} />);
  await pass(0);
}

test('a photo goes when its address runs out, and comes back with a fresh one', async () => {
  let answer = saved({ expires_at: expiring(7) });
  await meet(() => answer, { compact: true });
  expect(photo()).toBeOnTheScreen();
  await pass(3000);
  expect(photo()).toBeNull();
  screen.getByText('Confirm booking name at pickup');
  answer = saved();
  await pass(22_000);
  expect(photo()).toBeOnTheScreen();
});

test('a picture that does not load is tried again with the next answer', async () => {
  await meet(() => saved());
  await fireEvent(screen.getByLabelText(/^Rider profile photo for/), 'error');
  expect(photo()).toBeNull();
  await pass(1000);
  await fireEvent.press(screen.getByLabelText('Refresh rider photo'));
  await pass(1);
  expect(photo()).toBeOnTheScreen();
});

test('the same photo isn’t loaded anew each time its address is signed anew', async () => {
  let signature = 0;
  await meet(() => saved({ url: `${url}${++signature}` }));
  const { source } = photo()?.props ?? {};
  await pass(25_000);
  expect([signature, photo()?.props.source]).toEqual([2, source]);
});

test('a failure hides the photo at once and offers another try', async () => {
  let answer: () => unknown = () => saved();
  await meet(() => answer());
  answer = () => ({ ...saved(), job_id: 'j2' });
  await pass(25_000);
  expect([photo(), refresh()]).toEqual([null, expect.anything()]);
  answer = () => ({ ...saved(), photo: none });
  await fireEvent.press(screen.getByLabelText('Refresh rider photo'));
  await pass(1);
  screen.getByText('No saved rider photo is available.');
  expect(refresh()).toBeNull();
});
