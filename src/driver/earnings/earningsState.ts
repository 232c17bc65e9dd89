import type { ReactNode } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { createShared } from '../../core/bus';
import { createNewest } from '../../core/useNewest';
import type { PollingState } from '../../core/usePolling';
import {
  type CreditKind,
  type Dates,
  type DriverEarnings,
  type DriverPayout,
  type DriverPayouts,
  type EarningsCredit,
  loadPayout,
} from './earningsRecords';
import type { PayoutFilter } from './payoutFilter';

export type EarningsState = {
  tab: 'overview' | 'history' | 'payouts';
  /** A page opened from a tab. */
  page: 'breakdown' | 'credit' | 'payoutHistory' | 'payoutDetail' | null;
  dates: Dates;
  kind: 'All' | CreditKind;
  payouts: PayoutFilter;
  credit: EarningsCredit | null;
  payout: DriverPayout | null;
  /** The settlements that the shown payout covers. */
  links: readonly string[];
  opening: boolean;
  message: string;
};
export type Read<T> = Pick<PollingState<T>, 'data' | 'error' | 'loading'>;

export type EarningsViewProps = {
  header?: ReactNode;
  state: EarningsState;
  change: (next: Partial<EarningsState>) => void;
  earnings: Read<DriverEarnings>;
  payouts: Read<DriverPayouts>;
  onBack: () => void;
  onDates: () => void;
  onPayoutDates: () => void;
  onRetryEarnings: () => void;
  onRetryPayouts: () => void;
  onOpenTrip: (jobId: string) => void;
  onOpenPayout: (payout: DriverPayout) => void;
};

export const openCredit = (credit: EarningsCredit, { change, onOpenTrip }: EarningsViewProps) =>
  credit.kind === 'TRIP' && credit.job_id ? onOpenTrip(credit.job_id) : change({ page: 'credit', credit });

const first: EarningsState = {
  tab: 'overview',
  page: null,
  dates: { period: 'today', range: null },
  kind: 'All',
  payouts: { status: 'All', range: null },
  credit: null,
  payout: null,
  links: [],
  opening: false,
  message: '',
};

/** Where a driver is among the pages about money; they stay there while another tab is in front. */
export function createEarningsPages(api: Pick<ApiClient, 'request'>) {
  const { get, set, subscribe } = createShared(first);
  const change = (next: Partial<EarningsState>) => set({ ...get(), ...next });
  const newest = createNewest();

  /** Only the payout that was asked for last shows. */
  async function read(id: string, failure: string) {
    const still = newest.begin();
    const answer = await loadPayout(api, id).catch(() => null);
    if (!still()) return;
    const links = answer?.settlement_ids ?? [];
    change(answer ? { page: 'payoutDetail', payout: answer.payout, links } : { message: failure });
    change({ opening: false });
  }

  return {
    get,
    subscribe,
    change,
    back() {
      newest.drop();
      const page = get().page === 'payoutDetail' ? 'payoutHistory' : null;
      change({ page, opening: false, message: '' });
    },
    openPayout(payout: DriverPayout) {
      change({ page: 'payoutDetail', payout, links: [], opening: true, message: '' });
      void read(payout.id, 'Couldn’t load the payout details. Try again.');
    },
    /** Another page leads to a payout that may be in no list here. */
    followPayout(id: string) {
      change({ tab: 'payouts', page: null, opening: true, message: '' });
      return read(id, 'Couldn’t load the payout. Open payout history to try again.');
    },
  };
}
