import { randomUUID } from 'node:crypto';
import { cardOf, cardsOf } from '../service/money/cards.ts';
import { entriesOf, walletOf } from '../service/money/ledger.ts';
import type { User } from '../service/world.ts';
import { createCommand } from '../src/core/command.ts';
import { type FundingRequest, type FundingResult, fundingStore } from '../src/rider/payments/funding.ts';
import { cardRemoval, topUp } from '../src/rider/payments/moneyCommands.ts';
import {
  type CardRemovalCommand,
  type CardRemovalResult,
  cardRemovalStore,
} from '../src/rider/payments/savedCards.ts';
import { createPaystackCardManagementPort } from '../src/rider/payments/savedCardsClient.ts';
import type { Running } from './phone.ts';
import { faultsOfRefill, openRefillPage, type Refill, strangeRefills } from './refillPage.ts';
import { topUpPort } from './topUps.ts';

/** What a person asked of the wallet, and what the app said became of it. */
export type Wish = { rider: User; requestId: string; told: 'nothing' | 'done' | 'failed' } & (
  | { topUp: FundingRequest }
  | { removal: CardRemovalCommand }
  | { refill: Refill }
);

/** The rider's wallet, with all of its pages open. */
export function openWallet(app: Running, rider: User, wishes: Wish[]) {
  const { api, store, isRunning } = app;
  const cards = createPaystackCardManagementPort(api, rider.id);
  let isOpen = true;
  const common = { api, owner: rider.id, isOpen: () => isOpen };
  const tell = (id: string, told: Wish['told']) => {
    const wish = wishes.find(({ requestId }) => requestId === id);
    if (wish && isRunning()) wish.told = told;
  };

  const removal = createCommand<CardRemovalCommand, CardRemovalResult>(() => ({
    ...common,
    ...cardRemoval(cardRemovalStore(rider.id, store), cards),
    accepted({ requestId, status }) {
      if (status !== 'PENDING') tell(requestId, status === 'REMOVED' ? 'done' : 'failed');
    },
  }));
  const funds = createCommand<FundingRequest, FundingResult>(() => ({
    ...common,
    ...topUp(fundingStore(rider.id, store), topUpPort(api)),
    accepted({ requestId, walletPosted, retryAllowed }) {
      if (walletPosted || retryAllowed) tell(requestId, walletPosted ? 'done' : 'failed');
    },
  }));
  const both = [removal, funds];
  const refill = openRefillPage(app, rider, wishes);

  return {
    async restore() {
      await Promise.all(both.map((each) => each.restore(false)));
      // Who finds no trace of a request takes it that there is none, and asks again.
      const isKept = (id: string) => both.some(({ get }) => get().blocked || get().pending?.requestId === id);
      for (const wish of wishes) {
        if ('refill' in wish) continue;
        const isOpen = wish.rider === rider && wish.told === 'nothing' && !isKept(wish.requestId);
        if (isOpen && !faultsOfWish({ ...wish, told: 'failed' }).length) wish.told = 'failed';
      }
      await Promise.all(both.map((each) => each.check()));
    },
    close() {
      isOpen = false;
      refill.close();
    },
    look: refill.look,
    changeRefill: refill.change,
    check() {
      refill.check();
      return Promise.all(both.map((each) => each.check()));
    },
    finish() {
      refill.leave();
      return Promise.all(both.map((each) => each.finish()));
    },
    isWaiting: () => refill.isWaiting() || both.some((each) => each.get().pending || each.get().blocked),
    async removeCard() {
      const { revision, cards: all } = await cards.read();
      const [card] = all;
      if (!card || removal.get().pending) return;
      const command = {
        owner: rider.id,
        requestId: randomUUID(),
        expectedRevision: revision,
        cardIds: [card.id],
        nextDefaultCardId: null,
      };
      wishes.push({ rider, requestId: command.requestId, removal: command, told: 'nothing' });
      await removal.run(command);
    },
    async addMoney() {
      const [card] = cardsOf(rider);
      if (!card || funds.get().pending) return;
      const request = {
        owner: rider.id,
        requestId: randomUUID(),
        amountCents: 5000,
        cardId: card.id,
        termsVersion: 'COURSES_1',
      };
      wishes.push({ rider, requestId: request.requestId, topUp: request, told: 'nothing' });
      await funds.run(request);
    },
  };
}

/** What the app said and what is so must be the same. */
export const faultsOfWishes = (wishes: readonly Wish[]) => [
  ...wishes.flatMap(faultsOfWish),
  ...strangeRefills(wishes),
];

function faultsOfWish(wish: Wish): string[] {
  const { rider, told } = wish;
  if ('refill' in wish) return faultsOfRefill(wish);
  if ('removal' in wish) {
    const left = wish.removal.cardIds.some((id) => cardOf(rider, id));
    return told === 'done' && left ? ['a card that was said to be removed is still there'] : [];
  }
  const paid = entriesOf(walletOf(rider)).filter((entry) => entry.description === wish.requestId);
  return [
    ...(paid.length > 1 ? ['topped up twice'] : []),
    ...(told === 'done' && !paid.length ? ['told of money that never came'] : []),
    ...(told === 'failed' && paid.length ? ['paid although the person was told otherwise'] : []),
  ];
}
