import { driverSectionTitle } from '../../core/records/accountSections';
import { parseDate, phoneDay } from '../../ui/formats/days';
import type { DriverPaymentChoice } from './paymentRecords';

/** What the page shows: four of them belong to the payments hub. */
export type PlanStep =
  | 'overview'
  | 'compare'
  | 'configure'
  | 'reviewMembership'
  | 'reviewCommission'
  | 'paymentNext'
  | 'cancel'
  | 'paymentHistory'
  | 'paymentMethod';

/** What the way back to each of them calls it. */
const names: Record<PlanStep, string> = {
  overview: driverSectionTitle('membership'),
  compare: 'Choose how you pay',
  configure: 'Vuro Monthly Membership',
  reviewMembership: 'Membership Selection',
  reviewCommission: 'Commission Plan',
  paymentNext: 'Add a Payment Card',
  cancel: 'Manage Membership',
  paymentHistory: 'Payment History',
  paymentMethod: 'Your Payment Methods',
};

type PlanPlace = { step: PlanStep; before: readonly PlanStep[] };
export const start: PlanPlace = { step: 'overview', before: [] };

/** The way back leads through where the driver has been; the overview begins anew. */
export function goTo({ step, before }: PlanPlace, next: PlanStep): PlanPlace {
  if (next === 'overview') return start;
  return next === step ? { step, before } : { step: next, before: [...before, step] };
}

export const goBack = ({ before }: PlanPlace): PlanPlace => ({
  step: before.at(-1) ?? 'overview',
  before: before.slice(0, -1),
});

export const backTitle = (place: PlanPlace) => `Back to ${names[goBack(place).step]}`;

/** What a driver wishes of a membership. */
export type PlanWish = { mode: 'today' | 'future'; day: string; automatic: boolean };
export const newWish = (): PlanWish => ({ mode: 'today', day: phoneDay(), automatic: false });

export const startOf = ({ mode, day }: PlanWish): string => (mode === 'today' ? phoneDay() : day);

/** A saved choice goes on where it was left. */
export function savedWish({ start_date, automatic_billing }: DriverPaymentChoice): PlanWish {
  const day = start_date && !Number.isNaN(parseDate(start_date)) ? start_date : phoneDay();
  return { mode: day === phoneDay() ? 'today' : 'future', day, automatic: Boolean(automatic_billing) };
}

const year = 366 * 86_400_000;
/** A membership begins today or within a year. */
export const canStart = (day: string, now = new Date()): boolean =>
  day >= phoneDay(now) && day <= phoneDay(new Date(now.getTime() + year));
