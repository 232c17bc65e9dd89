import { type Dispatch, type SetStateAction, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import type { ActionState } from '../../core/useAction';
import { useClockValue } from '../../core/useClock';
import { type Reason, reasonIsComplete, terminationReasons } from './reasons';
import {
  confirmTermination,
  endsEarly,
  previewTermination,
  type TerminationPreview,
  type TripRole,
} from './termination';

/** What somebody has filled in so far about why the ride should end. */
export const nothingSaid = { open: false, reason: '', note: '' };
export type Said = readonly [typeof nothingSaid, Dispatch<SetStateAction<typeof nothingSaid>>];

export type TerminationCardProps = {
  api: ApiClient;
  job: Job;
  role: TripRole;
  /** The host's: it runs one thing at a time and shows what failed. */
  action: ActionState;
  /** Awaited after every confirmation; `released` when the ride is no longer the driver's. */
  onDone: (outcome: { released: boolean }) => Promise<unknown>;
  statusStale?: boolean;
  /** From a page that keeps what was filled in while the ride moves on. The price has to be asked for again then. */
  said?: Said;
};

/** What both faces of the card draw and report. */
export type TerminationView = {
  job: Pick<Job, 'payment_method'>;
  /** The ride runs: it is ended before its destination rather than cancelled. */
  early: boolean;
  open: boolean;
  reason: string;
  note: string;
  preview: TerminationPreview | null;
  expired: boolean;
  /** What was previewed may be confirmed, as far as the phone knows. */
  canConfirm: boolean;
  /** The price is being asked for. */
  reviewing: boolean;
  blocked: boolean;
  ready: boolean;
  reasons: readonly Reason[];
  onOpen: () => void;
  onReason: (code: string) => void;
  onNote: (text: string) => void;
  onReview: () => void;
  onReviewOnly: () => void;
  onConfirm: () => void;
  onBackToReasons: () => void;
  onKeep: () => void;
};

export function useTermination(props: TerminationCardProps): TerminationView {
  const { api, job, role, action, onDone, statusStale = false } = props;
  const early = endsEarly(job);
  const own = useState(nothingSaid);
  const [{ open, reason, note }, say] = props.said ?? own;
  const [preview, setPreview] = useState<TerminationPreview | null>(null);
  const expired = useClockValue((now) => Boolean(preview?.ending && preview.until <= now));

  const given = { reason_code: reason, reason: note.trim() };
  const review = ({ reviewOnly = false } = {}) =>
    void action.run(async () => {
      setPreview(null);
      setPreview(await previewTermination(api, job, role, given, reviewOnly));
    });
  const confirm = () =>
    void action.run(async () => {
      if (!preview) return;
      const outcome = await confirmTermination(api, job, role, given, preview).then(
        (released) => ({ released, error: null }),
        (error: unknown) => ({ released: false, error }),
      );
      setPreview(null);
      if (!outcome.error) say(nothingSaid);
      await onDone(outcome);
      if (outcome.error) throw outcome.error;
    });

  return {
    job,
    early,
    open,
    reason,
    note,
    preview,
    expired,
    canConfirm: preview?.cancellation ? preview.cancellation.can_cancel === true : !expired,
    reviewing: action.busy && !preview,
    blocked: action.busy || statusStale,
    ready: reasonIsComplete(reason, note),
    reasons: terminationReasons(early, role),
    onOpen: () => say((now) => ({ ...now, open: true })),
    onReason: (code) => {
      say((now) => ({ ...now, reason: code }));
      setPreview(null);
    },
    onNote: (text) => {
      say((now) => ({ ...now, note: text }));
      setPreview(null);
    },
    onReview: () => review(),
    onReviewOnly: () => review({ reviewOnly: true }),
    onConfirm: confirm,
    onBackToReasons: () => setPreview(null),
    onKeep: () => {
      say((now) => ({ ...now, open: false }));
      setPreview(null);
    },
  };
}
