import type { AutoRefillSettings, AutoRefillSetup } from './autoRefill';
import type { FundingCard } from './funding';

const visa: FundingCard = {
  id: 'a',
  brand: 'VISA',
  last4: '4242',
  isDefault: true,
  fundingEligible: true,
  automaticChargeEligible: true,
};
export const refillSettings: AutoRefillSettings = {
  owner: 'u1',
  revision: 3,
  enabled: true,
  thresholdCents: 5000,
  amountCents: 25_000,
  cardId: 'a',
  frequency: 'SEVEN_DAYS',
  consentVersion: 'R1',
};
export const refillSetup: AutoRefillSetup = {
  owner: 'u1',
  connected: true,
  limits: { minimumCents: 5000, maximumCents: 100_000, verified: true },
  cards: [
    visa,
    { ...visa, id: 'b', brand: 'OTHER', last4: '4444', isDefault: false },
    { ...visa, id: 'c', last4: '1117', isDefault: false, automaticChargeEligible: false },
  ],
  terms: { version: 'R1', text: 'Your card is charged when your balance is low.' },
  settings: refillSettings,
  charge: null,
};
