import { readLocalValue, writeLocalValue } from '../../core/localStore';
import {
  type CardRemovalCommand,
  type CardRemovalResult,
  type CardSnapshot,
  canRemoveCards,
  cardLabel,
  cardRemovalStore,
  matchingCardRemoval,
  validCardRemovalCommand,
  validCardSnapshot,
  type WalletCard,
} from './savedCards';

const card = (id: string, isDefault = false): WalletCard => ({ id, brand: 'VISA', last4: '4242', isDefault });
const off = { enabled: false, cardId: null, inFlight: null };
const list: CardSnapshot = {
  owner: 'u1',
  revision: 7,
  connected: true,
  cards: [card('a', true), card('b'), card('c')],
  autoRefill: off,
};
const removeB: CardRemovalCommand = {
  owner: 'u1',
  requestId: '3F2b1c9e-1111-9222-0333-abcdefabcdef',
  expectedRevision: 7,
  cardIds: ['b'],
  nextDefaultCardId: 'a',
};

test.each<[string, object, boolean]>([
  ['as it should be', {}, true],
  ['a long id', { cards: [card('x'.repeat(160))] }, true],
  ['too long an id', { cards: [card('x'.repeat(161))] }, false],
  ['cash among the cards', { cards: [card('Cash')] }, false],
  ['one card twice', { cards: [card('a'), card('a')] }, false],
  ['two defaults', { cards: [card('a', true), card('b', true)] }, false],
  ['refills from no card', { autoRefill: { ...off, enabled: true } }, false],
  ['refills from a card that is gone', { autoRefill: { ...off, enabled: true, cardId: 'x' } }, false],
  ['no word on a charge under way', { autoRefill: { enabled: false, cardId: null } }, false],
  ['somebody else’s', { owner: 'u2' }, false],
])('a card list: %s', (_, change, valid) => {
  expect(validCardSnapshot({ ...list, ...change }, 'u1')).toBe(valid);
});

test.each<[string, object]>([
  ['no card', { cardIds: [] }],
  ['one card twice', { cardIds: ['b', 'b'] }],
  ['cash', { cardIds: ['cash'] }],
  ['the next default', { nextDefaultCardId: 'b' }],
  ['cards of no real list', { expectedRevision: 0.5 }],
])('nobody can remove %s', (_, change) => {
  expect(validCardRemovalCommand(removeB, 'u1')).toBe(true);
  expect(validCardRemovalCommand({ ...removeB, ...change }, 'u1')).toBe(false);
});

const noDefault = { cards: [card('a'), card('b')] };
test.each<[string, Partial<CardSnapshot>, Partial<CardRemovalCommand>, boolean]>([
  ['a card beside the default', {}, {}, true],
  ['a card, and the default is dropped', {}, { nextDefaultCardId: null }, false],
  ['a card, and the default moves', {}, { nextDefaultCardId: 'c' }, false],
  ['the default, for another', {}, { cardIds: ['a'], nextDefaultCardId: 'c' }, true],
  ['the default, for none', {}, { cardIds: ['a'], nextDefaultCardId: null }, true],
  ['the default, for a card that isn’t there', {}, { cardIds: ['a'], nextDefaultCardId: 'x' }, false],
  ['a card where none is the default', noDefault, { nextDefaultCardId: null }, true],
  ['a card that isn’t there', {}, { cardIds: ['b', 'x'] }, false],
  ['the card that pays for refills', { autoRefill: { ...off, enabled: true, cardId: 'b' } }, {}, false],
  ['a card of a list that has changed', { revision: 8 }, {}, false],
  ['a card while cards can’t be managed', { connected: false }, {}, false],
])('removing %s', (_, snapshot, command, allowed) => {
  expect(canRemoveCards({ ...list, ...snapshot }, { ...removeB, ...command })).toBe(allowed);
});

const without = { ...list, revision: 8, cards: [card('a', true), card('c')] };
const removed: CardRemovalResult = { ...removeB, status: 'REMOVED', snapshot: without };
const failed: CardRemovalResult = { ...removeB, status: 'FAILED', snapshot: list };
test.each<[string, unknown, boolean]>([
  ['removed', removed, true],
  ['removed, from a list that hasn’t changed', { ...removed, snapshot: { ...without, revision: 7 } }, false],
  ['removed, and still listed', { ...removed, snapshot: { ...list, revision: 8 } }, false],
  ['removed, and the default is gone', { ...removed, snapshot: { ...without, cards: [card('a')] } }, false],
  ['failed', failed, true],
  ['failed, on a list that has changed since', { ...failed, snapshot: { ...list, revision: 8 } }, true],
  ['failed, and no longer listed', { ...failed, snapshot: { ...without, revision: 7 } }, false],
  ['open', { ...removed, status: 'PENDING', snapshot: list }, true],
  ['open, from a service that is off', { ...failed, snapshot: { ...list, connected: false } }, false],
  ['about another request', { ...removed, requestId: removeB.requestId.toLowerCase() }, false],
  ['about one card more', { ...removed, cardIds: ['b', 'x'] }, false],
  ['without a list', { ...removed, snapshot: undefined }, false],
  ['missing', null, false],
])('an answer that says: %s', (_, answer, accepted) => {
  expect(matchingCardRemoval(answer, removeB)).toBe(accepted);
});

test('an answer may name the cards in another order', () => {
  const command = { ...removeB, cardIds: ['b', 'c'] };
  const snapshot = { ...without, cards: [card('a', true)] };
  expect(matchingCardRemoval({ ...removed, cardIds: ['c', 'b'], snapshot }, command)).toBe(true);
});

test('a removal is kept for its rider only, with nothing more about the cards than their ids', async () => {
  const key = 'vuro.rider.cards.u1.pending.v1';
  const store = cardRemovalStore('u1');
  await store.savePending({ ...removeB, cards: [card('b')] } as CardRemovalCommand);
  expect(await readLocalValue(key)).toBe(JSON.stringify(removeB));
  expect(await store.pending()).toEqual(removeB);

  const foreign = { ...removeB, owner: 'u2' };
  await expect(store.savePending(foreign)).rejects.toThrow('Invalid card removal request');
  expect(await store.pending()).toEqual(removeB);
  await writeLocalValue(key, JSON.stringify(foreign));
  await expect(store.pending()).rejects.toThrow('Invalid card removal request');
});

test('a card of an unknown brand is called a card', () => {
  expect(cardLabel({ brand: 'AMEX', last4: '0005' })).toBe('American Express ending 0005');
  expect(cardLabel({ brand: 'OTHER', last4: '4242' })).toBe('Card ending 4242');
});
