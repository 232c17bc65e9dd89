import { onboardingState } from '../onboardingState';
import { enteredDetails, payoutBody, payoutForm, payoutProblem } from './payoutDetails';

const form = {
  ...payoutForm(onboardingState({})),
  legalName: 'Sipho Dlamini',
  registeredAddress: '12 Church Street',
  bank: 'Ubuntu Bank',
  holder: 'S Dlamini',
  branch: '123456',
};

test.each([
  ['no issuer, whatever else is missing', { legalName: ' ', bank: '' }, false, 'issuer'],
  ['no proof of address', {}, false, 'issuer'],
  ['four digits of an account', { account: '1234' }, true, 'payout'],
  ['a branch code that is too short', { branch: '12345' }, true, 'payout'],
  ['the saved account, left as it is', {}, true, undefined],
])('details with %s', (_, typed, proof, section) => {
  expect(payoutProblem({ ...form, ...typed }, { proof, account: true })?.section).toBe(section);
});

test('without a saved account, its number is needed', () => {
  expect(payoutProblem(form, { proof: true, account: false })?.section).toBe('payout');
  expect(payoutProblem({ ...form, account: '12345' }, { proof: true, account: false })).toBeNull();
});

test('billing details that were skipped aren’t sent, and a number that wasn’t typed neither', () => {
  const typed = { ...form, company: 'Dlamini Rides', billingSkipped: true };
  const sent = { billing_company_name: null, bank_account_number: null, proof_of_address_document_id: 'd1' };
  expect(payoutBody(typed, 'd1')).toMatchObject(sent);
  expect(payoutBody({ ...typed, billingSkipped: false }, 'd1').billing_company_name).toBe('Dlamini Rides');
});

test('of an account, only the end is read back', () => {
  const shown = (account: string) => enteredDetails({ ...form, account }, '4821')[4]?.[1];
  expect([shown(''), shown('9876543210')]).toEqual(['•••• 4821', '•••• 3210']);
});
