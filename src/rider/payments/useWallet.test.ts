import { act, renderHook } from '@testing-library/react-native';
import { useWallet } from './useWallet';
import { walletMonthKey } from './walletMoney';
import { unavailableWallet, type WalletSnapshot } from './walletSnapshot';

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
  await act(async () => result.current.setMonth('2026-12'));
  expect(asked).toEqual([walletMonthKey(), '2026-12']);
  await act(async () => answers[0]?.(wallet));
  expect(result.current).toMatchObject({ refreshing: true, snapshot: { balance: { state: 'loading' } } });
  await act(async () => answers[1]?.(wallet));
  expect(result.current).toMatchObject({ refreshing: false, snapshot: wallet });
});
