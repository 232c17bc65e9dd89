import type { Looks } from '../../ui/look/Stage';
import type { CardRemovalResult, CardSnapshot } from '../cards/savedCards';
import { RiderCardManagerView } from './RiderCardManagerView';
import type { CardManager } from './useCardManager';

const act = () => undefined;
const snapshot: CardSnapshot = {
  owner: 'u1',
  revision: 1,
  connected: true,
  cards: [
    { id: 'a', brand: 'VISA', last4: '4242', isDefault: true },
    { id: 'b', brand: 'MASTERCARD', last4: '4444', isDefault: false },
    { id: 'c', brand: 'AMEX', last4: '0005', isDefault: false, expired: true },
  ],
  autoRefill: { enabled: true, cardId: 'b', inFlight: 'PENDING' },
};
const choosing: CardManager = {
  snapshot,
  state: 'ready',
  selected: ['a'],
  reviewing: false,
  losesDefault: true,
  chosenDefault: undefined,
  needed: [],
  error: '',
  pending: false,
  busy: false,
  result: null,
  canChoose: true,
  canReview: true,
  canConfirm: false,
  canCheck: true,
  onSelect: act,
  onReview: act,
  onDefault: act,
  onConfirm: act,
  onCheck: act,
  onDone: act,
  onRetry: act,
  onBack: act,
  onCancel: act,
};
const page = (change: Partial<CardManager>) => (
  <RiderCardManagerView {...choosing} {...change} onAutoRefill={act} />
);
const result = (status: CardRemovalResult['status']): CardRemovalResult => ({
  owner: 'u1',
  requestId: '00000000-0000-4000-8000-000000000000',
  expectedRevision: 1,
  cardIds: ['b'],
  nextDefaultCardId: 'a',
  status,
  snapshot,
  reference: 'RM-20417',
});

export default {
  choose: page({}),
  none: page({ snapshot: { ...snapshot, cards: [] }, selected: [], canReview: false }),
  failed: page({
    state: 'error',
    canChoose: false,
    canReview: false,
    error: 'Refresh saved cards before continuing. No removal was sent.',
  }),
  unavailable: page({ snapshot: null, state: 'unavailable', selected: [], canReview: false }),
  'remove the default': page({ reviewing: true, chosenDefault: 'c', canConfirm: true }),
  'remove a card in use': page({ reviewing: true, selected: ['b', 'c'], losesDefault: false }),
  'remove a card that a ride needs': page({
    reviewing: true,
    selected: ['a'],
    needed: snapshot.cards.slice(0, 1),
    chosenDefault: null,
    canConfirm: true,
  }),
  removing: page({ pending: true, busy: true }),
  unconfirmed: page({
    pending: true,
    error: 'Couldn’t confirm card removal. Your saved request is kept. Check its status before trying again.',
  }),
  'half removed': page({ pending: true, result: { ...result('PENDING'), cardIds: ['b', 'x'] } }),
  removed: page({ pending: true, result: result('REMOVED') }),
  refused: page({ pending: true, result: result('FAILED') }),
  'half refused': page({ pending: true, result: { ...result('FAILED'), cardIds: ['b', 'x'] } }),
} satisfies Looks;
