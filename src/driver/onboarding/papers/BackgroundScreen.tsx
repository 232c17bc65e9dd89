import { useState } from 'react';
import { SelectField } from '../../../ui/SelectField';
import { FormField, PickerModal, ReviewerNote } from '../kit';
import type { OnboardingState } from '../onboardingState';
import { noteInStep } from '../reviewNotes';
import { SaveButton } from '../SaveButton';
import { ScreenShell } from '../ScreenShell';
import { useFields } from '../useFields';
import { useStep } from '../useStep';
import type { DocumentStepProps } from './stepProps';
import { UploadPanel } from './UploadPanel';
import { useStepFile } from './useStepFile';

const providers = [
  { value: 'HURU', label: 'HURU' },
  { value: 'POSTNET', label: 'PostNet' },
] as const;

const reportIn = ({ checklist }: OnboardingState) => checklist?.background_check;

function reportForm(state: OnboardingState) {
  const saved = reportIn(state)?.document;
  return { provider: saved?.provider || 'HURU', reference: saved?.provider_reference ?? '' };
}

/** The report of the driver's criminal record. */
export function BackgroundScreen({ api, state, onBack, onDone }: DocumentStepProps) {
  const [picking, setPicking] = useState(false);
  const step = useStep(api, 'BACKGROUND');
  const { held, form, change, current } = useFields(api, step, state, reportForm);
  const item = reportIn(held);
  const saved = item?.document;
  const { provider, reference } = form;
  const { sendDocument, run, setError } = step;
  const { file, panel, overlays } = useStepFile(api, step, {
    saved,
    captureTitle: 'Capture background-check document',
    previewTitle: 'Background report',
  });

  function save() {
    if (!file && !saved) return setError('Upload your HURU or PostNet background check report.');
    const details = { provider, provider_reference: reference.trim() || null };
    void run(async () => {
      const now = await current();
      if (!now) return;
      // Another phone may have replaced it.
      const sent = reportIn(now)?.document;
      if (file) await sendDocument('DRIVER_DOCUMENT', 'CRIMINAL_SCREENING', file, details);
      else if (sent?.id)
        await api.request(`/v1/driver/onboarding/documents/${sent.id}/metadata`, 'PATCH', details);
      await onDone();
    });
  }

  return (
    <ScreenShell
      title="Background Check"
      subtitle="Upload your HURU or PostNet criminal-record report."
      onBack={onBack}
      error={step.error}
      saving={step.saving}
      footer={<SaveButton step={step} title="Save document" onPress={save} />}
    >
      <ReviewerNote note={noteInStep(item)} />
      <SelectField
        label="Report provider"
        value={provider}
        placeholder="Choose provider"
        onPress={() => setPicking(true)}
      />
      <FormField
        label="Report Reference (optional)"
        placeholder="Enter reference number"
        value={reference}
        onChangeText={(typed) => change({ reference: typed })}
      />
      <UploadPanel {...panel} />
      <PickerModal
        visible={picking}
        title="Report provider"
        values={providers}
        selected={provider}
        onClose={() => setPicking(false)}
        onSelect={(chosen) => change({ provider: chosen })}
      />
      {overlays}
    </ScreenShell>
  );
}
