import { type ComponentProps, createElement } from 'react';
import { cardsOf, saveCard } from '../../service/money/cards.ts';
import { planOf as membershipOf, payForMonth } from '../../service/money/membership.ts';
import type { User } from '../../service/world.ts';
import { usePolling } from '../../src/core/usePolling.ts';
import { isNeeded } from '../../src/driver/membership/cards/paymentCards.ts';
import { SavedCards } from '../../src/driver/membership/cards/SavedCards.tsx';
import type { SavedCardsView } from '../../src/driver/membership/cards/SavedCardsView.tsx';
import { DriverMenuBilling } from '../../src/driver/membership/DriverMenuBilling.tsx';
import { Membership } from '../../src/driver/membership/Membership.tsx';
import type { MembershipView } from '../../src/driver/membership/MembershipView.tsx';
import type { PlanProps } from '../../src/driver/membership/PlanView.tsx';
import { readBilling } from '../../src/driver/membership/paymentRecords.ts';
import { isMembership } from '../../src/driver/membership/paymentWords.ts';
import { failed, kindOf, opposite, switched } from '../kind.ts';
import type { Running } from '../phone.ts';
import { recordOf } from '../service.ts';

const none = () => undefined;
const portal = '/v1/driver/portal';

function OwnMembership({ api }: Pick<Running, 'api'>) {
  const { data, refresh } = usePolling(() => readBilling(api), 'billing', 60_000);
  return createElement(Membership, {
    ...{ api, billing: data, choice: null, refresh: () => void refresh(), onGo: none },
  });
}
type Page = ComponentProps<typeof MembershipView>;
const decided = ({ busy, success, error }: Page['setting'], isSure = true) =>
  busy ? 'busy' : success && isSure ? 'done' : error ? failed(error) : 'quiet';

/** A membership that ends shows none, yet the choice comes back with it. */
const chosenBilling = (person: User) => switched({ billing: membershipOf(person).automatic });
const automaticBilling = kindOf<Page>({
  role: 'DRIVER',
  prepare: payForMonth,
  page: ({ api }) => createElement(OwnMembership, { api }),
  wish({ state, setting }) {
    if (setting.busy || state.automatic === null) return undefined;
    // A membership that ends pays for no further month.
    return state.maySwitch
      ? opposite(switched({ billing: state.automatic })[0])
      : state.ends
        ? null
        : undefined;
  },
  steps: () => [({ onSwitch }) => onSwitch()],
  said: ({ setting }) => decided(setting),
  shows({ state }, person) {
    if (state.automatic === null) return undefined;
    return state.ends ? chosenBilling(person) : switched({ billing: state.automatic });
  },
  goOn: ({ onRetry }) => onRetry(),
  kept: chosenBilling,
});

const endOfMembership = kindOf<Page>({
  role: 'DRIVER',
  prepare: payForMonth,
  page: ({ api }) => createElement(OwnMembership, { api }),
  wish: ({ state, decision }) =>
    (state.mayCancel || state.mayReactivate) && !decision.busy
      ? opposite(switched({ end: state.ends })[0])
      : undefined,
  steps: () => [
    ({ state, onAsk }) => onAsk(state.mayCancel ? 'cancel' : 'reactivate'),
    ({ onDecide }) => onDecide(),
  ],
  said: ({ decision }) => decided(decision),
  shows: ({ state }) => (state.automatic === null ? undefined : switched({ end: state.ends })),
  goOn: ({ onRetry }) => onRetry(),
  kept: (person) =>
    switched({ end: recordOf(person, `${portal}/membership-management`).cancellation_effective_at }),
});

const planOf = (choice: PlanProps['choice']) =>
  choice ? switched({ automatic: choice.automatic_billing }) : [];
const plan = kindOf<PlanProps>({
  role: 'DRIVER',
  page: ({ api }) => createElement(DriverMenuBilling, { api }),
  wish({ billing, choice, loading, busy, step }) {
    if (!billing || loading || busy || step !== 'overview') return undefined;
    return isMembership(billing.active_plan) ? null : opposite(planOf(choice)[0] ?? 'automatic off');
  },
  steps: (mark) => [
    ({ onChooseMembership }) => onChooseMembership(),
    ({ onWish }) => onWish({ automatic: mark === 'automatic on' }),
    ({ onSave }) => onSave(),
  ],
  said: ({ busy, step, error }) =>
    busy ? 'busy' : step === 'paymentNext' ? 'done' : error ? failed(error) : 'quiet',
  shows: ({ choice, loading }) => (loading ? undefined : planOf(choice)),
  goOn: ({ step, onSave, onRefresh }) => (step === 'configure' ? onSave() : onRefresh()),
  kept: (person) => planOf(recordOf(person, `${portal}/payment-choice`).choice),
});

/** Enough cards for all that one course removes. */
const own = ['4000', '4001', '4002', '4003', '4004'];
const gone = (left: readonly string[]) => own.filter((last4) => !left.includes(last4));
const cards = kindOf<ComponentProps<typeof SavedCardsView>>({
  role: 'DRIVER',
  prepare({ id }) {
    for (const last4 of own) saveCard(id, { brand: 'VISA', last4 });
  },
  page: ({ api }) => createElement(SavedCards, { api, onAdd: none }),
  wish({ answer, busy }) {
    if (!answer || busy) return undefined;
    return (
      answer.cards.find(({ id, last4 }) => own.includes(last4 ?? '') && !isNeeded(id, answer))?.last4 ?? null
    );
  },
  steps: (mark) => [
    ({ answer, onRemoving }) => onRemoving(answer?.cards.find(({ last4 }) => last4 === mark) ?? null),
    ({ onRemove }) => onRemove(),
  ],
  said: ({ busy, success, error }) => (busy ? 'busy' : success ? 'done' : error ? failed(error) : 'quiet'),
  shows: ({ answer }) => (answer ? gone(answer.cards.map(({ last4 }) => last4 ?? '')) : undefined),
  goOn: ({ onRetry }) => onRetry(),
  kept: (person) => gone(cardsOf(person).map(({ last4 }) => last4)),
});

export const membership = {
  'automatic billing': automaticBilling,
  'end of a membership': endOfMembership,
  'payment plan': plan,
  'driver’s card removal': cards,
};
