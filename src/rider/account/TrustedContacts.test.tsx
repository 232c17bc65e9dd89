import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { ApiError, lostAnswer } from '../../core/apiError';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { TrustedContacts } from './TrustedContacts';

const thabo = { id: 'c/1', contact_name: 'Thabo', relationship: 'Brother', phone: '082', email: null };

AppState.currentState = 'active';

let down = false;
async function open(answer: () => object | Promise<object>, contacts: object[] = [thabo]) {
  const writes: unknown[][] = [];
  const request = async (path: string, method = 'GET', body?: object) => {
    if (method === 'GET' && down) throw new ApiError('CONNECTION_INTERRUPTED');
    if (method === 'GET') return { contacts };
    writes.push([method, path, body]);
    return answer();
  };
  await render(<TrustedContacts api={{ session: null, request } as unknown as ApiClient} />);
  return writes;
}
const press = (title: string) => fireEvent.press(screen.getByText(title));
const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);

test('a new contact needs a name and a way to be reached, and starts no alerts', async () => {
  const writes = await open(() => ({ contact: { id: 'c2' } }));
  await press('Add trusted contact');
  await type('Contact name', ' Lerato ');
  await type('Contact phone', '  ');
  await press('Save contact');
  expect(writes).toEqual([]);

  await type('Contact email', 'lerato@example.com');
  await press('Save contact');
  const off = { notify_trip_started: false, share_live_location: false, notify_trip_completed: false };
  const reach = { relationship: null, phone: null, email: 'lerato@example.com' };
  expect(writes).toEqual([
    ['POST', '/v1/me/trusted-contacts', { contact_name: 'Lerato', ...reach, ...off, notify_sos: false }],
  ]);
  expect(screen.getByText('Contact saved.')).toBeVisible();
  expect(screen.queryByLabelText('Contact name')).toBeNull();
});

test('an edit leaves the alerts of the contact alone', async () => {
  const writes = await open(() => ({ contact: { id: thabo.id } }));
  await press('Edit Thabo');
  await type('Relationship', '');
  await press('Save contact');
  const { id, ...fields } = thabo;
  expect(writes).toEqual([['PATCH', '/v1/me/trusted-contacts/c%2F1', { ...fields, relationship: null }]]);
});

test.each([
  ['a lost answer', () => Promise.reject(lostAnswer())],
  ['an answer without the contact', () => ({})],
])('after %s nothing is sent again until the list was checked', async (_, answer) => {
  const writes = await open(answer);
  await press('Edit Thabo');
  await press('Save contact');
  for (const title of ['Save contact', 'Add trusted contact', 'Edit Thabo', 'Remove Thabo'])
    await press(title);
  expect(writes).toHaveLength(1);
  await press('Close editor and check contacts');
  await press('Edit Thabo');
  expect(screen.getByText('Cancel contact edit')).toBeVisible();
});

test('a removal whose answer was lost is told by the list, and closes what was being written of the contact', async () => {
  const contacts: object[] = [thabo, { id: 7, contact_name: 'An odd one' }];
  await open(() => {
    contacts.splice(0, 1);
    throw lostAnswer();
  }, contacts);
  await press('Edit Thabo');
  await press('Remove Thabo');
  await press('Confirm contact removal');
  expect(screen.getByText('Contact removed.')).toBeVisible();
  expect(screen.queryByLabelText('Contact name')).toBeNull();
});

test('a removal asks first, and can be tried again when it fails', async () => {
  const writes = await open(() => Promise.reject(new ApiError('REQUEST_FAILED', 500)));
  await press('Remove Thabo');
  expect(writes).toEqual([]);
  await press('Confirm contact removal');
  expect(writes).toEqual([['DELETE', '/v1/me/trusted-contacts/c%2F1', undefined]]);
  expect(screen.getByText('Confirm contact removal')).toBeVisible();
  expect(screen.getByText(/Unable to finish/)).toBeVisible();
});

test('a removal whose answer was lost with the line is told once that is back', async () => {
  let down = false;
  const contacts: object[] = [thabo];
  const request = async (_: string, method = 'GET') => {
    if (method === 'DELETE') {
      contacts.pop();
      down = true;
    }
    if (down) throw new ApiError('CONNECTION_INTERRUPTED', 0, { uncertain: method !== 'GET' });
    return { contacts: [...contacts] };
  };
  await render(<TrustedContacts api={{ session: null, request } as unknown as ApiClient} />);
  await press('Remove Thabo');
  await press('Confirm contact removal');
  down = false;
  await act(async () => requestScreenRefresh());
  expect(screen.queryByText('Remove Thabo')).toBeNull();
  expect(screen.getByText('Contact removed.')).toBeVisible();
});

test('an edit doesn’t bring back a number that was changed on another phone, on a bad line neither', async () => {
  const contacts = [thabo];
  const writes = await open(() => ({ contact: { id: thabo.id } }), contacts);
  await press('Edit Thabo');
  await type('Relationship', 'My brother');
  contacts[0] = { ...thabo, phone: '083' };
  down = true;
  await press('Save contact');
  expect(writes).toEqual([]);
  down = false;
  await press('Save contact');
  expect(screen.getByText(/^These details have changed elsewhere/)).toBeVisible();
  await press('Save contact');
  expect(writes).toMatchObject([['PATCH', expect.anything(), { relationship: 'My brother', phone: '083' }]]);
});
