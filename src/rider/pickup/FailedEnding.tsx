import { useSyncExternalStore } from 'react';
import { createShared } from '../../core/bus';
import type { Job } from '../../core/records/trip';
import type { ActionState } from '../../core/useAction';
import { Notice } from '../../ui/base/Notice';
import { ButtonPair, PickupButton } from '../../ui/kits/pickupKit';

const texts = {
  report:
    'Your report of a wrong car or driver didn’t go through. Nothing was reported or cancelled. If something is wrong, get help now.',
  cancellation: 'Your cancellation didn’t go through. Nothing was cancelled.',
};

type Ride = Pick<Job, 'id' | 'driver_user_id' | 'job_status'>;
/** When the driver changes or the ride begins, the page closes on which the rider would read of the failure. */
const standing = (job: Ride) => `${job.driver_user_id} ${job.job_status === 'IN_PROGRESS'}`;

/** The last report or cancellation that failed, and the driver and stage of the ride when it was sent. */
const failed = createShared<{ ride: string; stood: string; what: keyof typeof texts } | null>(null);

/** Runs a report or a cancellation. If it fails as the ride begins, the ride's screen has to say so. */
export const runEnding =
  (job: Ride, what: keyof typeof texts, run: ActionState['run']): ActionState['run'] =>
  (act) =>
    run(() => {
      failed.set(null);
      return act().catch((error) => {
        failed.set({ ride: job.id, stood: standing(job), what });
        throw error;
      });
    });

/** On the page that has come instead: says that the rider's report or cancellation failed. */
export function FailedEnding({ job, onHelp }: { job: Ride; onHelp: () => void }) {
  const last = useSyncExternalStore(failed.subscribe, failed.get);
  const isNews = last?.ride === job.id && last.stood !== standing(job) && job.job_status !== 'CANCELLED';
  return isNews ? (
    <FailedEndingView what={last.what} onClose={() => failed.set(null)} onHelp={onHelp} />
  ) : null;
}

type ViewProps = { what: keyof typeof texts; onClose: () => void; onHelp: () => void };
export const FailedEndingView = ({ what, onClose, onHelp }: ViewProps) => (
  <Notice mood="bad" text={texts[what]}>
    <ButtonPair>
      <PickupButton title="Got it" final onPress={onClose} />
      <PickupButton title="Get help" onPress={onHelp} />
    </ButtonPair>
  </Notice>
);
