import { randomBytes, randomUUID } from 'node:crypto';
import { boolean, object, pipe, regex, string } from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import type { User } from '../world.ts';
import { type Card, cardOf, payingCardsOf, removeCard, saveCard } from './cards.ts';
import { charge } from './charges.ts';
import { drawCard } from './checkout.ts';

// How drivers pay for using the service: a part of each trip, or a fixed amount a month. Days are South African.

export const monthCents = 50_000;
const income = 'memberships';

type MonthPaid = {
  id: string;
  /** Opens the receipt. */
  token: string;
  paid: boolean;
  created_at: string;
  reference: string;
  method: string;
  from: string;
  to: string;
};
type Plan = {
  /** What the driver would like; it isn't paid. */
  choice: { start_date: string; automatic_billing: boolean } | null;
  defaultCard: string | null;
  /** The next month is paid by itself. */
  automatic: boolean;
  /** The first and the last day that is paid. */
  from: string | null;
  to: string | null;
  since: string | null;
  cancelled: boolean;
  months: MonthPaid[];
};

const plans = table<Plan>('memberships');

export const dayOf = (at: number) => timestamp(at + 2 * 3_600_000).slice(0, 10);
const today = () => dayOf(now());
const dayAfter = (day: string, days: number) => dayOf(Date.parse(day) + days * 86_400_000);

/** The last day of the month that begins then: the day before the same one of the next month, if that has it. */
export function monthEnd(from: string): string {
  const first = new Date(from);
  const next = new Date(Date.UTC(first.getUTCFullYear(), first.getUTCMonth() + 1, first.getUTCDate()));
  if (next.getUTCDate() === first.getUTCDate()) next.setUTCDate(next.getUTCDate() - 1);
  else next.setUTCDate(0);
  return next.toISOString().slice(0, 10);
}

/** The driver's plan as it stands today: whoever wished so has paid for the month that began meanwhile. */
export function planOf(driver: Pick<User, 'id'>): Plan {
  const plan = plans.of(driver.id, () => ({
    choice: null,
    defaultCard: null,
    automatic: false,
    from: null,
    to: null,
    since: null,
    cancelled: false,
    months: [],
  }));
  const due = plan.to !== null && !isRunning(plan) && isAutomatic(plan);
  if (due && plan.months.at(-1)?.paid) pay(driver as User, plan, defaultCardOf(driver as User, plan));
  return plan;
}

export const isRunning = ({ to }: Plan) => to !== null && to >= today();
/** A cancelled membership pays for no further month. */
export const isAutomatic = ({ automatic, cancelled }: Plan) => automatic && !cancelled;
/** The day on which the next month begins, and is to be paid; nothing while no membership runs on. */
export const nextPayment = (plan: Plan) =>
  plan.to !== null && isRunning(plan) && !plan.cancelled ? dayAfter(plan.to, 1) : null;
/** No commission is taken of a member's trips. */
export const isMember = (driver: string | null) =>
  driver !== null && plans.get(driver) !== undefined && isRunning(planOf({ id: driver }));

export const defaultCardOf = (driver: User, { defaultCard } = planOf(driver)): Card | undefined =>
  cardOf(driver, defaultCard) ?? payingCardsOf(driver)[0];

function pay(driver: User, plan: Plan, card: Card | undefined) {
  const from = isRunning(plan) && plan.to ? dayAfter(plan.to, 1) : today();
  const to = monthEnd(from);
  const reason = { entry_type: 'MEMBERSHIP', description: 'A month of membership' };
  const paid = card !== undefined && charge(driver, card.id, monthCents, income, reason).state === 'PAID';
  plan.months.push({
    id: randomUUID(),
    token: randomBytes(24).toString('base64url'),
    paid,
    created_at: timestamp(),
    reference: `VURO-${randomBytes(5).toString('hex').toUpperCase()}`,
    method: methodOf(card),
    from,
    to,
  });
  if (!paid) return;
  Object.assign(plan, {
    from: isRunning(plan) ? plan.from : from,
    since: isRunning(plan) ? plan.since : from,
    to,
    cancelled: false,
    choice: null,
  });
}

export const methodOf = (card: Pick<Card, 'brand' | 'last4'> | undefined) =>
  card ? `${card.brand} •••• ${card.last4}` : 'Card';

/** One more month; a driver without a card brings one along. */
export function payForMonth(driver: User): MonthPaid {
  const plan = planOf(driver);
  plan.automatic = plan.choice?.automatic_billing ?? plan.automatic;
  pay(driver, plan, defaultCardOf(driver, plan) ?? saveCard(driver.id, drawCard()));
  return plan.months.at(-1) as MonthPaid;
}

/** What was paid for ends now. Tells whether there was anything. */
export function endMonth(driver: User): boolean {
  const plan = planOf(driver);
  if (!isRunning(plan)) return false;
  plan.to = dayAfter(today(), -1);
  planOf(driver);
  return true;
}

const Choice = object({
  start_date: pipe(string(), regex(/^\d{4}-\d\d-\d\d$/)),
  automatic_billing: boolean(),
});

export function choose(driver: User, json: Record<string, unknown>) {
  const choice = read(Choice, json);
  // A phone may be a day behind or ahead.
  if (choice.start_date < dayAfter(today(), -1) || choice.start_date > dayAfter(today(), 367))
    throw new Refusal(400, 'INVALID_REQUEST');
  const plan = planOf(driver);
  if (isRunning(plan)) throw new Refusal(409, 'MEMBERSHIP_CHANGED');
  plan.choice = choice;
}

/** The next month can be paid by itself only from a card that is there. */
export const mayBillItself = (driver: User) =>
  isRunning(planOf(driver)) && defaultCardOf(driver) !== undefined;

export function billItself(driver: User, enabled: boolean) {
  if (!mayBillItself(driver)) throw new Refusal(409, 'MEMBERSHIP_CHANGED');
  planOf(driver).automatic = enabled;
}

/** The membership ends with its last paid day, or goes on after all. */
export function setCancelled(driver: User, cancelled: boolean) {
  const plan = planOf(driver);
  if (!isRunning(plan)) throw new Refusal(409, 'MEMBERSHIP_CHANGED');
  plan.cancelled = cancelled;
}

export function setDefaultCard(driver: User, id: string) {
  if (!cardOf(driver, id)) throw new Refusal(404, 'CARD_NOT_FOUND');
  planOf(driver).defaultCard = id;
}

export const billsItselfFrom = (driver: User): Card | undefined =>
  mayBillItself(driver) && isAutomatic(planOf(driver)) ? defaultCardOf(driver) : undefined;

export function dropCard(driver: User, id: string) {
  if (billsItselfFrom(driver)?.id === id) throw new Refusal(409, 'MEMBERSHIP_CHANGED');
  removeCard(driver, id);
}
