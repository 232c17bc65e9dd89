import type { Looks } from '../../ui/look/Stage';
import { CardSetupPage } from './CardSetupPage';
import { checkedNote, startedNote } from './cardSetup';
import type { CardSetupState } from './useCardSetup';

const press = () => undefined;
const setup = {
  id: 'a',
  purpose: 'CARD_SETUP',
  state: 'CUSTOMER_ACTION_REQUIRED',
  reference: 'VURO-7F3A91C2D4',
  checkout_url: 'https://checkout.test/a',
  created_at: '2027-01-01T10:00:00Z',
};
const page = (state: Partial<CardSetupState>) => (
  <CardSetupPage
    enabled
    cardCount={0}
    setup={undefined}
    consent={false}
    note=""
    busy={false}
    error=""
    onConsent={press}
    onRetry={press}
    onStart={press}
    onOpenPage={press}
    onCheck={press}
    onClose={press}
    {...state}
  />
);
const paid = { ...setup, state: 'PAID', checkout_url: undefined };

export default {
  'page first': page({}),
  'page agreed': page({ consent: true }),
  'page loading': page({ enabled: undefined, cardCount: undefined, busy: true }),
  'page unknown': page({ enabled: undefined, error: 'Live card setup is unavailable' }),
  'page paused': page({ enabled: false, cardCount: 1 }),
  'page opened': page({ setup, note: startedNote(setup) }),
  'page paid': page({ setup: paid, note: checkedNote(paid), cardCount: 1 }),
} satisfies Looks;
