import { useState } from 'react';
import { SelectField } from '../../../ui/SelectField';
import { useStepAction } from '../friendlyError';
import { FormField, PickerModal, PrimaryButton, ReviewerNote } from '../kit';
import { noteInStep } from '../reviewNotes';
import { ScreenShell } from '../ScreenShell';
import type { DocumentStepProps } from './stepProps';
import { UploadPanel } from './UploadPanel';
import { useStepFile, useUpload } from './useStepFile';

const providers = [
  { value: 'HURU', label: 'HURU' },
  { value: 'POSTNET', label: 'PostNet' },
] as const;

/** The report of the driver's criminal record. */
export function BackgroundScreen({ api, state, onBack, onDone }: DocumentStepProps) {
  const item = state.checklist?.background_check;
  const saved = item?.document;
  const [provider, setProvider] = useState(saved?.provider || 'HURU');
  const [reference, setReference] = useState(saved?.provider_reference ?? '');
  const [picking, setPicking] = useState(false);
  const { busy, error, run, setError } = useStepAction();
  const upload = useUpload(api);
  const { file, panel, overlays } = useStepFile({
    api,
    saved,
    captureTitle: 'Capture background-check document',
    previewTitle: 'Background report',
    onError: setError,
  });

  function save() {
    if (!file && !saved) return setError('Upload your HURU or PostNet background check report.');
    const details = { provider, provider_reference: reference.trim() || null };
    void run(async () => {
      if (file) await upload('DRIVER_DOCUMENT', 'CRIMINAL_SCREENING', file, details);
      else if (saved?.id)
        await api.request(`/v1/driver/onboarding/documents/${saved.id}/metadata`, 'PATCH', details);
      await onDone();
    });
  }

  return (
    <ScreenShell
      title="Background Check"
      subtitle="Upload your HURU or PostNet criminal-record report."
      onBack={onBack}
      error={error}
      saving={busy}
      footer={<PrimaryButton title={busy ? 'Saving…' : 'Save document'} busy={busy} onPress={save} />}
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
        onChangeText={setReference}
      />
      <UploadPanel {...panel} />
      <PickerModal
        visible={picking}
        title="Report provider"
        values={providers}
        selected={provider}
        onClose={() => setPicking(false)}
        onSelect={setProvider}
      />
      {overlays}
    </ScreenShell>
  );
}
