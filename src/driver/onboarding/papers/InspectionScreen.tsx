import { View } from 'react-native';
import { displayDate, parseDate } from '../../../core/typedDate';
import { Radio } from '../../../ui/Check';
import { DateField, InfoBox, ReviewerNote } from '../kit';
import type { OnboardingState } from '../onboardingState';
import { noteInStep } from '../reviewNotes';
import { SaveButton } from '../SaveButton';
import { ScreenShell } from '../ScreenShell';
import { useFields } from '../useFields';
import { useStep } from '../useStep';
import type { DocumentStepProps } from './stepProps';
import { UploadPanel } from './UploadPanel';
import { useStepFile } from './useStepFile';

const renewed = 'DEKRA_MULTI_POINT_CHECK';
const types = [
  { value: renewed, label: 'DEKRA Multi Point Check' },
  { value: 'DEKRA_SHUTTLE_VEHICLE_INSPECTION', label: 'DEKRA Shuttle Vehicle Inspection' },
] as const;

const needsVehicle = 'Save your vehicle specifications before adding the inspection.';

const reportIn = ({ checklist }: OnboardingState) => checklist?.vehicle_safety_roadworthy;

function reportForm(state: OnboardingState) {
  const saved = reportIn(state)?.document;
  return { type: saved?.inspection_type || renewed, issued: displayDate(saved?.issued_at) };
}

/** The report on the safety of the vehicle. */
export function InspectionScreen({ api, state, onBack, onDone }: DocumentStepProps) {
  const step = useStep(api, 'INSPECTION');
  const { held, form, change, current } = useFields(api, step, state, reportForm);
  const item = reportIn(held);
  const saved = item?.document;
  const { type, issued } = form;
  const { sendDocument, run, setError } = step;
  const { file, panel, overlays } = useStepFile(api, step, {
    saved,
    captureTitle: 'Capture safety inspection',
  });

  function save() {
    const vehicle = held.vehicle?.id;
    const details = { inspection_type: type, issued_at: parseDate(issued).iso };
    if (!details.issued_at) return setError('Enter the inspection issue date.');
    if (!file && !saved) return setError('Capture or upload the inspection document.');
    if (!vehicle) return setError(needsVehicle);
    void run(async () => {
      const now = await current();
      if (!now) return;
      // Another phone may have replaced it.
      const sent = reportIn(now)?.document;
      if (file) {
        const more = { vehicle_id: vehicle, ...details };
        await sendDocument('VEHICLE_DOCUMENT', 'DEKRA_REPORT', file, more);
      } else if (sent?.id)
        await api.request(`/v1/driver/onboarding/vehicle-documents/${sent.id}/metadata`, 'PATCH', details);
      await onDone();
    });
  }

  return (
    <ScreenShell
      title="Vehicle Safety / Roadworthy"
      subtitle="Choose your inspection document."
      onBack={onBack}
      error={step.error}
      saving={step.saving}
      footer={<SaveButton step={step} title="Save document" onPress={save} />}
    >
      {held.vehicle?.id ? null : <InfoBox>{needsVehicle}</InfoBox>}
      <ReviewerNote note={noteInStep(item)} />
      <View role="radiogroup" aria-label="Inspection document">
        {types.map(({ value, label }) => (
          <Radio key={value} label={label} value={type === value} onChange={() => change({ type: value })} />
        ))}
      </View>
      <UploadPanel {...panel} />
      <DateField label="Issue date" value={issued} onChange={(date) => change({ issued: date })} />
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
