import { useState } from 'react';
import { Linking } from 'react-native';
import type { ApiClient } from '../../../core/apiClient';
import { useAction } from '../../../core/useAction';
import { useNewest } from '../../../core/useNewest';
import { usePolling } from '../../../core/usePolling';
import { useAsk } from '../../../ui/layers/useAsk';
import { useBack } from '../../../ui/layers/useBack';
import type { DriverBilling } from '../paymentRecords';
import { HistoryView } from './HistoryView';
import {
  type HistoryFilter,
  historyQuery,
  type PaymentTransaction,
  readHistory,
  receiptAddress,
  withLoaded,
} from './paymentHistory';
import { TransactionView } from './TransactionView';

type Props = { api: ApiClient; billing: DriverBilling | undefined; onCards: () => void };

/** What was loaded beyond the latest page; the cursor is null after the last one. */
type Loaded = { transactions: readonly PaymentTransaction[]; cursor: string | null } | null;

export function PaymentHistory({ api, billing, onCards }: Props) {
  const [filter, setFilter] = useState<HistoryFilter>({ type: 'ALL', range: 'LAST_3', days: null });
  const [loaded, setLoaded] = useState<Loaded>(null);
  const [selected, setSelected] = useState<PaymentTransaction | null>(null);
  const query = historyQuery(filter);
  const latest = usePolling(
    () => readHistory(api, query),
    `driver-payment-history:${api.session?.user.id ?? ''}:${query}`,
    60_000,
  );
  const newest = useNewest();
  const more = useAction({ text: () => 'More transactions could not be loaded. Try again.' });
  const checking = useAction({ text: () => 'The payment could not be checked. Try again.' });
  const ask = useAsk();
  useBack(() => {
    if (!selected) return false;
    setSelected(null);
    return true;
  });

  const transactions = withLoaded(latest.data?.transactions ?? [], loaded?.transactions ?? []);
  const cursor = (loaded ? loaded.cursor : latest.data?.next_cursor) || null;

  const change = (next: HistoryFilter) => {
    setFilter(next);
    if (historyQuery(next) === query) return;
    // A page that is still on its way belongs to the old list.
    newest.drop();
    setLoaded(null);
    more.setError('');
  };

  const loadMore = () =>
    void more.run(async () => {
      if (!cursor) return;
      const still = newest.begin();
      const page = await readHistory(api, query, cursor).catch(() => null);
      if (!still()) return;
      if (!page) throw new Error();
      setLoaded({
        transactions: withLoaded(transactions, page.transactions),
        cursor: page.next_cursor || null,
      });
    });

  const check = () =>
    void checking.run(async () => {
      const page = await latest.refresh();
      if (!page) throw new Error();
      const now = page.transactions.find(({ id }) => id === selected?.id);
      if (now) setSelected((open) => (open?.id === now.id ? now : open));
    });

  const openReceipt = () => {
    const address = receiptAddress(selected?.receipt_url);
    if (!address) return;
    Linking.openURL(address).catch(() =>
      ask({
        title: 'Receipt unavailable',
        text: 'We could not open this receipt. Please try again.',
        answers: [{ id: 'ok', title: 'OK' }],
      }),
    );
  };

  if (selected)
    return (
      <TransactionView
        transaction={selected}
        checking={checking.busy}
        error={checking.error}
        onBack={() => setSelected(null)}
        onReceipt={openReceipt}
        onCheck={check}
        onCards={onCards}
      />
    );
  return (
    <HistoryView
      billing={billing}
      filter={filter}
      page={latest.data}
      transactions={transactions}
      loading={latest.data === undefined && !latest.error}
      failed={Boolean(latest.error)}
      loadingMore={more.busy}
      error={more.error}
      onRetry={() => void latest.refresh()}
      onFilter={change}
      onMore={cursor ? loadMore : undefined}
      onOpen={(transaction) => {
        checking.setError('');
        setSelected(transaction);
      }}
    />
  );
}
