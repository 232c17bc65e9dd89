import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { isRefusal } from '../../../core/apiError';
import { checkoutUrl, openPaymentPage } from '../../../core/openPaymentPage';
import { useAction } from '../../../core/useAction';
import { useNewest } from '../../../core/useNewest';
import { randomUUID } from '../../../platform/crypto';
import { useInFront } from '../../../ui/useInFront';
import {
  begunSetup,
  type CardOperation,
  type CardSetupAvailability,
  checkSetup,
  hasEnded,
  outcomeOf,
  readAvailability,
  setupError,
  startSetup,
} from './driverCardSetup';

/** Adds one card at a time. A driver who has begun already, perhaps before the app was closed, goes on with that. */
export function useDriverCardSetup(api: ApiClient, onSaved: () => void) {
  const [loading, setLoading] = useState(true);
  const [availability, setAvailability] = useState<CardSetupAvailability | null>(null);
  const [operation, setOperation] = useState<CardOperation | null>(null);
  const [agreed, setAgreed] = useState(false);
  // Beginning failed. Whether a payment is open all the same, the driver learns with the next refresh.
  const [uncertain, setUncertain] = useState(false);
  const [outcome, setOutcome] = useState<'saved' | 'paidOnly' | null>(null);
  const [note, setNote] = useState('');
  const { busy, error, run, setError } = useAction({ text: setupError });
  const page = useNewest();
  const inFront = useInFront();
  /** The key of the setup that was asked for, kept until its answer is certain: a second press costs no second R5. */
  const key = useRef('');
  const [begun] = useState(() => begunSetup(api.session?.user.id ?? ''));

  function hold(known: CardSetupAvailability) {
    setAvailability(known);
    setOperation(known.pending_operation ?? null);
    begun.keep(known.pending_operation?.id ?? null);
    setUncertain(false);
    // The backend knows the setup. The next one gets a key of its own.
    if (known.pending_operation) key.current = '';
  }

  const opened = useEffectEvent(async (known: CardSetupAvailability | null, id: string | null) => {
    const left = id ? { id, state: 'UNKNOWN' } : null;
    setOperation(left);
    if (!known) setError('Secure card setup is temporarily unavailable. Please refresh this screen.');
    else if (!left) hold(known);
    else {
      setAvailability(known);
      await run(() => settle(known, left));
    }
    setLoading(false);
  });
  useEffect(() => {
    let here = true;
    void Promise.all([readAvailability(api).catch(() => null), begun.read()]).then((read) => {
      if (here) void opened(...read);
    });
    return () => {
      here = false;
    };
  }, [api, begun]);

  async function openCheckout(address: unknown) {
    const checked = checkoutUrl(address);
    if (!checked) {
      setNote('A secure checkout link is not available. Check your setup status before continuing.');
      return;
    }
    try {
      await openPaymentPage(checked);
      setNote(
        'Complete the R5 verification in the secure Paystack page. When you return, choose Check Verification Status.',
      );
    } catch {
      setError(
        'Could not open Paystack checkout. You can resume checkout or check its status; do not start another payment.',
      );
    }
  }

  async function begin() {
    if (!availability?.setup_available || !agreed || operation || uncertain) return;
    setNote('');
    key.current ||= randomUUID();
    const still = page.begin();
    try {
      const started = await startSetup(api, key.current);
      key.current = '';
      begun.keep(started.operation.id);
      if (!still()) return;
      setOperation(started.operation);
      const address = checkoutUrl(started.operation.checkout_url);
      // A driver who has gone to another page isn't surprised by a payment there. The setup waits here.
      if (address && !started.operation.verification_pending && inFront()) await openCheckout(address);
      else
        setNote(
          'Card setup is awaiting confirmation. Please check its status before starting another request.',
        );
    } catch (failure) {
      if (isRefusal(failure)) key.current = '';
      setUncertain(true);
      throw failure;
    }
  }

  async function check(followed = operation) {
    if (!followed) return null;
    setNote('');
    const still = page.begin();
    const checked = await checkSetup(api, followed.id);
    if (!still()) return null;
    if (hasEnded(checked.operation)) begun.keep(null);
    const [result, text] = outcomeOf(checked);
    setOperation(result === 'saved' ? null : checked.operation);
    setNote(text);
    if (result !== 'open') setOutcome(result);
    if (result === 'saved') onSaved();
    return checked;
  }

  /** If the payment no longer waits, it has ended. The driver reads how before they can begin another. */
  async function settle(known: CardSetupAvailability, followed = operation) {
    if (followed && !hasEnded(followed) && !known.pending_operation) {
      const checked = await check(followed).catch((failure) => {
        if (!isRefusal(failure)) throw failure;
      });
      if (checked && (checked.operation.verification_pending || hasEnded(checked.operation))) return;
    }
    hold(known);
  }

  return {
    loading,
    availability,
    operation,
    agreed,
    uncertain,
    outcome,
    note,
    busy,
    error,
    onAgree: setAgreed,
    onStart: () => void run(begin),
    onResume: () => void run(() => openCheckout(operation?.checkout_url)),
    onCheck: () => void run(check),
    onRefresh: () => void run(async () => settle(await readAvailability(api))),
  };
}
export type DriverCardSetup = ReturnType<typeof useDriverCardSetup>;
