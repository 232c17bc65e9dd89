import { useState } from 'react';
import { useClockValue } from '../../../core/useClock';
import { useForeground } from '../../../core/useForeground';
import { useNewest } from '../../../core/useNewest';
import { steadyNow } from '../../../platform/steadyClock';
import { reasonIsComplete, terminationReasons } from '../../../trip/ending/reasons';
import { confirmTermination, endsEarly } from '../../../trip/ending/termination';
import { nothingSaid, type TerminationCardProps } from '../../../trip/ending/useTermination';
import { type EndingReview, reviewCancellation, reviewEnding } from './endingReview';

/** The steps to the end of a ride that a family's wallet pays for: a reason, what it costs, and yes. */
export function useFamilyEnding({
  api,
  job,
  action,
  onDone,
  statusStale = false,
  said,
}: Omit<TerminationCardProps, 'role'>) {
  const [owner] = useState(() => api.session?.user.id ?? '');
  const own = useState(nothingSaid);
  const [{ open, reason, note }, say] = said ?? own;
  const [review, setReview] = useState<EndingReview | null>(null);
  const newest = useNewest();
  const early = endsEarly(job);
  const expired = useClockValue(() => review !== null && steadyNow() >= review.until);
  const given = { reason_code: reason, reason: note.trim() };
  const ready = reasonIsComplete(reason, note);

  /** With another reason, or after leaving the app, the rider has to look at the costs again. */
  function forget() {
    newest.drop();
    setReview(null);
  }
  useForeground(forget, forget);

  const ask = ({ reviewOnly = false } = {}) =>
    void action.run(async () => {
      forget();
      const still = newest.begin();
      const about = { api, owner, jobId: job.id };
      const next = await (early ? reviewEnding(about, given, reviewOnly) : reviewCancellation(about));
      if (still()) setReview(next);
    });
  const confirm = () =>
    void action.run(async () => {
      if (!review || !ready || steadyNow() >= review.until || api.session?.user.id !== owner) return;
      const still = newest.begin();
      const preview = review.ending
        ? { ending: { id: review.ending.preview_id, fare: null }, until: review.until }
        : { cancellation: review.cancellation };
      const failure = await confirmTermination(api, job, 'rider', given, preview).then(
        () => null,
        (error: unknown) => ({ error }),
      );
      if (still()) {
        setReview(null);
        if (!failure) say(nothingSaid);
        await onDone({ released: false });
      }
      if (failure) throw failure.error;
    });

  return {
    early,
    open,
    reason,
    note,
    review,
    expired,
    ready,
    reviewing: action.busy && !review,
    blocked: action.busy || statusStale,
    reasons: terminationReasons(early, 'rider'),
    onOpen: () => say((now) => ({ ...now, open: true })),
    onReason(code: string) {
      say((now) => ({ ...now, reason: code }));
      forget();
    },
    onNote(text: string) {
      say((now) => ({ ...now, note: text }));
      forget();
    },
    onReview: () => ask(),
    onReviewOnly: () => ask({ reviewOnly: true }),
    onConfirm: confirm,
    onKeep() {
      say((now) => ({ ...now, open: false }));
      forget();
    },
  };
}
export type FamilyEndingView = ReturnType<typeof useFamilyEnding>;
