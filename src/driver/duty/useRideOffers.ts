import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { ApiError, wasLost } from '../../core/apiError';
import { errorMessage } from '../../core/errorMessage';
import type { ActionState } from '../../core/useAction';
import { useForeground } from '../../core/useForeground';
import { announceDriverOffer, clearHandledOffers } from '../../device/driverAlerts';
import { inForeground } from '../../device/foreground';
import { reportPosition } from '../../trip/reportPosition';
import type { DutySnapshot } from './dutySnapshot';
import type { Offer } from './offer';
import { offerToShow } from './offerRules';

type Props = {
  api: ApiClient;
  action: ActionState;
  /** The offers that the driver could answer now; none while a trip runs. */
  live: readonly Offer[];
  refresh: () => Promise<DutySnapshot | undefined>;
  /** An offer lies before the driver. */
  onOffer: () => void;
  /** The driver wants the trip; whether it becomes theirs, `onAccepted` tells. */
  onAccept: (jobId: string) => void;
  onAccepted: (jobId: string) => void;
  /** Why the driver hasn't got the trip that they accepted; nothing once that is no news any more. */
  onMissed: (why?: string) => void;
};

type Answer = { offerId: string; kind: 'accept' | 'decline'; error: string };

const refusal = (error: unknown) =>
  error instanceof ApiError && error.code === 'JOB_NOT_IN_PROGRESS'
    ? 'This ride is no longer available.'
    : errorMessage(error);

/** Which ride offer lies before the driver, and what becomes of it. */
export function useRideOffers({
  api,
  action,
  live,
  refresh,
  onOffer,
  onAccept,
  onAccepted,
  onMissed,
}: Props) {
  const [shown, setShown] = useState<{ id: string; byHand: boolean } | null>(null);
  const [aside, setAside] = useState<ReadonlySet<string>>(new Set());
  const [answer, setAnswer] = useState<Answer | null>(null);

  const answering = action.busy && answer && !answer.error ? answer : null;
  // No other offer slips under the thumb of a driver who is answering one.
  const offer = answering
    ? live.find(({ id }) => id === answering.offerId)
    : offerToShow(live, shown?.id ?? null, aside);

  if (offer && offer.id !== shown?.id) setShown({ id: offer.id, byHand: false });

  const present = () => {
    if (!offer || !inForeground()) return;
    onOffer();
    announceDriverOffer(offer).catch(() => undefined);
  };
  const follow = useEffectEvent((_id?: string) => present());
  useEffect(() => follow(offer?.id), [offer?.id]);
  useForeground(present);

  const answerable = live.map(({ id }) => id).join(' ');
  useEffect(() => void clearHandledOffers(answerable.split(' ')).catch(() => undefined), [answerable]);

  /** Puts offers aside, and forgets earlier ones that are over. */
  const leave = (...ids: string[]) => {
    setAside((before) => new Set([...ids, ...live.map(({ id }) => id).filter((id) => before.has(id))]));
    setShown(null);
    setAnswer(null);
    onMissed();
  };

  const respond = ({ id: offerId }: Offer, kind: Answer['kind'], send: (path: string) => Promise<void>) =>
    action.run(async () => {
      setAnswer({ offerId, kind, error: '' });
      try {
        await send(`/v1/driver/offers/${encodeURIComponent(offerId)}/${kind}`);
      } catch (error) {
        // The error goes with its offer. Only a driver who had accepted is told afterwards why they have no ride.
        setAnswer({ offerId, kind, error: refusal(error) });
        if (kind === 'accept') onMissed(refusal(error));
      }
    });

  const accept = (wanted: Offer) =>
    respond(wanted, 'accept', async (path) => {
      const take = (jobId: string) => {
        // Whatever else was on offer is no longer for a driver who has a trip.
        leave(wanted.id, ...live.map(({ id }) => id));
        onAccepted(jobId);
      };
      onAccept(wanted.job_id);
      try {
        await reportPosition(api);
        const { job } = await api.request(path, 'POST', {});
        const { id } = Object(job);
        take(typeof id === 'string' ? id : wanted.job_id);
      } catch (error) {
        // When only the answer was lost, the trip is the driver's all the same.
        const snapshot = await refresh();
        if (snapshot?.duty?.active_job_id === wanted.job_id) return take(wanted.job_id);
        const gone = wasLost(error) && snapshot?.offers.every(({ id }) => id !== wanted.id);
        throw gone ? new ApiError('JOB_NOT_IN_PROGRESS', 409) : error;
      }
      await refresh();
    });

  const decline = (unwanted: Offer) =>
    respond(unwanted, 'decline', async (path) => {
      try {
        await api.request(path, 'POST', {});
        leave(unwanted.id);
      } finally {
        void refresh();
      }
    });

  return {
    offer,
    /** Whether the phone rings for it: not for one that the driver called back. */
    rings: offer !== undefined && !(shown?.byHand && shown.id === offer.id),
    answering: answering?.kind,
    error: answer?.offerId === offer?.id ? (answer?.error ?? '') : '',
    accept,
    decline,
    minimise: (id: string) => leave(id),
    /** Shows the first offer, also one that was put aside. */
    recall: live[0] && (() => setShown({ id: live[0]?.id ?? '', byHand: true })),
    /** Lets go of the shown offer without an answer. */
    release: () => setShown(null),
  };
}
