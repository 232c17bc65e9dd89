import { render, screen, userEvent } from '@testing-library/react-native';
import { fakeStore } from '../../core/fakeStore';
import { LayerHost } from '../../ui/layers/LayerHost';
import type { AutoRefillCommand, AutoRefillResult } from './autoRefill';
import { type AutoRefillPort, autoRefillStore } from './autoRefillStore';
import { RiderAutoRefill } from './RiderAutoRefill';
import { refillSettings, refillSetup } from './refillFixture';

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
  return { phone, service, page, open, saved, ...told };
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
])('a draft is kept, but not its consent, when the service comes with %s', async (_, change) => {
  const { service, page, open } = setUp();
  await open();
  await press('Refill amount R500');
  await userEvent.press(consent());
  service.setup = { ...service.setup, ...change };
  await screen.rerender(page(false));
  await screen.rerender(page(true));
  await seen(/add R500 using Visa/);
  expect(consent()).not.toBeChecked();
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

test('records that can’t be read close the page for changes', async () => {
  const { phone, open } = setUp();
  phone.disk.set('vuro.rider.refill.u1.v1.pending', '{');
  await open();
  await seen('Saved settings could not be read. Reopen Wallet before applying a change.');
  await press('Auto-refill On', 'radio');
  expect(screen.getByRole('button', { name: 'Apply settings' })).toBeDisabled();
});
