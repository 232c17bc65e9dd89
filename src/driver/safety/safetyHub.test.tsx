import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { requestScreenRefresh } from '../../core/screenRefresh';
import type { Session } from '../../core/session';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverSafetyPhase5 } from './DriverSafetyHub';
import { recallHelpContacts } from './helpContacts';

const person = (id: string, first_name: string, priority: string) => ({
  id,
  first_name,
  last_name: 'Dlamini',
  relationship: 'Friend',
  primary_phone: '+27821234567',
  priority,
});
const setting = (enabled: boolean) => ({ ok: true, contract: 'VURO_DRIVER_DEZORUVOV_PHASE6_V1', enabled });

/** The hub before a backend whose state the test changes; with `down` set, nothing gets through any more. */
async function open() {
  AppState.currentState = 'active';
  const state = {
    down: false,
    emergency: [
      person('a', 'Anna', 'PRIMARY'),
      person('b', 'Ben', 'SECONDARY'),
      person('c', 'Cebo', 'ADDITIONAL'),
    ],
    enabled: false,
  };
  const sent: unknown[] = [];
  const up = <T,>(answer: () => T) => {
    if (state.down) throw new Error('no line');
    return answer();
  };
  const { api, answers } = fakeBackend({
    'GET /v1/driver/safety/configuration': () =>
      up(() => ({
        ok: true,
        contract: 'VURO_DRIVER_SAFETY_PHASE5_V1',
        trusted_contacts_count: 0,
        emergency_contacts_count: state.emergency.length,
        pins: {
          normal: { configured: true },
          duress: { configured: true },
          policy: { configured: true, min_digits: 4, max_digits: 6 },
        },
        dezoruvov: { status: 'DISABLED' },
      })),
    'GET /v1/driver/dezoruvov/preferences': () => up(() => setting(state.enabled)),
    'GET /v1/driver/safety/emergency-contacts': () => up(() => ({ contacts: state.emergency })),
    'GET /v1/me/trusted-contacts': { contacts: [] },
    'GET /v1/driver/safety/checkin/active': {},
    'DELETE /v1/driver/safety/emergency-contacts/a': (body) => {
      sent.push(body);
      state.emergency = [person('b', 'Ben', 'PRIMARY'), person('c', 'Cebo', 'ADDITIONAL')];
      state.down = true;
      throw new Error('no line');
    },
    'DELETE /v1/driver/safety/emergency-contacts/b': (body) => {
      sent.push(body);
      return {};
    },
    'PATCH /v1/driver/safety/pins': (body) => {
      sent.push(body);
      return {};
    },
  });
  await render(<DriverSafetyPhase5 api={api} onHelp={jest.fn()} />, { wrapper: LayerHost });
  return { api, state, sent, answers };
}
const press = async (...names: string[]) => {
  for (const name of names) await fireEvent.press(screen.getByRole('button', { name }));
};
const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
const poll = () => act(async () => requestScreenRefresh());
const toEmergency = async () => {
  await fireEvent.press(screen.getAllByRole('button', { name: 'Manage Contacts' })[1] as never);
};

const writeDineo = async () => {
  await press('+ Add Emergency Contact');
  await type('First Name *', 'Dineo');
  await type('Last Name *', 'Dlamini');
  await fireEvent.press(screen.getByRole('radio', { name: 'Friend' }));
  await type('Primary Phone Number *', '072 123 4567');
  await fireEvent.press(screen.getByRole('checkbox'));
};

test('a removal of the primary contact whose answer was lost takes nobody else with it', async () => {
  const { state, sent } = await open();
  await toEmergency();
  await press('Contact options for Anna Dlamini', 'Remove Contact', 'Remove Contact');
  expect(sent).toEqual([]);
  await fireEvent.press(screen.getByRole('radio', { name: 'Ben Dlamini' }));
  await press('Remove Contact');
  expect(sent).toEqual([{ replacement_primary_id: 'b' }]);

  // The phone still lists Anna as the primary one, though by now it is Ben.
  await press('Cancel', 'Contact options for Ben Dlamini', 'Remove Contact', 'Remove Contact');
  expect(sent).toHaveLength(1);
  await press('Cancel');

  state.down = false;
  await poll();
  await press('Contact options for Ben Dlamini', 'Remove Contact', 'Remove Contact');
  expect(sent).toHaveLength(1);
  await fireEvent.press(screen.getByRole('radio', { name: 'Cebo Dlamini' }));
  await press('Remove Contact');
  expect(sent[1]).toEqual({ replacement_primary_id: 'c' });
});

test('a lost answer to a removal is made good by the next list', async () => {
  const { state } = await open();
  await toEmergency();
  await press('Contact options for Anna Dlamini', 'Remove Contact');
  await fireEvent.press(screen.getByRole('radio', { name: 'Ben Dlamini' }));
  await press('Remove Contact');
  expect(screen.getByText(/^Connection interrupted/)).toBeVisible();
  state.down = false;
  await poll();
  expect(screen.getByText('Contact removed.')).toBeVisible();
  expect(screen.queryByText('Anna Dlamini')).toBeNull();
});

test.each([
  ['was saved shows in the next list', true],
  ['wasn’t can be sent again as it stands', false],
])('a new contact whose answer was lost and that %s', async (_, saved) => {
  const { state, answers } = await open();
  answers['POST /v1/driver/safety/emergency-contacts'] = () => {
    state.down = true;
    throw new Error('no line');
  };
  await toEmergency();
  await writeDineo();
  await press('Save Emergency Contact');
  const save = () => screen.queryByRole('button', { name: 'Save Emergency Contact' });
  expect(save()).toBeDisabled();
  // Nobody changes what may have arrived.
  await type('Primary Phone Number *', '083 000 0000');
  state.down = false;
  if (saved) {
    const dineo = { ...person('d', 'Dineo', 'ADDITIONAL'), primary_phone: '+27721234567' };
    state.emergency = [...state.emergency, dineo];
  }
  await press('Refresh contacts');
  if (!saved) return expect(save()).toBeEnabled();
  expect(screen.getByText('Contact saved.')).toBeVisible();
  await press('Contact options for Dineo Dlamini', 'Edit Contact');
  expect(screen.getByLabelText('First Name *').props.value).toBe('Dineo');
});

test('a change whose answer was lost can be sent again from its form, once the contacts were read anew', async () => {
  const { answers } = await open();
  answers['PATCH /v1/driver/safety/emergency-contacts/b'] = 500;
  await toEmergency();
  await press('Contact options for Ben Dlamini', 'Edit Contact');
  await type('First Name *', 'Benjamin');
  await press('Save Changes');
  const save = () => screen.getByRole('button', { name: 'Save Changes' });
  expect(save()).toBeDisabled();
  await press('Refresh contacts');
  expect(save()).toBeEnabled();
  expect(screen.getByLabelText('First Name *').props.value).toBe('Benjamin');
});

test('a contact that is being written stays, although the one before is saved only now', async () => {
  const { answers } = await open();
  let answer = () => {};
  answers['POST /v1/driver/safety/emergency-contacts'] = () =>
    new Promise((done) => {
      answer = () => done({ contact: { id: 'd' } });
    });
  await toEmergency();
  await writeDineo();
  await press('Save Emergency Contact', 'Back to Emergency Contacts', '+ Add Emergency Contact');
  await type('First Name *', 'Eli');
  await act(async () => answer());
  expect(screen.getByText('Contact saved.')).toBeVisible();
  expect(screen.getByLabelText('First Name *').props.value).toBe('Eli');
});

test('what was written of a contact reaches that contact, and a new one is told nothing by itself', async () => {
  const { answers } = await open();
  const sent: unknown[] = [];
  const keep = (id: string) => (body: unknown) => {
    sent.push([id, body]);
    return { contact: { id } };
  };
  const path = '/v1/driver/safety/emergency-contacts';
  answers[`PATCH ${path}/b`] = keep('b');
  answers[`PATCH ${path}/c/priority`] = keep('c');
  answers['POST /v1/me/trusted-contacts'] = keep('new');

  await toEmergency();
  await press('Contact options for Ben Dlamini', 'Edit Contact');
  await type('Alternative Phone Number (optional)', '011 123 4567');
  await press('Save Changes', 'Contact options for Cebo Dlamini');
  await fireEvent.press(screen.getByRole('radio', { name: 'Primary' }));
  await press('Back to Safety');
  await press('+ Add Trusted Contact');
  await type('First Name *', 'Dineo');
  await type('Last Name *', 'van Wyk');
  await fireEvent.press(screen.getByRole('radio', { name: 'Friend' }));
  await type('Phone Number *', '072 123 4567');
  await press('Save Contact');
  const ben = {
    first_name: 'Ben',
    last_name: 'Dlamini',
    relationship: 'Friend',
    primary_phone: '+27821234567',
    alternative_phone: '+27111234567',
    email: null,
    priority: 'SECONDARY',
    permission_confirmed: true,
  };
  const dineo = {
    contact_name: 'Dineo van Wyk',
    relationship: 'Friend',
    phone: '+27721234567',
    email: null,
    notify_trip_started: false,
    share_live_location: false,
    notify_trip_completed: false,
    notify_sos: false,
  };
  expect(sent).toEqual([
    ['b', ben],
    ['c', { priority: 'PRIMARY' }],
    ['new', dineo],
  ]);
});

test('a change to a contact doesn’t bring back a number that was changed on another phone, on a bad line neither', async () => {
  const { answers, state } = await open();
  const sent: unknown[] = [];
  answers['PATCH /v1/driver/safety/emergency-contacts/b'] = (body) =>
    sent.push(body) && { contact: { id: 'b' } };
  await toEmergency();
  await press('Contact options for Ben Dlamini', 'Edit Contact');
  await type('First Name *', 'Benjamin');
  state.emergency = [{ ...person('b', 'Ben', 'SECONDARY'), primary_phone: '+27830000000' }];
  state.down = true;
  await press('Save Changes');
  expect(sent).toEqual([]);
  state.down = false;
  await press('Save Changes');
  screen.getByText(/^These details have changed elsewhere/);
  await press('Save Changes');
  expect(sent).toMatchObject([{ first_name: 'Benjamin', primary_phone: '+27830000000' }]);
});

test('the phone keeps for nobody’s emergency whom the next driver trusts', async () => {
  const { api, answers } = await open();
  let end = () => {};
  answers['POST /v1/me/trusted-contacts'] = () => new Promise((done) => (end = () => done({})));
  await fireEvent.press(screen.getAllByRole('button', { name: 'Manage Contacts' })[0] as never);
  await press('+ Add Trusted Contact');
  await type('First Name *', 'Dineo');
  await type('Last Name *', 'Dlamini');
  await fireEvent.press(screen.getByRole('radio', { name: 'Friend' }));
  await type('Phone Number *', '072 123 4567');
  await press('Save Contact');
  const contact = { id: 't', contact_name: 'Zola', relationship: 'Sister', phone: '+27820000000' };
  answers['GET /v1/me/trusted-contacts'] = { contacts: [contact] };
  await screen.unmount();
  api.epoch += 1;
  api.session = { ...(api.session as Session), user: { id: 'next' } };
  await act(async () => end());
  expect(await recallHelpContacts('u1')).toEqual([]);
});

test('only the PIN that changes is sent, and a refusal costs the password only', async () => {
  const { sent, answers } = await open();
  await press('Manage Safety PIN');
  await type('Account Password', 'secret1');
  await type('Enter Duress PIN', '9876');
  await type('Confirm Duress PIN', '9876');
  const save = answers['PATCH /v1/driver/safety/pins'];
  answers['PATCH /v1/driver/safety/pins'] = 400;
  await press('Save Changes');
  expect(screen.getByLabelText('Account Password').props.value).toBe('');
  expect(screen.getByLabelText('Enter Duress PIN').props.value).toBe('9876');

  answers['PATCH /v1/driver/safety/pins'] = save as object;
  await type('Account Password', 'secret2');
  await press('Save Changes');
  expect(sent).toEqual([
    { current_password: 'secret2', duress_pin: '9876', duress_pin_confirmation: '9876' },
  ]);
  expect(screen.getByLabelText('Enter Duress PIN').props.value).toBe('');
  expect(screen.getByText('Safety PINs updated.')).toBeVisible();
});

const dezoRuvov = () => screen.getByRole('switch', { name: 'Enable DezoRuvov during active trips' });

test('the switch of DezoRuvov moves with what the backend tells, and locks while nobody knows', async () => {
  const { state, answers } = await open();
  await press('Manage DezoRuvov');
  const put = 'PUT /v1/driver/dezoruvov/preferences';
  answers[put] = 409;
  await fireEvent.press(dezoRuvov());
  expect(dezoRuvov()).not.toBeDisabled();

  // Taken, but not kept.
  answers[put] = () => setting(true);
  await fireEvent.press(dezoRuvov());
  expect(screen.getByText(/^Your DezoRuvov setting could not be confirmed/)).toBeVisible();
  expect(dezoRuvov()).toBeDisabled();
  await press('Refresh DezoRuvov Setting');

  answers[put] = () => {
    state.enabled = true;
    return setting(true);
  };
  await fireEvent.press(dezoRuvov());
  expect(dezoRuvov()).toBeChecked();
  expect(screen.getByText('Setting saved.')).toBeVisible();
});
