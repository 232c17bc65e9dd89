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
import { topUpPort } from './topUps.ts';

/** What a person asked of the wallet, and what the app said became of it. */
export type Wish = { rider: User; told: 'nothing' | 'done' | 'failed' } & (
  | { topUp: FundingRequest }
  | { removal: CardRemovalCommand }
);

/** The rider's wallet, with both of its pages open. */
export function openWallet({ api, store, isRunning }: Running, rider: User, wishes: Wish[]) {
  const cards = createPaystackCardManagementPort(api, rider.id);
  let isOpen = true;
  const common = { api, owner: rider.id, isOpen: () => isOpen };
  const tell = (id: string, told: Wish['told']) => {
    const wish = wishes.find((each) => ('topUp' in each ? each.topUp : each.removal).requestId === id);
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

  return {
    async restore() {
      await Promise.all(both.map((each) => each.restore(false)));
      // Who finds no trace of a request takes it that there is none, and asks again.
      const isKept = (id: string) => both.some(({ get }) => get().blocked || get().pending?.requestId === id);
      for (const wish of wishes) {
        const { requestId } = 'topUp' in wish ? wish.topUp : wish.removal;
        const isOpen = wish.rider === rider && wish.told === 'nothing' && !isKept(requestId);
        if (isOpen && !faultsOfWishes([{ ...wish, told: 'failed' }]).length) wish.told = 'failed';
      }
      await Promise.all(both.map((each) => each.check()));
    },
    close() {
      isOpen = false;
    },
    check: () => Promise.all(both.map((each) => each.check())),
    finish: () => Promise.all(both.map((each) => each.finish())),
    isWaiting: () => both.some((each) => each.get().pending || each.get().blocked),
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
      wishes.push({ rider, removal: command, told: 'nothing' });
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
      wishes.push({ rider, topUp: request, told: 'nothing' });
      await funds.run(request);
    },
  };
}

/** What the app said and what is so must be the same. */
export function faultsOfWishes(wishes: readonly Wish[]): string[] {
  return wishes.flatMap((wish) => {
    const { rider, told } = wish;
    if ('removal' in wish) {
      const left = wish.removal.cardIds.some((id) => cardOf(rider, id));
      return told === 'done' && left ? ['a card that was said to be removed is still there'] : [];
    }
    const paid = entriesOf(walletOf(rider)).filter((entry) => entry.description === wish.topUp.requestId);
    return [
      ...(paid.length > 1 ? ['topped up twice'] : []),
      ...(told === 'done' && !paid.length ? ['told of money that never came'] : []),
      ...(told === 'failed' && paid.length ? ['paid although the person was told otherwise'] : []),
    ];
  });
}
