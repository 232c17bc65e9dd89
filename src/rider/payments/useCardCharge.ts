import { useRef, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { ApiError, isRefusal } from '../../core/apiError';
import { useAction } from '../../core/useAction';
import { randomUUID } from '../../platform/crypto';
import type { ChargeConsent } from '../../trip/paystackRecord';
import { useSavedCards } from '../cards/useSavedCards';

type Props = {
  api: ApiClient;
  /** Names what is to be paid, its amount included; null while nothing is. */
  due: string | null;
  termsVersion: string;
  /** Sends the consent; gives what to tell the rider, or fails where the answer confirms nothing. */
  send: (consent: ChargeConsent) => Promise<string>;
  /** Reads the record anew; gives nothing when that failed. */
  refresh: () => Promise<unknown>;
  /** What the rider reads when it isn't known whether the consent arrived. */
  uncertain: string;
};

/**
 * One charge of a saved card. The consent is to this card and this amount: when either changes, it is gone. After each
 * attempt the record has to be read before another one is possible.
 */
export function useCardCharge({ api, due, termsVersion, send, refresh, uncertain }: Props) {
  const saved = useSavedCards(api, due);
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
  /** Sent again after a lost answer, it is still the same charge. */
  const request = useRef({ subject: '', key: '' });

  const readAgain = async () => {
    if (await refresh()) setUnread(false);
  };
  const pay = async (cardId: string) => {
    if (request.current.subject !== subject) request.current = { subject, key: randomUUID() };
    setResult('');
    setUnread(true);
    const failure = await send({
      payment_card_id: cardId,
      payment_request_key: request.current.key,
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
    const lost = failure instanceof ApiError && failure.uncertain;
    if (!failure || isRefusal(failure)) request.current = { subject: '', key: '' };
    await readAgain();
    if (failure) throw lost ? new Error(uncertain) : failure;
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
    termsVersion,
    onChoose(id: string) {
      setChoice(id);
      setAgreed('');
    },
    onConsent: (given: boolean) => setAgreed(given ? subject : ''),
    onPay: () => {
      if (chosen && agreed && !unread) void run(() => pay(chosen.id));
    },
    onReadAgain: () => void run(readAgain),
    onCardAdded: saved.refresh,
  };
}
export type CardCharge = ReturnType<typeof useCardCharge>;
