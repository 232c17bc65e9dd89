import { useState } from 'react';
import { SelectField } from '../../../ui/SelectField';
import { InfoBox, PickerModal, ReviewerNote } from '../kit';
import type { OnboardingState } from '../onboardingState';
import { noteInStep } from '../reviewNotes';
import { SaveButton } from '../SaveButton';
import { ScreenShell } from '../ScreenShell';
import { useFields } from '../useFields';
import { useStep } from '../useStep';
import type { DocumentStepProps } from './stepProps';
import { UploadPanel } from './UploadPanel';
import { useStepFile } from './useStepFile';

const labels = [
  { value: 'LICENCE', label: 'Operating Licence' },
  { value: 'RECEIPT', label: 'Operating Licence Receipt' },
] as const;
type Label = (typeof labels)[number]['value'];

const documentIn = ({ checklist }: OnboardingState) => checklist?.operating_licence_or_receipt;

function documentForm(state: OnboardingState): { label: Label } {
  const saved = documentIn(state)?.document;
  return { label: saved?.submission_label === 'RECEIPT' ? 'RECEIPT' : 'LICENCE' };
}

/** The licence to carry passengers, or the proof that it was applied for. */
export function OperatingScreen({ api, state, onBack, onDone }: DocumentStepProps) {
  const [picking, setPicking] = useState(false);
  const step = useStep(api, 'OPERATING');
  const { held, form, change, current } = useFields(api, step, state, documentForm);
  const item = documentIn(held);
  const saved = item?.document;
  const { sendDocument, run } = step;
  const { file, panel, overlays } = useStepFile(api, step, {
    saved,
    captureTitle: 'Capture operating licence or receipt',
  });

  const save = () =>
    run(async () => {
      const now = await current();
      if (!now) return;
      // Another phone may have replaced it.
      const sent = documentIn(now)?.document;
      const details = { submission_label: form.label };
      if (file) await sendDocument('DRIVER_DOCUMENT', 'OPERATING_LICENCE', file, details);
      else if (sent?.id)
        await api.request(`/v1/driver/onboarding/documents/${sent.id}/metadata`, 'PATCH', details);
      await onDone();
    });

  const ahead = file || saved ? 'Save document' : 'Skip for now';
  return (
    <ScreenShell
      title="Operating Licence or Receipt"
      subtitle="Identify the document you are submitting."
      onBack={onBack}
      error={step.error}
      saving={step.saving}
      footer={<SaveButton step={step} title={ahead} onPress={() => void save()} />}
    >
      <ReviewerNote note={noteInStep(item)} />
      <InfoBox>
        This document is optional during onboarding. A receipt stays labelled as a receipt and is not treated
        as an approved operating licence.
      </InfoBox>
      <SelectField
        label="Document submitted"
        value={labels.find(({ value }) => value === form.label)?.label ?? ''}
        placeholder="Choose document type"
        onPress={() => setPicking(true)}
      />
      <UploadPanel {...panel} />
      <PickerModal
        visible={picking}
        title="Document submitted"
        values={labels}
        selected={form.label}
        onClose={() => setPicking(false)}
        onSelect={(label) => change({ label })}
      />
      {overlays}
    </ScreenShell>
  );
}
