import { InfoSheet } from '../../ui/kits/WalletSheet';
import type { Looks } from '../../ui/look/Stage';
import { FundingReview } from './FundingReview';
import { FundingStatus } from './FundingStatus';
import {
  type FundingCard,
  type FundingRequest,
  type FundingResult,
  type FundingSetup,
  proposedFundingSetup,
} from './funding';
import { type FundingFormProps, RiderAddFundsForm } from './RiderAddFundsForm';

const press = () => undefined;
const visa: FundingCard = { id: 'a', brand: 'VISA', last4: '4242', isDefault: true, fundingEligible: true };
const setup: FundingSetup = {
  connected: true,
  limits: { minimumCents: 5000, maximumCents: 500_000, verified: true },
  cards: [visa, { ...visa, id: 'b', brand: 'MASTERCARD', last4: '4444', isDefault: false }],
  terms: { version: 'F1', text: 'Your selected card is charged once, when you confirm.' },
};
const form = (change: Partial<FundingFormProps>) => (
  <RiderAddFundsForm
    setup={setup}
    setupState="ready"
    amount="250.00"
    cents={25_000}
    selected="a"
    error=""
    canSubmit
    onAmount={press}
    onSelect={press}
    onManage={press}
    onAdd={press}
    onTerms={press}
    onSubmit={press}
    onRetry={press}
    onBack={press}
    {...change}
  />
);

const request: FundingRequest = {
  owner: 'u1',
  requestId: '3f2b8c1e-9d47-4a52-8f60-2c1b7e5d9a04',
  amountCents: 125_000,
  cardId: 'a',
  termsVersion: 'F1',
};
const result: FundingResult = {
  ...request,
  currency: 'ZAR',
  status: 'PENDING',
  walletPosted: false,
  retryAllowed: false,
};
const status = (change: Partial<Parameters<typeof FundingStatus>[0]>) => (
  <FundingStatus
    request={request}
    result={null}
    checking={false}
    processing={false}
    connected
    error=""
    onCheck={press}
    onBack={press}
    onDone={press}
    onNew={press}
    {...change}
  />
);

export default {
  form: form({}),
  'too little': form({ amount: '49.99', cents: 4999, error: 'Minimum R50.00.', canSubmit: false }),
  'form not refreshed': form({ setupState: 'error', canSubmit: false }),
  'form unavailable': form({
    setup: proposedFundingSetup,
    setupState: 'unavailable',
    amount: '',
    cents: null,
    canSubmit: false,
  }),
  terms: (
    <>
      {form({})}
      <InfoSheet
        info={{ title: 'Wallet funding terms', text: setup.terms?.text ?? '' }}
        backLabel="Back to Add funds"
        onClose={press}
      />
    </>
  ),
  review: (
    <FundingReview
      request={request}
      card={visa}
      busy={false}
      canConfirm
      error=""
      onConfirm={press}
      onBack={press}
    />
  ),
  processing: status({ checking: true, processing: true }),
  unconfirmed: status({
    error: 'We couldn’t confirm this top-up. Check its status before paying again.',
  }),
  received: status({ result: { ...result, status: 'SUCCEEDED', reference: 'TP-88120' } }),
  added: status({ result: { ...result, status: 'SUCCEEDED', walletPosted: true, reference: 'TP-88120' } }),
  'failed, may try again': status({ result: { ...result, status: 'FAILED', retryAllowed: true } }),
  'failed for now': status({ result: { ...result, status: 'FAILED' } }),
  'saved, no service': status({ connected: false }),
} satisfies Looks;
