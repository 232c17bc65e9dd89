import { useState } from 'react';
import { beginAct } from '../../core/act';
import type { ApiClient } from '../../core/apiClient';
import { isRefusal, wasLost } from '../../core/apiError';
import { useAction } from '../../core/useAction';
import type { ChargeConsent } from '../../trip/paystackRecord';
import { useSavedCards } from '../cards/useSavedCards';
import { createChargeKey } from './chargeKey';

/** What the rider may agree to pay. */
export type DueCharge = {
  /** Names the charge and its amount. When it changes, the rider agrees anew. */
  due: string;
  termsVersion: string;
  /** Sends the consent; gives what to tell the rider, or fails where the answer confirms nothing. */
  send: (consent: ChargeConsent) => Promise<string>;
  /** What the rider reads when it isn't known whether the consent arrived. */
  uncertain: string;
};
type Props = {
  api: ApiClient;
  jobId: string;
  /** Null while nothing is due. */
  charge: DueCharge | null;
  /** Reads the record anew; gives nothing when that failed. */
  refresh: () => Promise<unknown>;
};

/**
 * The charge of a saved card for a ride. The consent is to this card and this amount: when either changes, it is gone.
 * After each attempt the record has to be read before another one is possible.
 */
export function useCardCharge({ api, jobId, charge, refresh }: Props) {
  const due = charge?.due ?? null;
  const saved = useSavedCards(api, due && `${jobId} ${due}`);
  const { cards } = saved;
  const [choice, setChoice] = useState('');
  const [agreed, setAgreed] = useState('');
  const [unread, setUnread] = useState(false);
  const [result, setResult] = useState('');
  const { busy, error, run, setError } = useAction();
  const [asked, setAsked] = useState(due);
  if (asked !== due) {
    setAsked(due);
    if (due !== null) {
      setResult('');
      setError('');
    }
  }
  const chosen = cards.find(({ id }) => id === choice) ?? cards[0];
  const subject = due !== null && chosen ? `${due} ${chosen.id}` : '';
  if (agreed && agreed !== subject) setAgreed('');

  const readAgain = async () => {
    if (await refresh()) setUnread(false);
  };
  const pay = async ({ due, termsVersion, send, uncertain }: DueCharge, cardId: string) => {
    const act = beginAct(api);
    const key = createChargeKey(act.userId, jobId);
    const payment_request_key = await key.of(due);
    act.check();
    setResult('');
    setUnread(true);
    const failure = await send({
      payment_card_id: cardId,
      payment_request_key,
      payment_accepted: true,
      payment_terms_version: termsVersion,
    }).then(
      (text) => {
        setResult(text);
        setAgreed('');
        return null;
      },
      (problem: unknown) => problem,
    );
    if (!failure || isRefusal(failure)) await key.forget();
    await readAgain();
    if (failure) throw wasLost(failure) ? new Error(uncertain) : failure;
  };

  return {
    cards,
    chosen,
    consent: agreed !== '',
    busy,
    unread,
    /** Once nothing is due, it no longer matters what went wrong. */
    error: due === null ? '' : error,
    cardsFailed: saved.failed,
    result,
    termsVersion: charge?.termsVersion ?? '',
    onChoose(id: string) {
      setChoice(id);
      setAgreed('');
    },
    onConsent: (given: boolean) => setAgreed(given ? subject : ''),
    onPay: () => {
      if (charge && chosen && agreed && !unread) void run(() => pay(charge, chosen.id));
    },
    onReadAgain: () => void run(readAgain),
    onCardAdded: saved.refresh,
  };
}
export type CardCharge = ReturnType<typeof useCardCharge>;
