import { render, screen, userEvent } from '@testing-library/react-native';
import { fakeStore } from '../../core/fakeStore';
import { LayerHost } from '../../ui/layers/LayerHost';
import type {
  CardManagementPort,
  CardRemovalCommand,
  CardRemovalResult,
  CardSnapshot,
} from '../cards/savedCards';
import { cardRemovalStore } from '../cards/savedCards';
import { RiderCardManager } from './RiderCardManager';

const owner = 'u1';
const card = (id: string, last4: string, isDefault = false) =>
  ({ id, brand: 'VISA', last4, isDefault }) as const;

/** A rider's phone and card service, which both outlive the app. */
function setUp(autoRefill: CardSnapshot['autoRefill'] = { enabled: false, cardId: null, inFlight: null }) {
  const phone = fakeStore();
  const service = {
    cards: [card('a', '4242', true), card('b', '4444')] as CardSnapshot['cards'],
    revision: 1,
    removals: 0,
    answers: true,
    refuses: false,
  };
  const snapshot = (): CardSnapshot => ({
    owner,
    revision: service.revision,
    connected: true,
    cards: [...service.cards],
    autoRefill,
  });
  const resultFor = (command: CardRemovalCommand): CardRemovalResult => ({
    ...command,
    status: command.cardIds.some((id) => service.cards.some((each) => each.id === id)) ? 'FAILED' : 'REMOVED',
    snapshot: snapshot(),
  });
  const port: CardManagementPort = {
    read: async () => snapshot(),
    async remove(command) {
      service.removals += 1;
      if (!service.refuses) {
        service.cards = service.cards
          .filter(({ id }) => !command.cardIds.includes(id))
          .map((each) => ({ ...each, isDefault: each.id === command.nextDefaultCardId }));
        service.revision += 1;
      }
      if (!service.answers) throw new Error('lost');
      return resultFor(command);
    },
    status: async (command) => resultFor(command),
  };
  const store = cardRemovalStore(owner, phone);
  const onRemoved = jest.fn();
  const onClose = jest.fn();
  const page = (visible: boolean) => (
    <RiderCardManager {...{ visible, owner, onClose, onRemoved, port, store }} />
  );
  const open = () => render(page(true), { wrapper: LayerHost });
  return { disk: phone.disk, port, service, onRemoved, onClose, open, page };
}

const press = async (name: string) => userEvent.press(await screen.findByLabelText(name));

test('a removal whose answer was lost with the app is found again, told once, and sent once', async () => {
  const { disk, service, onRemoved, onClose, open, page } = setUp();
  service.answers = false;
  await open();
  await press('Remove Visa ending 4444');
  await press('Delete selected (1)');
  expect(screen.getByText('Default stays Visa ending 4242.')).toBeVisible();
  await press('Confirm removal of 1 card');
  expect(await screen.findByText('Removal not confirmed')).toBeVisible();
  expect(disk.size).toBe(1);

  await screen.unmount();
  await open();
  expect(await screen.findByText('Cards removed')).toBeVisible();
  await screen.rerender(page(false));
  await screen.rerender(page(true));
  expect(await screen.findByText('Cards removed')).toBeVisible();
  expect(onRemoved.mock.calls).toEqual([[expect.objectContaining({ revision: 2 }), ['b']]]);
  await press('Done');
  expect([disk.size, service.removals, onClose.mock.calls.length]).toEqual([0, 1, 1]);
});

test.each(['Back to card selection', 'Back to previous screen'])(
  'a refused removal is over with “%s”, and the cards can be chosen anew',
  async (back) => {
    const { disk, service, onRemoved, open } = setUp();
    service.refuses = true;
    await open();
    await press('Remove Visa ending 4444');
    await press('Delete selected (1)');
    await press('Confirm removal of 1 card');
    await press(back);
    expect(await screen.findByRole('checkbox', { name: 'Remove Visa ending 4444' })).not.toBeChecked();
    expect([disk.size, onRemoved.mock.calls.length]).toEqual([0, 0]);
  },
);

test('a card of which the rider has read that it stays isn’t removed another day', async () => {
  const { disk, service, open } = setUp();
  service.refuses = true;
  await open();
  await press('Remove Visa ending 4444');
  await press('Delete selected (1)');
  await press('Confirm removal of 1 card');
  expect(await screen.findByText('Removal not completed')).toBeVisible();
  expect(disk.size).toBe(0);
  await screen.unmount();
  await open();
  expect(await screen.findByText('Select saved cards to remove.')).toBeVisible();
});

test('whoever removes a card that a booked ride needs is told first', async () => {
  const { port, open } = setUp();
  port.inUse = async () => ['b'];
  await open();
  await press('Remove Visa ending 4444');
  await press('Delete selected (1)');
  expect(
    await screen.findByText(/^A ride that you booked is to be paid with Visa ending 4444/),
  ).toBeVisible();
  port.inUse = () => Promise.reject(new Error('lost'));
  await press('Back to card selection');
  await press('Delete selected (1)');
  expect(await screen.findByText(/^We couldn’t check whether a booked ride/)).toBeVisible();
  expect(screen.getByRole('button', { name: 'Confirm removal of 1 card' })).toBeEnabled();
});

test('the default card goes only once the next default is chosen, each time anew', async () => {
  const { service, open } = setUp();
  await open();
  await press('Remove Visa ending 4242, default');
  await press('Delete selected (1)');
  await press('New default Visa ending 4444');
  await press('Back to card selection');
  await press('Delete selected (1)');
  const confirm = screen.getByRole('button', { name: 'Confirm removal of 1 card' });
  expect(confirm).toBeDisabled();
  await press('New default Visa ending 4444');
  await userEvent.press(confirm);
  expect(await screen.findByText('Default: Visa ending 4444.')).toBeVisible();
  expect(service.cards).toEqual([card('b', '4444', true)]);
});

test('a card that pays for refills stays, and so does a choice made on another list', async () => {
  const { service, open } = setUp({ enabled: true, cardId: 'b', inFlight: null });
  await open();
  await press('Remove Visa ending 4444');
  await press('Delete selected (1)');
  expect(screen.getByRole('button', { name: 'Confirm removal of 1 card' })).toBeDisabled();
  service.cards.push(card('c', '1117'));
  service.revision += 1;
  await press('Recheck card use');
  expect(
    await screen.findByText('Card information changed. Review your selection again before removal.'),
  ).toBeVisible();
  expect(screen.getByRole('checkbox', { name: 'Remove Visa ending 4444' })).toBeChecked();
});

test('a removal that can’t be read holds others back only until the service has told which cards are left', async () => {
  const { disk, port, open, page } = setUp();
  disk.set(`vuro.rider.cards.${owner}.pending.v1`, JSON.stringify({ owner, cards: ['b'] }));
  const { read } = port;
  port.read = () => Promise.reject(new Error('lost'));
  await open();
  expect(await screen.findByText(/^Your saved removal request could not be read/)).toBeVisible();
  expect(disk.size).toBe(1);
  await screen.rerender(page(false));
  port.read = read;
  await screen.rerender(page(true));
  expect(await screen.findByRole('checkbox', { name: 'Remove Visa ending 4444' })).toBeEnabled();
  expect(screen.queryByText(/could not be read/)).toBeNull();
  expect(disk.size).toBe(0);
});
