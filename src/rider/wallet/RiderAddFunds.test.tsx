import { render, screen, userEvent } from '@testing-library/react-native';
import { fakeStore } from '../../core/fakeStore';
import { LayerHost } from '../../ui/layers/LayerHost';
import {
  type FundingPort,
  type FundingRequest,
  type FundingResult,
  type FundingSetup,
  fundingStore,
} from './funding';
import { RiderAddFunds } from './RiderAddFunds';

const card = (id: string, last4: string, isDefault = false) =>
  ({ id, brand: 'VISA', last4, isDefault, fundingEligible: true }) as const;

/** A rider's phone and payment service, which both outlive the app. */
function setUp() {
  const phone = fakeStore();
  const service = {
    setup: {
      connected: true,
      limits: { minimumCents: 5000, maximumCents: 500_000, verified: true },
      cards: [card('a', '4242', true), card('b', '4444')],
      terms: { version: 'F1', text: 'Your card is charged at once.' },
    } as FundingSetup,
    paid: [] as FundingRequest[],
    outcome: { status: 'SUCCEEDED', walletPosted: true } as Partial<FundingResult>,
    answers: true,
  };
  const answer = (request: FundingRequest): FundingResult => ({
    ...request,
    currency: 'ZAR',
    status: 'PENDING',
    walletPosted: false,
    retryAllowed: false,
    ...service.outcome,
  });
  const port: FundingPort = {
    setup: async () => service.setup,
    async submit(request) {
      service.paid.push(request);
      if (!service.answers) throw new Error('lost');
      return answer(request);
    },
    status: async (request) =>
      service.paid.some(({ requestId }) => requestId === request.requestId) ? answer(request) : null,
  };
  const told = { onClose: jest.fn(), onConfirmed: jest.fn() };
  const store = fundingStore('u1', phone);
  const flow = (visible: boolean) => (
    <RiderAddFunds visible={visible} owner="u1" {...told} port={port} store={store} />
  );
  const open = () => render(flow(true), { wrapper: LayerHost });
  const saved = () => phone.disk.get('vuro.rider.funding.u1.v1.pending');
  return { phone, service, port, flow, open, saved, ...told };
}

const press = async (name: string, role = 'button') =>
  userEvent.press(await screen.findByRole(role, { name }));
const seen = async (text: string | RegExp) => expect(await screen.findByText(text)).toBeVisible();

test('a top-up whose answer was lost with the app is paid once, and told once', async () => {
  const { service, open, saved, onClose, onConfirmed } = setUp();
  service.answers = false;
  service.outcome = { status: 'SUCCEEDED' };
  await open();
  await press('Add amount R100');
  await press('Visa ending 4444', 'radio');
  await press('Add funds');
  await press('Confirm R100.00');
  await seen('We couldn’t confirm this top-up. Check its status before paying again.');
  expect(saved()).toBeDefined();

  await screen.unmount();
  await open();
  await seen(/Payment was received/);
  expect(onConfirmed).not.toHaveBeenCalled();
  service.outcome = { status: 'SUCCEEDED', walletPosted: true };
  await press('Check status');
  await seen('Funds added');
  await press('Done');
  expect(service.paid).toEqual([
    expect.objectContaining({ amountCents: 10_000, cardId: 'b', termsVersion: 'F1' }),
  ]);
  expect([saved(), onConfirmed.mock.calls.length, onClose.mock.calls.length]).toEqual([undefined, 1, 1]);
});

test('an app that ends between the save and the payment pays nothing by itself', async () => {
  const { service, port, open, saved } = setUp();
  port.submit = () => new Promise(() => undefined);
  await open();
  await press('Add amount R50');
  await press('Add funds');
  await press('Confirm R50.00');
  await seen('Processing top-up');
  await screen.unmount();
  await open();
  await seen('This request has not been confirmed yet. Keep it saved and check its status again.');
  expect([service.paid.length, saved()]).toEqual([0, expect.any(String)]);
});

test('after a failure that cost nothing, the next attempt is another request', async () => {
  const { service, open } = setUp();
  service.outcome = { status: 'FAILED', retryAllowed: true };
  await open();
  await press('Add amount R50');
  for (const _ of ['first', 'second']) {
    await press('Add funds');
    await press('Confirm R50.00');
    await press('Try another top-up');
  }
  const [first, second] = service.paid;
  expect(second).toEqual({ ...first, requestId: expect.any(String) });
  expect(second?.requestId).not.toBe(first?.requestId);

  service.outcome = { status: 'FAILED' };
  await press('Add funds');
  await press('Confirm R50.00');
  await seen('Contact support before trying another top-up.');
  expect(screen.queryByRole('button', { name: 'Try another top-up' })).toBeNull();
});

test('what was reviewed can’t be confirmed under other terms, nor once another amount was chosen', async () => {
  const { service, flow, open } = setUp();
  const { terms } = service.setup;
  const reopen = async (now: FundingSetup['terms']) => {
    service.setup = { ...service.setup, terms: now };
    await screen.rerender(flow(false));
    await screen.rerender(flow(true));
  };
  await open();
  await press('Add amount R50');
  await press('Add funds');
  await seen('Review top-up');
  await reopen({ version: 'F2', text: 'Your card is charged twice.' });
  await press('Add amount R100');
  await reopen(terms);
  await seen('How much would you to add?');
  expect(service.paid).toEqual([]);
});

test('no other card takes the place of a chosen one that is gone', async () => {
  const { service, flow, open } = setUp();
  await open();
  await press('Add amount R50');
  await press('Visa ending 4444', 'radio');
  await press('Add funds');
  await seen('Review top-up');
  service.setup = { ...service.setup, cards: service.setup.cards.slice(0, 1) };
  await screen.rerender(flow(false));
  await screen.rerender(flow(true));
  await seen('How much would you to add?');
  expect(screen.getByRole('radio', { name: /4242/ })).not.toBeChecked();
  expect(screen.getByRole('button', { name: 'Add funds' })).toBeDisabled();
});

test('a form that can’t be read is gone when the wallet opens again, a top-up that can’t stays in the way', async () => {
  const { phone, open } = setUp();
  const reopened = async (record: string) => {
    phone.disk.set(`vuro.rider.funding.u1.v1.${record}`, '{');
    await open();
    await seen('Your saved top-up could not be read. Reopen Wallet before starting another payment.');
    await screen.unmount();
    await open();
    await press('Add amount R50');
    return screen.getByRole('button', { name: 'Add funds' });
  };
  expect(await reopened('draft')).toBeEnabled();
  await screen.unmount();
  expect(await reopened('pending')).toBeDisabled();
});

test('nothing is paid while the phone can’t keep the request', async () => {
  const { phone, service, open } = setUp();
  await open();
  await press('Add amount R50');
  await press('Add funds');
  await seen('Review top-up');
  phone.full = true;
  await press('Confirm R50.00');
  await seen('Couldn’t save the request safely. No payment was sent. Try again.');
  expect(service.paid).toEqual([]);
});
