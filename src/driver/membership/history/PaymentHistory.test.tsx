import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import type { ApiClient } from '../../../core/apiClient';
import { requestScreenRefresh } from '../../../core/screenRefresh';
import { LayerHost } from '../../../ui/layers/LayerHost';
import { PaymentHistory } from './PaymentHistory';
import { isRange, receiptAddress } from './paymentHistory';

AppState.currentState = 'active';

async function open(answer: (query: URLSearchParams) => object | Promise<object>) {
  const asked: string[] = [];
  const request = async (path: string) => {
    const [, query = ''] = path.split('?');
    asked.push(query);
    return answer(new URLSearchParams(query));
  };
  const api = { session: null, request } as unknown as ApiClient;
  await render(
    <LayerHost>
      <PaymentHistory api={api} billing={undefined} onCards={() => undefined} />
    </LayerHost>,
  );
  return asked;
}
const press = async (name: string) => {
  await fireEvent.press(screen.getByRole('button', { name }));
  await act(async () => new Promise(setImmediate));
};
const payment = (id: string) => ({ id, description: id });
const shown = () =>
  screen.getAllByRole('button', { name: /^View / }).map((row) => row.props.accessibilityLabel);

test('a new payment pushes none out of the list', async () => {
  let latest = ['b', 'c'];
  await open((query) =>
    query.get('cursor')
      ? { ok: true, transactions: ['d', 'e'].map(payment) }
      : { ok: true, transactions: latest.map(payment), next_cursor: 'c' },
  );
  await press('Load More Transactions');
  expect(screen.queryByText('Load More Transactions')).toBeNull();
  latest = ['a', 'b'];
  await act(async () => requestScreenRefresh());
  expect(shown()).toEqual(['a', 'b', 'c', 'd', 'e'].map((id) => `View ${id} transaction`));
});

test('whoever checks a payment in vain is told so, until the next check', async () => {
  let status: string | null = 'PENDING';
  await open(() => {
    if (!status) throw new Error('offline');
    return { ok: true, transactions: [{ ...payment('a'), status }] };
  });
  await press('View a transaction');
  const failure = 'The payment could not be checked. Try again.';
  status = null;
  await press('Check Payment Status');
  expect(screen.getByText(failure)).toBeVisible();
  status = 'PAID';
  await press('Check Payment Status');
  expect(screen.queryByText(failure)).toBeNull();
  expect(screen.getAllByText('Successful')).not.toHaveLength(0);
});

test('a page that was asked for under another filter is dropped', async () => {
  let arrive = (_: object) => {};
  const asked = await open((query) => {
    if (query.get('cursor')) return new Promise<object>((done) => (arrive = done));
    return { ok: true, transactions: [payment(query.get('type') ?? '')], next_cursor: 'x' };
  });
  await press('Load More Transactions');
  await press('Service Fees');
  await act(async () => arrive({ ok: true, transactions: [payment('old')] }));
  expect(shown()).toEqual(['View SERVICE_FEE transaction']);
  expect(asked).toEqual([
    'limit=25&type=ALL&range=LAST_3',
    'limit=25&type=ALL&range=LAST_3&cursor=x',
    'limit=25&type=SERVICE_FEE&range=LAST_3',
  ]);
});

test('days and receipts are checked', () => {
  const today = '2028-03-01';
  expect(isRange('2028-02-29', today, today)).toBe(true);
  for (const [from, to] of [
    ['2027-02-29', today],
    [today, '2028-02-29'],
    [today, '2028-03-02'],
    ['', today],
  ])
    expect(isRange(from ?? '', to ?? '', today)).toBe(false);
  const opens = ['https://API.test/r/1', 'https://r.cards.test/1', 'https://cards.test.evil.test/1'];
  expect(opens.map((address) => receiptAddress(address, 'https://api.test') !== null)).toEqual([
    true,
    true,
    false,
  ]);
});
