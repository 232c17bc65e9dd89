import type { ApiClient } from '../../core/apiClient';
import { usePolling } from '../../core/usePolling';
import { usableCards } from './savedCards';
import { readPaystackBilling } from './savedCardsClient';

/** The cards that may be charged, as they were last read. Each new key reads them at once, null never. */
export function useSavedCards(api: ApiClient, key: string | null) {
  const poll = usePolling(
    async () => (key === null ? undefined : usableCards((await readPaystackBilling(api)).cards)),
    `${key}`,
    30_000,
  );
  return {
    cards: poll.data ?? [],
    /** They were read at least once. */
    known: poll.data !== undefined,
    failed: poll.error !== '',
    get loading() {
      return poll.loading;
    },
    refresh: () => void poll.refresh(),
  };
}
export type SavedCards = ReturnType<typeof useSavedCards>;
