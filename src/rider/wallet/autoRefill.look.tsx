import type { Looks } from '../../ui/look/Stage';
import { draftFromAutoRefill, unavailableAutoRefill } from './autoRefill';
import { CustomAmountSheet, DiscardSheet, FrequencySheet } from './RefillSheets';
import { type RefillViewProps, RiderAutoRefillView } from './RiderAutoRefillView';
import { refillSetup } from './sampleRefill';

const press = () => undefined;
const draft = draftFromAutoRefill(refillSetup);
const page = (change: Partial<RefillViewProps>) => (
  <RiderAutoRefillView
    setup={refillSetup}
    draft={draft}
    state="ready"
    busy={false}
    pending={false}
    success={false}
    canSave={false}
    canCheckStatus
    error=""
    onChange={press}
    onSave={press}
    onStatus={press}
    onRetry={press}
    onCustom={press}
    onFrequency={press}
    onTerms={press}
    onManage={press}
    onAdd={press}
    onBack={press}
    {...change}
  />
);
const charge = { reference: 'RF-5512', amountCents: 25_000, status: 'FAILED', retriesPaused: true } as const;
const unavailable = unavailableAutoRefill('u1');

export default {
  on: page({ success: true }),
  'on, last refill failed': page({
    setup: { ...refillSetup, charge },
    draft: { ...draft, threshold: '75', consent: false },
  }),
  off: page({ draft: { ...draft, enabled: false }, canSave: true }),
  pending: page({ pending: true, setup: { ...refillSetup, charge: { ...charge, status: 'PENDING' } } }),
  failed: page({
    state: 'error',
    error: 'Couldn’t refresh auto-refill settings. Your loaded information and draft are kept.',
  }),
  unavailable: page({ setup: unavailable, draft: draftFromAutoRefill(unavailable), state: 'unavailable' }),
  'custom amount': (
    <>
      {page({})}
      <CustomAmountSheet
        open
        field="amount"
        value="49.99"
        setup={refillSetup}
        onClose={press}
        onUse={press}
      />
    </>
  ),
  frequency: (
    <>
      {page({})}
      <FrequencySheet open value="DAY" onClose={press} onChoose={press} />
    </>
  ),
  discard: (
    <>
      {page({})}
      <DiscardSheet open onClose={press} onDiscard={press} />
    </>
  ),
} satisfies Looks;
