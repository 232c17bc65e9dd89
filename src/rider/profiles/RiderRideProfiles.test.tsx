import { act, render, screen, userEvent } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeStore } from '../../core/fakeStore';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RiderRideProfiles } from './RiderRideProfiles';
import {
  type ProfilePort,
  type ProfileSnapshot,
  type ProfileSwitch,
  type ProfileSwitchResult,
  personalProfileSnapshot,
  rideProfileStore,
} from './rideProfile';
import type { RideProfilesPage } from './rideProfilesProps';

/** A rider's phone and the service that keeps the profiles, which both outlive the app. */
function setUp() {
  const phone = fakeStore();
  const personal = personalProfileSnapshot('u1');
  const permissions: ProfileSnapshot['profiles'][number]['permissions'] = ['BOOK_NOW'];
  const business = (id: string, name: string) =>
    ({ id, kind: 'BUSINESS', name, state: 'ACTIVE', permissions }) as const;
  const service = {
    now: {
      ...personal,
      revision: 1,
      connected: true,
      profiles: [...personal.profiles, business('a', 'Karoo Solar'), business('b', 'Bay Legal')],
    } as ProfileSnapshot,
    asked: [] as ProfileSwitch[],
    outcomes: new Map<string, ProfileSwitchResult>(),
    decides: 'APPLIED' as ProfileSwitchResult['status'],
    answers: true,
    change(selectedId: string) {
      service.now = { ...service.now, revision: service.now.revision + 1, selectedId };
      return service.now;
    },
  };
  const port: ProfilePort = {
    read: async () => service.now,
    async choose(asked) {
      service.asked.push(asked);
      const status = service.decides;
      const snapshot = status === 'APPLIED' ? service.change(asked.profileId) : service.now;
      service.outcomes.set(asked.requestId, { ...asked, status, snapshot });
      if (!service.answers) throw new Error('lost');
      return { ...asked, status, snapshot };
    },
    status: async ({ requestId }) => service.outcomes.get(requestId) ?? null,
  };
  const told = { onClose: jest.fn(), onSnapshot: jest.fn() };
  const page = (visible = true, entry: RideProfilesPage = 'business') => (
    <RiderRideProfiles
      owner="u1"
      visible={visible}
      entry={entry}
      port={port}
      store={rideProfileStore('u1', phone)}
      {...told}
    />
  );
  const open = (...how: Parameters<typeof page>) => render(page(...how), { wrapper: LayerHost });
  const saved = () => phone.disk.has('vuro.rider.profile.u1.pending.v1');
  return { phone, service, port, page, open, saved, ...told };
}

const press = async (name: string, role = 'button') =>
  userEvent.press(await screen.findByRole(role, { name }));
const seen = async (text: string | RegExp) => expect(await screen.findByText(text)).toBeVisible();
const chooseKaroo = async () => {
  await press('Choose business profile Karoo Solar', 'radio');
  await press('Review profile');
  await press('Use business profile');
};
const paying = (told: jest.Mock) => told.mock.calls.map(([snapshot]) => snapshot.selectedId);

test('a change whose answer was lost with the app is made once, and told once', async () => {
  const { service, open, page, saved, onClose, onSnapshot } = setUp();
  service.answers = false;
  await open();
  await chooseKaroo();
  await seen(/^Couldn’t confirm the profile change/);
  expect([saved(), paying(onSnapshot)]).toEqual([true, ['PERSONAL']]);

  await screen.unmount();
  onSnapshot.mockClear();
  await open(true, 'personal');
  await seen('Ride profile selected');
  await screen.rerender(page(false));
  await screen.rerender(page(true));
  await press('Done');
  expect([service.asked.length, saved(), onClose.mock.calls.length]).toEqual([1, false, 1]);
  expect(new Set(paying(onSnapshot))).toEqual(new Set(['a']));
});

test('what was read before a change was confirmed doesn’t bring the old profile back', async () => {
  const { port, service, open, onSnapshot } = setUp();
  const before = service.now;
  service.answers = false;
  await open();
  await chooseKaroo();
  await seen(/^Couldn’t confirm the profile change/);
  await screen.unmount();

  let answer = (_: ProfileSnapshot) => {};
  const { read } = port;
  port.read = () => {
    port.read = read;
    return new Promise((resolve) => (answer = resolve));
  };
  await open();
  await seen('Ride profile selected');
  await act(async () => answer(before));
  expect(paying(onSnapshot).at(-1)).toBe('a');
});

test('a change that another phone has undone since is confirmed, and doesn’t seem to pay again', async () => {
  const { service, open, onSnapshot } = setUp();
  service.answers = false;
  await open();
  await chooseKaroo();
  await seen(/^Couldn’t confirm the profile change/);
  await screen.unmount();

  service.change('b');
  await open();
  await seen('Ride profile selected');
  expect(paying(onSnapshot).at(-1)).toBe('b');
});

test('an open change stays until it is decided, and a rejected one leads back to the list', async () => {
  const { service, open, saved, onClose, onSnapshot } = setUp();
  service.decides = 'PENDING';
  await open();
  await chooseKaroo();
  await seen('Profile change not confirmed');
  await press('Check profile status');
  await seen('Profile change not confirmed');

  const [asked] = service.asked as [ProfileSwitch];
  service.outcomes.set(asked.requestId, { ...asked, status: 'REJECTED', snapshot: service.now });
  await press('Check profile status');
  await seen('Profile not changed');
  await press('Back to profiles');
  expect(await screen.findByRole('radio', { name: 'Choose business profile Karoo Solar' })).not.toBeChecked();
  expect([saved(), onClose.mock.calls.length, new Set(paying(onSnapshot))]).toEqual([
    false,
    0,
    new Set(['PERSONAL']),
  ]);
});

test('another phone’s change sends a review back to the list, with the choice kept', async () => {
  AppState.currentState = 'active';
  const listen = jest.spyOn(AppState, 'addEventListener');
  const { service, open } = setUp();
  await open();
  await press('Choose business profile Karoo Solar', 'radio');
  await press('Review profile');
  service.change('b');
  await act(async () => {
    for (const state of ['background', 'active'] as const)
      for (const [, listener] of listen.mock.calls) listener(state);
  });
  await seen('Profile information was refreshed. Review your choice before confirming.');
  expect(screen.getByRole('radio', { name: 'Choose business profile Karoo Solar' })).toBeChecked();
});

test('nothing is sent while the phone can’t keep the request, nor past one that it can’t read', async () => {
  const { phone, service, open } = setUp();
  await open();
  await press('Choose business profile Karoo Solar', 'radio');
  await press('Review profile');
  phone.full = true;
  await press('Use business profile');
  await seen('Couldn’t save the request safely. No profile change was sent.');

  await screen.unmount();
  phone.disk.set('vuro.rider.profile.u1.pending.v1', '{');
  await open();
  await seen(/^Your saved profile request could not be read/);
  expect(await screen.findByRole('radio', { name: 'Choose business profile Karoo Solar' })).toBeDisabled();
  expect(service.asked).toEqual([]);
});

test('without a service Personal pays, and the page about new businesses leads back where it was opened', async () => {
  const [onClose, onState] = [jest.fn(), jest.fn()];
  const without = (entry: RideProfilesPage) => (
    <RiderRideProfiles owner="u1" visible entry={entry} onClose={onClose} onState={onState} />
  );
  await render(without('business'), { wrapper: LayerHost });
  await seen('Business profile selection is not available yet. Personal remains selected.');
  expect(onState.mock.calls).toEqual([['unavailable']]);
  await press('Add business profile');
  await press('Back to business profiles');
  await seen('Select an existing business profile');
  expect(onClose).not.toHaveBeenCalled();

  await screen.rerender(without('signup'));
  await seen('Business signup is coming later');
  await userEvent.press(screen.getAllByRole('button', { name: 'Back to Wallet' })[0] as never);
  expect(onClose).toHaveBeenCalledTimes(1);
});
