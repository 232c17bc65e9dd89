import { useState } from 'react';
import { displayDate, parseDate } from '../../../core/typedDate';
import { DateField, FormField, ReviewerNote } from '../kit';
import { noteInStep } from '../reviewNotes';
import { SaveButton } from '../SaveButton';
import { ScreenShell } from '../ScreenShell';
import { useStep } from '../useStep';
import type { DocumentStepProps } from './stepProps';
import { UploadPanel } from './UploadPanel';
import { useStepFile } from './useStepFile';

/** The driver's licence card, with the permit to drive passengers that stands on it. */
export function LicenceScreen({ api, state, onBack, onDone }: DocumentStepProps) {
  const item = state.checklist?.driver_licence_prdp;
  const saved = item?.document;
  const { driver } = state;
  const [licence, setLicence] = useState(driver?.driver_licence_number ?? '');
  const [licenceExpiry, setLicenceExpiry] = useState(displayDate(driver?.driver_licence_expiry));
  const [permit, setPermit] = useState(driver?.prdp_number ?? '');
  const [permitExpiry, setPermitExpiry] = useState(displayDate(driver?.prdp_expiry));
  const step = useStep(api, 'LICENCE');
  const { sendDocument, run, setError } = step;
  const { file, panel, overlays } = useStepFile(api, step, {
    saved,
    captureTitle: 'Capture Driver’s Licence',
    previewTitle: 'Licence preview',
  });

  function save() {
    const details = {
      driver_licence_number: licence.trim(),
      driver_licence_expiry: parseDate(licenceExpiry).iso,
      prdp_number: permit.trim(),
      prdp_expiry: parseDate(permitExpiry).iso,
    };
    if (Object.values(details).includes(''))
      return setError('Enter the licence number, licence expiry, PrDP number and PrDP expiry.');
    if (!file && !saved) return setError('Capture or upload the Driver’s Licence card before saving.');
    void run(async () => {
      await api.request('/v1/driver/onboarding/licence-details', 'PUT', details);
      if (file) await sendDocument('DRIVER_DOCUMENT', 'DRIVER_LICENCE', file);
      await onDone();
    });
  }

  return (
    <ScreenShell
      title="Driver’s Licence"
      subtitle="Include your PrDP details."
      onBack={onBack}
      error={step.error}
      saving={step.saving}
      footer={<SaveButton step={step} title="Save details" onPress={save} />}
    >
      <ReviewerNote note={noteInStep(item)} />
      <UploadPanel {...panel} helper="Preview your document before saving." />
      <FormField
        label="Driver’s Licence Number"
        placeholder="Enter licence number"
        autoCapitalize="characters"
        value={licence}
        onChangeText={setLicence}
      />
      <DateField label="Licence Expiry Date" value={licenceExpiry} onChange={setLicenceExpiry} />
      <FormField
        label="PrDP Number"
        placeholder="Enter PrDP number"
        autoCapitalize="characters"
        value={permit}
        onChangeText={setPermit}
      />
      <DateField label="PrDP Expiry Date" value={permitExpiry} onChange={setPermitExpiry} />
      {overlays}
    </ScreenShell>
  );
}
