import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../core/fakeBackend';
import { outcomes } from '../core/outcomes';
import { TrustedContacts } from '../rider/account/TrustedContacts';
import { Layer } from '../ui/layers/Layer';
import { LayerHost } from '../ui/layers/LayerHost';
import { Shown } from '../ui/Shown';
import { OutcomeBar } from './OutcomeBar';
import { hearFromLists } from './runningRide';

type Place = 'here' | 'left' | 'called away';
const path = '/v1/me/trusted-contacts';
const contact = { id: 'c1', contact_name: 'Lerato', relationship: 'Sister', phone: '082', email: null };
AppState.currentState = 'active';

/** Somebody removes a contact; the answer comes when it is told to. */
async function removeContact() {
  let answer = (_: object) => {};
  let contacts = [contact];
  const { api } = fakeBackend({
    [`GET ${path}`]: () => ({ contacts }),
    [`DELETE ${path}/c1`]: () =>
      new Promise((resolve, reject) => {
        answer = (given) => (given instanceof Error ? reject(given) : resolve(given));
      }),
  });
  const app = (place: Place, user = 'u1', level?: 'offer') => (
    <LayerHost>
      <OutcomeBar key={user} />
      {place === 'left' ? null : (
        <Shown when={place === 'here'} rests>
          <TrustedContacts api={api} />
        </Shown>
      )}
      {level ? (
        <Layer level={level} label="Offer">
          {null}
        </Layer>
      ) : null}
    </LayerHost>
  );
  const { rerender } = await render(app('here'));
  await fireEvent.press(await screen.findByText('Remove Lerato'));
  await fireEvent.press(screen.getByText('Confirm contact removal'));
  return {
    go: (...to: Parameters<typeof app>) => rerender(app(...to)),
    end: (given: object) =>
      act(async () => {
        if (!(given instanceof Error)) contacts = [];
        answer(given);
      }),
  };
}
const told = () => screen.queryByText('Trusted contacts');
const lost = new TypeError('Network request failed');

test.each<[Place, object, boolean]>([
  ['here', {}, false],
  ['here', lost, false],
  ['left', {}, true],
  ['left', lost, true],
  ['called away', {}, true],
  ['called away', lost, true],
])('whoever is %s when a change ends with %j hears of it once (%#)', async (place, given, bar) => {
  const { go, end } = await removeContact();
  await go(place);
  await end(given);
  expect(told() !== null).toBe(bar);
  const words = () => screen.getAllByText(given === lost ? /^Connection interrupted/ : 'Contact removed.');
  expect(words()).toHaveLength(1);
  // Back on the page that waited, they read it there.
  await go('here');
  expect(told() !== null).toBe(place === 'left');
  expect(words()).toHaveLength(1);
});

test('a failure is no news any more once the same page has done it', async () => {
  const { go, end } = await removeContact();
  await go('left');
  await end(lost);
  expect(told()).not.toBeNull();
  await go('here');
  await fireEvent.press(screen.getByText('Remove Lerato'));
  await fireEvent.press(screen.getByText('Confirm contact removal'));
  expect(told()).not.toBeNull();
  await end({});
  expect(screen.getByText('Contact removed.')).toBeVisible();
  expect(told()).toBeNull();
});

test('whoever is back before a change has ended sees on the page what they hear of it', async () => {
  const { go, end } = await removeContact();
  await go('left');
  await go('here');
  expect(screen.getByText('Remove Lerato')).toBeVisible();
  await end({});
  expect(told()).not.toBeNull();
  expect(screen.queryByText('Remove Lerato')).toBeNull();
});

test('it waits for a ride, unless it is about one, and for an offer', async () => {
  const { go, end } = await removeContact();
  await go('left');
  await act(async () => hearFromLists('j1'));
  await end({});
  expect(told()).toBeNull();
  const unsent = { page: 'Message your driver', text: 'Not sent.', failed: true };
  await act(async () => outcomes.set([...outcomes.get(), { ...unsent, ofRide: 'j1' }]));
  expect(screen.getByText('Not sent.')).toBeVisible();
  for (const next of ['j2', null]) {
    await act(async () => hearFromLists(next));
    expect(screen.queryByText('Not sent.')).toBeNull();
  }
  expect(told()).not.toBeNull();
  // A driver who accepted a ride too late reads so at once.
  await act(async () => outcomes.set([...outcomes.get(), { ...unsent, ofRide: true }]));
  expect(told()).toBeNull();
  await fireEvent.press(screen.getByRole('button', { name: 'Dismiss' }));
  expect(told()).not.toBeNull();
  await go('left', 'u1', 'offer');
  expect(told()).toBeNull();
  await go('left');
  await fireEvent.press(screen.getByRole('button', { name: 'Dismiss' }));
  expect(told()).toBeNull();
});

test.each([true, false])(
  'the next person hears nothing of it, ended before they came: %s',
  async (before) => {
    const { go, end } = await removeContact();
    await go('left');
    if (before) await end({});
    await go('left', 'u2');
    if (!before) await end({});
    expect(told()).toBeNull();
  },
);
