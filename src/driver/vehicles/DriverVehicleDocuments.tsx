import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { useOutcome } from '../../core/outcomes';
import { useSent } from '../../core/sending/lostAnswer';
import { usePolling } from '../../core/usePolling';
import { Layer } from '../../ui/layers/Layer';
import { useAsk } from '../../ui/layers/useAsk';
import { usePreview } from '../files/PreviewModal';
import { useFiles } from '../files/useFiles';
import { currentDocument, type Requirement } from './requirements';
import { VehicleDocumentsView, VehicleSubmittedView } from './VehicleDocumentsView';
import { VehicleUpload } from './VehicleUpload';
import { vehicleError, vehiclesTitle } from './vehicleError';
import { type PortalVehicle, readVehicleReview, reviewPath, type VehicleReview } from './vehicleRecords';

type Props = {
  api: ApiClient;
  vehicle: PortalVehicle;
  /** Back to the list, with what is said there. */
  onList: (said: string) => void;
  onSubmitted: () => void;
};

type Selected = { requirement: Requirement; start: 'camera' | 'files'; before?: string };

export function DriverVehicleDocuments({ api, vehicle, onList, onSubmitted }: Props) {
  const user = api.session?.user.id ?? '';
  const review = usePolling(() => readVehicleReview(api, vehicle.id), `${user}:${vehicle.id}`, 30_000);
  const { files, busy, error, run, setError } = useFiles(api, vehicleError, vehiclesTitle);
  const [selected, setSelected] = useState<Selected | null>(null);
  /** What was known of the last submission when this one was sent. */
  const { lost, send, look } = useSent<{ before: string }>(run);
  const [submitted, setSubmitted] = useState(false);
  const say = useOutcome(vehiclesTitle);
  const ask = useAsk();
  const { showStored, previewModal } = usePreview(
    api,
    files,
    'Vehicle document',
    (failure) => setError(vehicleError(failure)),
    'VEHICLE_DOCUMENT',
  );

  function done() {
    setSubmitted(true);
    say('Your vehicle documents were submitted for review.');
    onSubmitted();
    void review.refresh();
  }

  async function submit() {
    const answer = await ask({
      title: 'Submit your vehicle documents?',
      text: 'Once submitted, Vuro will review your documents and vehicle information. You will be notified when your review is complete or if any updates are required.',
      answers: [
        { id: 'submit', title: 'Submit for Review', final: true },
        { id: 'cancel', title: 'Cancel' },
      ],
    });
    if (answer !== 'submit') return;
    await send({ before: submissionOf(review.peek().data) }, async () => {
      const { confirmed } = await api.request(`${reviewPath(vehicle.id)}/submit`, 'POST', {});
      if (confirmed !== true) throw new Error('SUBMISSION_UNCONFIRMED');
      done();
    });
  }

  const check = () =>
    look(async ({ before }) => {
      const now = await review.refresh();
      if (!now) throw new ApiError('CONNECTION_INTERRUPTED');
      if (submissionOf(now) !== before) return done();
      setError('Review your updated documents before retrying an uncertain submission.');
    });

  if (submitted) return <VehicleSubmittedView vehicle={vehicle} onList={() => onList('')} />;
  return (
    <>
      <VehicleDocumentsView
        vehicle={vehicle}
        review={review.data}
        failed={Boolean(review.error)}
        owner={vehicle.owner_user_id === user}
        busy={busy}
        uncertain={lost !== null}
        error={error}
        onRetry={() => void review.refresh()}
        onCheck={() => void check()}
        onView={(document) => void showStored(document)}
        onUpload={(requirement, start) => {
          setError('');
          const before = currentDocument(requirement, review.data?.documents ?? [])?.id;
          setSelected({ requirement, start, before });
        }}
        onSubmit={() => void submit()}
        onDraft={() => onList(review.data?.last_submission ? savedPapers : `${savedPapers} ${toSubmit}`)}
      />
      {selected ? (
        <Layer label="Upload document">
          <VehicleUpload
            api={api}
            vehicleId={vehicle.id}
            requirement={selected.requirement}
            start={selected.start}
            onCheck={async (isSent) => {
              const now = await review.refresh();
              const newest = now && currentDocument(selected.requirement, now.documents);
              return now ? newest !== undefined && newest.id !== selected.before && isSent(newest) : null;
            }}
            onUploaded={async () => {
              await review.refresh();
              setSelected(null);
            }}
            onClose={() => {
              setSelected(null);
              // A document whose answer got lost may be in the list by now.
              void review.refresh();
            }}
          />
        </Layer>
      ) : null}
      {previewModal}
    </>
  );
}

const savedPapers = 'Your uploaded documents are saved.';
const toSubmit = 'Submit them when all requirements are ready.';

const submissionOf = (review: VehicleReview | undefined) => JSON.stringify(review?.last_submission ?? null);
