import { type ReactNode, useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { usePolling } from '../../core/usePolling';
import { DriverCalendarSheet } from '../../ui/kits/DriverCalendarSheet';
import { useBack } from '../../ui/layers/useBack';
import { EarningsView } from './EarningsView';
import { earningsPath, loadEarnings, loadPayouts } from './earningsRecords';
import { createEarningsPages } from './earningsState';

type Props = {
  api: Pick<ApiClient, 'request' | 'session'>;
  header?: ReactNode;
  /** It is the tab in front. */
  visible: boolean;
  onOpenTrip: (jobId: string) => void;
  /** A payout to which another page leads. */
  initialPayoutId?: string | null;
  onPayoutOpened: () => void;
};

/** What was credited to the driver, and what of it went to the bank. */
export function DriverEarningsExperience({ api, header, visible, onOpenTrip, ...link }: Props) {
  const [pages] = useState(() => createEarningsPages(api));
  const { change, back } = pages;
  const state = useSyncExternalStore(pages.subscribe, pages.get);
  const [choosing, setChoosing] = useState<'earnings' | 'payouts' | null>(null);
  const user = api.session?.user.id;
  const path = earningsPath(state.dates);
  // Each time it comes to the front the tab reads afresh; until then nothing is asked for.
  const earnings = usePolling(
    async () => (visible ? loadEarnings(api, path) : undefined),
    `${user} ${path} ${visible}`,
    45_000,
  );
  const payouts = usePolling(
    async () => (visible ? loadPayouts(api) : undefined),
    `${user} payouts ${visible}`,
    60_000,
  );

  useEffect(() => {
    if (visible) pages.change({ message: '' });
  }, [pages, visible]);
  // The inbox may have told the driver of a new payout: each page they turn to is read again.
  const turned = useEffectEvent(() => {
    for (const { peek, refresh } of [earnings, payouts]) if (peek().data) void refresh();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever turns to one of the pages reads what is true now.
  useEffect(() => turned(), [state.tab, state.page]);

  const { initialPayoutId } = link;
  const opened = useEffectEvent(link.onPayoutOpened);
  useEffect(() => {
    if (!initialPayoutId) return undefined;
    let current = true;
    void pages.followPayout(initialPayoutId).then(() => current && opened());
    return () => {
      current = false;
    };
  }, [pages, initialPayoutId]);

  useBack(() => (state.page ? back() : false));

  return (
    <>
      <EarningsView
        header={header}
        state={state}
        change={change}
        earnings={earnings}
        payouts={payouts}
        onBack={back}
        onDates={() => setChoosing('earnings')}
        onPayoutDates={() => setChoosing('payouts')}
        onRetryEarnings={() => void earnings.refresh()}
        onRetryPayouts={() => void payouts.refresh()}
        onOpenTrip={onOpenTrip}
        onOpenPayout={pages.openPayout}
      />
      <DriverCalendarSheet
        visible={visible && choosing === 'earnings'}
        title="Earnings date range"
        value={state.dates.range}
        onClose={() => setChoosing(null)}
        onApply={(range) => {
          change({ dates: { period: 'custom', range } });
          setChoosing(null);
        }}
      />
      <DriverCalendarSheet
        visible={visible && choosing === 'payouts'}
        title="Payout date range"
        value={state.payouts.range}
        onClose={() => setChoosing(null)}
        onApply={(range) => {
          change({ payouts: { ...state.payouts, range } });
          setChoosing(null);
        }}
      />
    </>
  );
}
