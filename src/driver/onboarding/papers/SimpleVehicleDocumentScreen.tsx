import { InfoBox, ReviewerNote } from '../kit';
import { noteInStep } from '../reviewNotes';
import { SaveButton } from '../SaveButton';
import { ScreenShell } from '../ScreenShell';
import { useStep } from '../useStep';
import type { DocumentStepProps } from './stepProps';
import { UploadPanel } from './UploadPanel';
import { useStepFile } from './useStepFile';

type Props = DocumentStepProps & { type: string; title: string; subtitle: string; optional?: boolean };

const needsVehicle = 'Save your vehicle specifications first.';

/** A document of the vehicle that says everything itself. */
export function SimpleVehicleDocumentScreen({ api, state, onBack, onDone, type, optional, ...texts }: Props) {
  const saved = state.vehicle_documents?.find(({ document_type }) => document_type === type);
  const step = useStep(api, 'INSURANCE');
  const { sendDocument, run, setError } = step;
  const { file, panel, overlays } = useStepFile(api, step, {
    saved,
    captureTitle: `Capture ${texts.title}`,
  });
  const skips = Boolean(optional && !file && !saved);

  function save() {
    const vehicle = state.vehicle?.id;
    if (!file && !saved && !optional) return setError('Capture or upload the document before saving.');
    if (file && !vehicle) return setError(needsVehicle);
    void run(async () => {
      if (file && vehicle) await sendDocument('VEHICLE_DOCUMENT', type, file, { vehicle_id: vehicle });
      await onDone();
    });
  }

  const ahead = skips ? 'Skip for now' : 'Save document';
  return (
    <ScreenShell
      {...texts}
      onBack={onBack}
      error={step.error}
      saving={step.saving}
      footer={<SaveButton step={step} title={ahead} onPress={save} />}
    >
      {state.vehicle?.id ? null : <InfoBox>{needsVehicle}</InfoBox>}
      <ReviewerNote note={noteInStep(saved && { ...saved, document: saved })} />
      {optional ? (
        <InfoBox>
          This document is optional during onboarding. You can add it now or return to it later.
        </InfoBox>
      ) : null}
      <UploadPanel {...panel} />
      {overlays}
    </ScreenShell>
  );
}
