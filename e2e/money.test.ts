import './inMemory.ts';
import { randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import { checkSetup, setupTerms, startSetup } from '../service/money/cardSetup.ts';
import { cardsOf, removeCard } from '../service/money/cards.ts';
import { answerCheckout } from '../service/money/checkout.ts';
import { balanceOf, faultsInBooks, walletOf } from '../service/money/ledger.ts';
import { person, refusal } from './rideCourse.ts';

test.afterEach(() => expect(faultsInBooks()).toEqual([]));

const consent = () => ({ request_key: randomUUID(), accepted: true, terms_version: setupTerms });

test('a card is saved and its payment credited once, however often the phone asks', () => {
  const rider = person('RIDER', randomUUID());
  expect(balanceOf(walletOf(rider))).toBe(0);
  const asked = consent();
  const setup = startSetup(rider, asked);
  // The answer was lost, or the app was closed and knows nothing of the first request.
  expect([startSetup(rider, asked), startSetup(rider, consent())]).toEqual([setup, setup]);
  expect(checkSetup(rider, setup.id).state).toBe('CUSTOMER_ACTION_REQUIRED');

  answerCheckout(setup.checkout, 'accepted');
  answerCheckout(setup.checkout, 'declined');
  for (const _ of [1, 2]) expect(checkSetup(rider, setup.id).state).toBe('PAID');
  expect([cardsOf(rider).length, balanceOf(walletOf(rider))]).toEqual([1, 500]);
  expect(startSetup(rider, asked)).toBe(setup);

  const [card] = cardsOf(rider);
  const other = person('RIDER', randomUUID());
  expect(refusal(() => removeCard(other, card?.id ?? ''))).toBe('CARD_NOT_FOUND');
  expect(refusal(() => checkSetup(other, setup.id))).toBe('CARD_SETUP_NOT_FOUND');
  for (const _ of [1, 2]) removeCard(rider, card?.id ?? '');
  expect([cardsOf(rider).length, balanceOf(walletOf(rider))]).toEqual([0, 500]);
});

test('a declined card costs nothing, and another one can be tried', () => {
  const rider = person('RIDER', randomUUID());
  const first = startSetup(rider, consent());
  answerCheckout(first.checkout, 'declined');
  expect(checkSetup(rider, first.id).state).toBe('PAYMENT_FAILED');
  expect([cardsOf(rider).length, balanceOf(walletOf(rider))]).toEqual([0, 0]);
  expect(startSetup(rider, consent()).id).not.toBe(first.id);
});

test('nothing is begun without consent to exactly these terms', () => {
  const rider = person('RIDER', randomUUID());
  for (const wrong of [{ accepted: false }, { terms_version: 'VURO_CARD_SETUP_R6_1' }, { request_key: '1' }])
    expect(refusal(() => startSetup(rider, { ...consent(), ...wrong }))).toBe(
      'PAYSTACK_LIVE_CONSENT_REQUIRED',
    );
});
