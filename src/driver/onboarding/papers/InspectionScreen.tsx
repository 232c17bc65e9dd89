import { useState } from 'react';
import { View } from 'react-native';
import { displayDate, parseDate } from '../../../core/typedDate';
import { Radio } from '../../../ui/Check';
import { useStepAction } from '../friendlyError';
import { DateField, InfoBox, PrimaryButton, ReviewerNote } from '../kit';
import { noteInStep } from '../reviewNotes';
import { ScreenShell } from '../ScreenShell';
import type { DocumentStepProps } from './stepProps';
import { UploadPanel } from './UploadPanel';
import { useStepFile, useUpload } from './useStepFile';

const renewed = 'DEKRA_MULTI_POINT_CHECK';
const types = [
  { value: renewed, label: 'DEKRA Multi Point Check' },
  { value: 'DEKRA_SHUTTLE_VEHICLE_INSPECTION', label: 'DEKRA Shuttle Vehicle Inspection' },
] as const;

const needsVehicle = 'Save your vehicle specifications before adding the inspection.';

/** The report on the safety of the vehicle. */
export function InspectionScreen({ api, state, onBack, onDone }: DocumentStepProps) {
  const item = state.checklist?.vehicle_safety_roadworthy;
  const saved = item?.document;
  const [type, setType] = useState<string>(saved?.inspection_type || renewed);
  const [issued, setIssued] = useState(displayDate(saved?.issued_at));
  const { busy, error, run, setError } = useStepAction();
  const upload = useUpload(api);
  const { file, panel, overlays } = useStepFile({
    api,
    saved,
    captureTitle: 'Capture safety inspection',
    onError: setError,
  });

  function save() {
    const vehicle = state.vehicle?.id;
    const details = { inspection_type: type, issued_at: parseDate(issued).iso };
    if (!details.issued_at) return setError('Enter the inspection issue date.');
    if (!file && !saved) return setError('Capture or upload the inspection document.');
    if (!vehicle) return setError(needsVehicle);
    void run(async () => {
      if (file) await upload('VEHICLE_DOCUMENT', 'DEKRA_REPORT', file, { vehicle_id: vehicle, ...details });
      else if (saved?.id)
        await api.request(`/v1/driver/onboarding/vehicle-documents/${saved.id}/metadata`, 'PATCH', details);
      await onDone();
    });
  }

  return (
    <ScreenShell
      title="Vehicle Safety / Roadworthy"
      subtitle="Choose your inspection document."
      onBack={onBack}
      error={error}
      saving={busy}
      footer={<PrimaryButton title={busy ? 'Saving…' : 'Save document'} busy={busy} onPress={save} />}
    >
      {state.vehicle?.id ? null : <InfoBox>{needsVehicle}</InfoBox>}
      <ReviewerNote note={noteInStep(item)} />
      <View role="radiogroup" aria-label="Inspection document">
        {types.map(({ value, label }) => (
          <Radio key={value} label={label} value={type === value} onChange={() => setType(value)} />
        ))}
      </View>
      <UploadPanel {...panel} />
      <DateField label="Issue date" value={issued} onChange={setIssued} />
      <InfoBox>
        Vuro onboarding requirement: inspection issued within the configured onboarding period.
      </InfoBox>
      {type === renewed ? (
        <InfoBox>
          Multi Point Check renewal: 12 months from issue date unless the configured rule changes.
        </InfoBox>
      ) : null}
      {overlays}
    </ScreenShell>
  );
}
