import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { createShared } from '../../core/bus';
import { useForeground } from '../../core/useForeground';
import { createNewest } from '../../core/useNewest';
import type { WalletCard } from '../cards/savedCards';
import { createRiderWalletReader } from './walletReader';
import {
  unavailableWallet,
  type WalletReader,
  walletMonthKey,
  walletPending,
  walletRead,
  walletReadFailed,
} from './walletSnapshot';

type Source = { api?: ApiClient; owner: string; reader?: WalletReader };

/** The wallet in one month, read when it opens, when something changed it, and when the rider comes back to the app. */
export function useWallet({ api, owner, reader }: Source) {
  const [month, setMonth] = useState(() => walletMonthKey());
  const [wallet] = useState(createWallet);
  const { snapshot, refreshing, pulled } = useSyncExternalStore(wallet.subscribe, wallet.get);
  const read = reader ?? (api && createRiderWalletReader(api, owner));

  const refresh = ({ pulled = false } = {}) => void (read && wallet.refresh(read, month, pulled));
  const start = useEffectEvent(refresh);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another wallet or month is read anew
  useEffect(() => start(), [api, owner, reader, month]);
  useEffect(() => wallet.close, [wallet]);
  // A ride may have ended meanwhile, and money come in.
  useForeground(() => refresh());

  return {
    month,
    setMonth,
    snapshot,
    refreshing,
    /** The rider pulled the page down, and waits for it. */
    pulled,
    refresh: () => refresh(),
    onPull: () => refresh({ pulled: true }),
    canRefresh: read !== undefined,
    /** The cards that are left: the others are off the list at once, even if the next read fails. */
    onRemoved(cards: WalletCard[]) {
      wallet.takeCards(cards);
      refresh();
    },
  };
}

function createWallet() {
  const { get, set, subscribe } = createShared({
    snapshot: unavailableWallet(),
    refreshing: false,
    pulled: false,
  });
  const newest = createNewest();
  return {
    get,
    subscribe,
    close: newest.drop,
    /** Of several reads under way only the newest counts. */
    async refresh(read: WalletReader, month: string, pulled: boolean) {
      const still = newest.begin();
      set({
        snapshot: walletPending(get().snapshot, month),
        refreshing: true,
        pulled: pulled || get().pulled,
      });
      const next = await read(month).catch(() => null);
      const { snapshot } = get();
      if (still())
        set({
          snapshot: next ? walletRead(snapshot, next, month) : walletReadFailed(snapshot, month),
          refreshing: false,
          pulled: false,
        });
    },
    takeCards(data: WalletCard[]) {
      set({ ...get(), snapshot: { ...get().snapshot, cards: { state: 'ready', data } } });
    },
  };
}
