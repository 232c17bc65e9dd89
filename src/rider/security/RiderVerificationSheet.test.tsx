import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RiderVerificationSheet } from './RiderVerificationSheet';

jest.mock('./documentPhotos', () => ({
  choosePhoto: async () => ({ uri: 'data:', base64: 'abcd', mimeType: 'image/jpeg' }),
}));

let mockCamera: string;
jest.mock('../../platform/permissions', () => ({
  askPermission: async () => ({ status: mockCamera }),
  readPermission: async () => ({ status: mockCamera }),
}));

type Sent = { submission_id: string; document_type: string; images: object[] };
let sent: Sent[];
/** What arrives: nothing, the document without its answer, or both. */
let line: 'cut' | 'answer lost' | 'good';
let arrived: Sent | undefined;
let slow: Promise<void> | undefined;

const request = async (path: string, method = 'GET', body?: object) => {
  if (path.startsWith('/v1/rider/booking-eligibility')) return security();
  if (method === 'POST') {
    await slow;
    sent.push(body as Sent);
    if (line !== 'cut') arrived = body as Sent;
    if (line !== 'good') throw new ApiError('ID_STORAGE_UNAVAILABLE', 503, { uncertain: true });
  }
  if (!arrived) throw new ApiError('ID_DOCUMENT_NOT_FOUND', 404);
  return { ok: true, document: { id: arrived.submission_id, status: 'PENDING' } };
};
const security = () => ({
  ok: true,
  enforced: true,
  policy_version: 'VURO_RIDER_SECURITY_2',
  service_timezone: 'Africa/Johannesburg',
  server_time: new Date().toISOString(),
  completed_rides: 0,
  qualifying_driver_confirmations: 0,
  is_system_verified: false,
  verified_identity: false,
  booking_allowed: false,
  milestone_required: false,
  night_pickup: true,
  night_booking_cleared: false,
  night_verification_required: true,
  verification_required: true,
  id_review_status: arrived ? 'PENDING' : 'NOT_SUBMITTED',
});

const onClose = jest.fn();
const press = async (name: string, at = 0) => {
  await fireEvent.press(screen.getAllByRole(/^(button|radio)$/, { name })[at] as never);
  await act(async () => undefined);
};

let move: (state: AppStateStatus) => Promise<void>;
beforeEach(async () => {
  [sent, arrived, line, mockCamera, slow] = [[], undefined, 'good', 'granted', undefined];
  AppState.currentState = 'active';
  const listeners = new Set<(state: AppStateStatus) => void>();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) } as never;
  });
  move = (state) =>
    act(async () => {
      AppState.currentState = state;
      for (const listener of listeners) listener(state);
    });
  const api = { epoch: 1, session: { user: { id: 'u1' } }, request } as unknown as ApiClient;
  await render(
    <LayerHost>
      <RiderVerificationSheet visible api={api} kind="night" onClose={onClose} />
    </LayerHost>,
  );
  await act(async () => undefined);
  await press('Upload ID or Passport');
});

const submit = () => screen.getByRole('button', { name: /^(Submit for review|Try again)$/ });

test('a document is sent once it is whole, counts although its answer was lost, and leaves the phone', async () => {
  await press('Choose from photos');
  expect(submit()).toBeDisabled();
  await press('Choose from photos', 1);
  line = 'answer lost';
  await press('Submit for review');
  expect(sent).toMatchObject([
    { document_type: 'ID_CARD', images: [{ part: 'front' }, { part: 'back', image_base64: 'abcd' }] },
  ]);
  screen.getByText('Your document is under review.');

  // No photo of the sent document is left for the next one.
  arrived = undefined;
  await move('background');
  await move('active');
  await press('Upload ID or Passport');
  expect(screen.queryByLabelText(/document preview/)).toBeNull();
});

test('what did not arrive is sent again as it was, and under a new id with another photo', async () => {
  line = 'cut';
  await press('Passport · photo page');
  await press('Choose from photos');
  await press('Submit for review');
  screen.getByText('The document upload was interrupted. Your photos remain here so you can retry.');
  await press('Try again');
  await press('Choose from photos');
  await press('Submit for review');
  const [first, second, third] = sent.map(({ submission_id }) => submission_id);
  expect(second).toBe(first);
  expect(third).not.toBe(first);
});

test('whoever goes back while a document is on its way reads what becomes of it', async () => {
  let arrive = () => {};
  slow = new Promise<void>((done) => (arrive = done));
  await press('Passport · photo page');
  await press('Choose from photos');
  await press('Submit for review');
  await press('Back');
  expect(screen.queryByText('Uploading your document…')).toBeNull();
  await act(async () => arrive());
  screen.getByText('Your document is under review.');
});

test('whoever allows the camera in the settings comes back to a page without a complaint', async () => {
  mockCamera = 'denied';
  await press('Photograph front');
  screen.getByText(/^Camera access is off\./);
  screen.getByRole('button', { name: 'Open app settings' });
  await move('background');
  mockCamera = 'granted';
  await move('active');
  expect(screen.queryByText(/^Camera access is off\./)).toBeNull();
  expect(screen.queryByRole('button', { name: 'Open app settings' })).toBeNull();
});

test('whoever may not ride before the check learns where help is, and comes back to it', async () => {
  await press('Get help');
  screen.getByText(/^Contact support@vuro\.example for account/);
  await press('Close');
  screen.getByRole('button', { name: 'Get help' });
  expect(onClose).not.toHaveBeenCalled();
});
