import { render, screen, userEvent } from '@testing-library/react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { fakeStore } from '../../core/fakeStore';
import { LayerHost } from '../../ui/layers/LayerHost';
import { cardRemovalStore } from '../cards/savedCards';
import { createPaystackCardManagementPort } from '../cards/savedCardsClient';
import { RiderCardManager } from './RiderCardManager';

const id = (letter: string) => `${letter.repeat(8)}-0000-4000-8000-000000000001`;
const press = async (name: string) => userEvent.press(await screen.findByLabelText(name));
const lost = () => {
  throw new TypeError('Network request failed');
};

/** A rider with the cards 1111 and 2222, whose removal ends as `fate` tells. */
function setUp(fate: Record<string, () => object>) {
  const service = { held: ['1', '2'] };
  const remove = (last: string) => () => {
    const refusal = fate[last]?.();
    if (refusal) return refusal;
    service.held = service.held.filter((each) => each !== last);
    return { ok: true };
  };
  const { api } = fakeBackend({
    'GET /v1/paystack/live/billing': () => ({
      ok: true,
      provider: 'PAYSTACK',
      environment: 'live',
      wallet_credit_cents: 0,
      operations: [],
      cards: service.held.map((last) => ({
        id: id(last),
        last4: last.repeat(4),
        brand: 'visa',
        reusable: true,
        active: true,
      })),
    }),
    [`DELETE /v1/paystack/live/cards/${id('1')}`]: remove('1'),
    [`DELETE /v1/paystack/live/cards/${id('2')}`]: remove('2'),
  });
  const ports = {
    port: createPaystackCardManagementPort(api, 'u1'),
    store: cardRemovalStore('u1', fakeStore()),
  };
  const open = () =>
    render(<RiderCardManager visible owner="u1" onClose={jest.fn()} onRemoved={jest.fn()} {...ports} />, {
      wrapper: LayerHost,
    });
  return { open, service };
}

test.failing('a card that “was not removed” is still there when the page is opened another day', async () => {
  const fate: Parameters<typeof setUp>[0] = { 1: lost };
  const { open, service } = setUp(fate);
  await open();
  await press('Remove Visa ending 1111');
  await press('Delete selected (1)');
  await press('Confirm removal of 1 card');
  delete fate[1];
  await press('Check removal status');
  await screen.findByText('Removal not completed');

  await screen.unmount();
  service.held.push('3');
  await open();
  await screen.findByText(/Cards removed|Select saved cards/);
  expect(service.held).toContain('1');
});

test.failing('a removal of which one card is refused for good comes to an end', async () => {
  const { open } = setUp({ 2: () => ({ ok: false, error: 'PAYSTACK_LIVE_CARD_IN_USE' }) });
  await open();
  for (const card of ['1111', '2222']) await press(`Remove Visa ending ${card}`);
  await press('Delete selected (2)');
  await press('Confirm removal of 2 cards');
  for (const _ of [1, 2]) await press('Check removal status');
  expect(screen.queryByText('Removal not confirmed')).toBeNull();
});
