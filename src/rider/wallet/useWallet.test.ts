import { act, renderHook } from '@testing-library/react-native';
import { useWallet } from './useWallet';
import { unavailableWallet, type WalletSnapshot, walletMonthKey } from './walletSnapshot';

const wallet: WalletSnapshot = {
  ...unavailableWallet(),
  balance: { state: 'ready', data: { currency: 'ZAR', balanceCents: 500 } },
};

test('a late answer never shows one month’s wallet under another', async () => {
  const answers: ((wallet: WalletSnapshot) => void)[] = [];
  const asked: string[] = [];
  const reader = (key: string) => {
    asked.push(key);
    return new Promise<WalletSnapshot>((resolve) => answers.push(resolve));
  };
  const { result } = await renderHook(() => useWallet({ owner: 'u1', reader }));
  expect(result.current).toMatchObject({ refreshing: true, pulled: false });
  await act(async () => result.current.setMonth('2026-12'));
  expect(asked).toEqual([walletMonthKey(), '2026-12']);
  await act(async () => answers[0]?.(wallet));
  expect(result.current).toMatchObject({ refreshing: true, snapshot: { balance: { state: 'loading' } } });
  await act(async () => answers[1]?.(wallet));
  expect(result.current).toMatchObject({ refreshing: false, snapshot: wallet });
});

test('a part that can’t be read again stays as it was known, but for cards that were removed', async () => {
  const card = (id: string) => ({ id, brand: 'VISA', last4: '4242', isDefault: false }) as const;
  const known: WalletSnapshot = { ...wallet, cards: { state: 'ready', data: [card('a'), card('b')] } };
  let answer = known;
  const reader = async () => answer;
  const { result } = await renderHook(() => useWallet({ owner: 'u1', reader }));
  answer = { ...wallet, balance: { state: 'error' }, cards: { state: 'error' } };
  await act(async () => result.current.refresh());
  expect(result.current.snapshot).toMatchObject({
    balance: { state: 'error', data: { balanceCents: 500 } },
    cards: { state: 'error', data: known.cards.data },
  });
  await act(async () => result.current.onRemoved([card('b')]));
  expect(result.current.snapshot.cards).toEqual({ state: 'error', data: [card('b')] });
});
