import { useEffect, useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { useRest } from '../../../core/resting';
import { useForeground } from '../../../core/useForeground';
import { useNewest } from '../../../core/useNewest';
import { friendlyPortalError } from '../portalError';

const shownFor = 30_000;

type State = {
  /** The password is asked for. */
  open: boolean;
  password: string;
  checking: boolean;
  error: string;
  /** The whole account number, for as long as it shows. It lives here and nowhere else. */
  number: string | null;
};
const hidden: State = { open: false, password: '', checking: false, error: '', number: null };

/** Shows the whole number of the payout account after the password, for half a minute, and only while the app is in front. */
export function usePayoutReveal(api: ApiClient) {
  const [state, setState] = useState(hidden);
  const newest = useNewest();

  // An answer that is still on its way shows nothing any more, either.
  const hide = () => {
    newest.drop();
    setState(hidden);
  };
  useForeground(() => undefined, hide);
  useRest(hide);

  const { number } = state;
  useEffect(() => {
    if (number === null) return;
    const timer = setTimeout(() => setState(hidden), shownFor);
    return () => clearTimeout(timer);
  }, [number]);

  async function reveal() {
    const { password, checking } = state;
    if (checking || !password) return;
    const still = newest.begin();
    setState({ ...state, checking: true, error: '' });
    let outcome: Partial<State>;
    try {
      const { account_number } = await api.request('/v1/driver/portal/payout/reveal', 'POST', { password });
      if (typeof account_number !== 'string' || !/^\d{5,20}$/.test(account_number)) throw new Error();
      outcome = { number: account_number };
    } catch (failure) {
      outcome = { open: true, error: friendlyPortalError(failure) };
    }
    if (still()) setState({ ...hidden, ...outcome });
  }

  return {
    ...state,
    hide,
    reveal: () => void reveal(),
    onOpen: () => setState({ ...hidden, open: true }),
    onPassword: (password: string) => setState((now) => ({ ...now, password })),
  };
}
export type PayoutReveal = ReturnType<typeof usePayoutReveal>;
