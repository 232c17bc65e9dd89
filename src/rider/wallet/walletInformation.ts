import type { Information } from '../../ui/kits/WalletSheet';
import type { WalletCard } from '../cards/savedCards';
import type { WalletAction } from './walletHome';

const texts: Readonly<Partial<Record<WalletAction, readonly [title: string, text: string]>>> = {
  funds: [
    'Add funds',
    'Wallet top-ups are not enabled yet. Your verified wallet credits still appear in your balance and history.',
  ],
  refill: [
    'Auto-refill',
    'Automatic wallet refills are not enabled yet. No automatic card charge will be created.',
  ],
  cards: ['Manage cards', 'Saved-card management is unavailable right now.'],
  'add-card': ['Add debit/credit card', 'Card setup is unavailable right now.'],
  card: ['Saved payment card', 'Saved-card information is not available yet.'],
  cash: [
    'Cash',
    'Cash is a ride-payment option. Pay the final fare to your driver. Cash does not add funds to your wallet.',
  ],
};

/** What the wallet says where there is nothing to open. */
export function walletInformation(action: WalletAction, card?: WalletCard): Information | null {
  const [title, text] = texts[action] ?? [];
  if (!title || !text) return null;
  return action === 'card' && card
    ? { title, text: `Card ending ${card.last4}. Use the bin to manage your own saved cards.` }
    : { title, text };
}
