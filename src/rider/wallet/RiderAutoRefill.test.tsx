import { act, render, screen, userEvent } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeStore } from '../../core/fakeStore';
import { LayerHost } from '../../ui/layers/LayerHost';
import type { AutoRefillCommand, AutoRefillResult } from './autoRefill';
import { type AutoRefillPort, autoRefillStore } from './autoRefillStore';
import { RiderAutoRefill } from './RiderAutoRefill';
import { refillSettings, refillSetup } from './sampleRefill';

/** A rider's phone and settings service, which both outlive the app. */
function setUp() {
  const phone = fakeStore();
  const service = { setup: refillSetup, asked: [] as AutoRefillCommand[], answers: true };
  const result = ({ owner, requestId }: AutoRefillCommand): AutoRefillResult => ({
    owner,
    requestId,
    chargeInitiated: false,
    settings: service.setup.settings ?? refillSettings,
  });
  const port: AutoRefillPort = {
    read: async () => service.setup,
    async save(command) {
      service.asked.push(command);
      const revision = (service.setup.settings?.revision ?? 0) + 1;
      service.setup = { ...service.setup, settings: { ...refillSettings, ...command.settings, revision } };
      if (!service.answers) throw new Error('lost');
      return result(command);
    },
    status: async (command) => result(command),
  };
  const told = { onClose: jest.fn(), onConfirmed: jest.fn() };
  const store = autoRefillStore('u1', phone);
  const page = (visible: boolean) => (
    <RiderAutoRefill visible={visible} owner="u1" {...told} port={port} store={store} />
  );
  const open = () => render(page(true), { wrapper: LayerHost });
  const saved = () => [...phone.disk.keys()].map((key) => key.replace('vuro.rider.refill.u1.v1.', ''));
  return { phone, service, port, open, page, saved, ...told };
}

const press = async (name: string, role = 'button') =>
  userEvent.press(await screen.findByRole(role, { name }));
const seen = async (text: string | RegExp) => expect(await screen.findByText(text)).toBeVisible();
const consent = () => screen.getByRole('checkbox');

test('a change whose answer was lost with the app is found again, sent once, and told once', async () => {
  const { service, open, saved, onConfirmed } = setUp();
  service.answers = false;
  await open();
  await press('Refill amount R500');
  await userEvent.press(consent());
  await press('Update settings');
  await seen(/^Couldn’t confirm the settings change/);
  expect(saved()).toContain('pending');

  await screen.unmount();
  await open();
  await seen('Auto-refill settings saved.');
  expect(service.asked).toEqual([
    expect.objectContaining({
      expectedRevision: 3,
      settings: expect.objectContaining({ amountCents: 50_000 }),
    }),
  ]);
  expect([saved(), onConfirmed.mock.calls.length]).toEqual([[], 1]);
});

test('a change that is confirmed before the settings were read leaves them to be read', async () => {
  const { service, port, open } = setUp();
  service.answers = false;
  await open();
  await press('Refill amount R500');
  await userEvent.press(consent());
  await press('Update settings');
  await seen(/^Couldn’t confirm the settings change/);
  await screen.unmount();
  const { read } = port;
  port.read = () => new Promise((done) => setTimeout(() => done(read()), 50));
  await open();
  await seen('Auto-refill settings saved.');
  await seen(/^Applies to future balance drops/);
  await press('Auto-refill Off', 'radio');
  expect(screen.getByRole('button', { name: 'Update settings' })).toBeEnabled();
});

test('a change that never arrived, and no longer can, makes way for the next one', async () => {
  const { service, port, open, saved, onConfirmed } = setUp();
  const { save } = port;
  port.save = () => new Promise(() => undefined);
  await open();
  await press('Auto-refill Off', 'radio');
  await press('Update settings');
  await seen(/^Settings confirmation pending/);
  await screen.unmount();

  port.status = async () => null;
  port.save = save;
  await open();
  await seen('This settings request is not confirmed yet. Keep it saved and check again.');
  port.status = async ({ owner, requestId }) => ({ owner, requestId, refused: true });
  await press('Check settings status');
  await seen('This change wasn’t made. Review your settings before applying them again.');
  expect([saved(), onConfirmed.mock.calls.length]).toEqual([['draft'], 0]);
  await press('Update settings');
  await seen('Auto-refill settings saved.');
  expect(service.setup.settings?.enabled).toBe(false);
});

test('each change of the settings, and a restart, asks for consent anew', async () => {
  const { open, saved } = setUp();
  await open();
  expect(await screen.findByRole('checkbox')).toBeChecked();
  for (const [name, role] of [
    ['Balance threshold R100', 'button'],
    ['Refill amount R100', 'button'],
    ['Card ending 4444', 'radio'],
  ] as const) {
    await press(name, role);
    expect(consent()).not.toBeChecked();
    expect(screen.getByRole('button', { name: 'Update settings' })).toBeDisabled();
    await userEvent.press(consent());
  }
  expect(screen.getByRole('button', { name: 'Update settings' })).toBeEnabled();
  expect(saved()).toEqual(['draft']);
  await screen.unmount();
  await open();
  await seen(/add R100 using card •••• 4444/);
  expect(consent()).not.toBeChecked();
});

test.each([
  ['other settings', { settings: { ...refillSettings, revision: 4, amountCents: 10_000 } }],
  ['other terms', { terms: { version: 'R2', text: 'Your card is charged every day.' } }],
])('a draft is kept, but not its consent, when a rider comes back to %s', async (_, change) => {
  const listen = jest.spyOn(AppState, 'addEventListener');
  const { service, open } = setUp();
  await open();
  await press('Refill amount R500');
  await userEvent.press(consent());
  service.setup = { ...service.setup, ...change };
  await act(async () => {
    for (const state of ['background', 'active'] as const)
      for (const [, changed] of listen.mock.calls) changed(state);
  });
  await seen(/add R500 using Visa/);
  expect(consent()).not.toBeChecked();

  const { terms, settings } = service.setup;
  await userEvent.press(consent());
  await press('Update settings');
  expect(service.asked).toEqual([
    expect.objectContaining({
      expectedRevision: settings?.revision,
      settings: expect.objectContaining({ consentVersion: terms?.version, amountCents: 50_000 }),
    }),
  ]);
});

test('discarded changes are gone from the phone, too', async () => {
  const { open, saved, onClose } = setUp();
  await open();
  await press('Auto-refill Off', 'radio');
  await press('Back to Wallet');
  expect(onClose).not.toHaveBeenCalled();
  await press('Discard changes');
  expect([saved(), onClose.mock.calls.length]).toEqual([[], 1]);
});

test('the page can be left also when the phone can’t delete the draft', async () => {
  const { phone, open, onClose } = setUp();
  await open();
  await press('Auto-refill Off', 'radio');
  phone.full = true;
  await press('Back to Wallet');
  await press('Discard changes');
  expect(onClose).toHaveBeenCalledTimes(1);
});

test('a change that is refused while its page is closed keeps what the rider had entered', async () => {
  const { port, open, page } = setUp();
  let refuse = () => {};
  port.save = ({ owner, requestId }) =>
    new Promise((done) => {
      refuse = () => done({ owner, requestId, refused: true });
    });
  await open();
  await press('Refill amount R500');
  await userEvent.press(consent());
  await press('Update settings');
  await screen.rerender(page(false));
  await act(async () => refuse());
  await screen.rerender(page(true));
  await seen(/add R500 using Visa/);
});

test('a form that can’t be read closes the page only until the wallet is opened again', async () => {
  const { phone, open } = setUp();
  phone.disk.set('vuro.rider.refill.u1.v1.draft', '{');
  await open();
  await seen('Saved settings could not be read. Reopen Wallet before applying a change.');
  await screen.unmount();
  await open();
  await press('Auto-refill Off', 'radio');
  expect(screen.getByRole('button', { name: 'Update settings' })).toBeEnabled();
});

test('a change that can’t be read closes the page until the service has told which settings hold', async () => {
  const { phone, port, open, saved } = setUp();
  phone.disk.set('vuro.rider.refill.u1.v1.pending', '{');
  const { read } = port;
  port.read = () => Promise.reject(new Error('lost'));
  await open();
  await seen('Saved settings could not be read. Reopen Wallet before applying a change.');
  expect(saved()).toContain('pending');
  await screen.unmount();
  port.read = read;
  await open();
  await press('Auto-refill Off', 'radio');
  expect(screen.getByRole('button', { name: 'Update settings' })).toBeEnabled();
  expect(saved()).not.toContain('pending');
});
