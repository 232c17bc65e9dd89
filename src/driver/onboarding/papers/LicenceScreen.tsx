import { displayDate, parseDate } from '../../../core/typedDate';
import { DateField, FormField, ReviewerNote } from '../kit';
import type { OnboardingState } from '../onboardingState';
import { noteInStep } from '../reviewNotes';
import { SaveButton } from '../SaveButton';
import { ScreenShell } from '../ScreenShell';
import { useFields } from '../useFields';
import { useStep } from '../useStep';
import type { DocumentStepProps } from './stepProps';
import { UploadPanel } from './UploadPanel';
import { useStepFile } from './useStepFile';

const licenceForm = ({ driver }: OnboardingState) => ({
  licence: driver?.driver_licence_number ?? '',
  licenceExpiry: displayDate(driver?.driver_licence_expiry),
  permit: driver?.prdp_number ?? '',
  permitExpiry: displayDate(driver?.prdp_expiry),
});

/** The driver's licence card, with the permit to drive passengers that stands on it. */
export function LicenceScreen({ api, state, onBack, onDone }: DocumentStepProps) {
  const step = useStep(api, 'LICENCE');
  const { held, form, change, current } = useFields(api, step, state, licenceForm);
  const item = held.checklist?.driver_licence_prdp;
  const saved = item?.document;
  const { sendDocument, run, setError } = step;
  const { file, panel, overlays } = useStepFile(api, step, {
    saved,
    captureTitle: 'Capture Driver’s Licence',
    previewTitle: 'Licence preview',
  });

  function save() {
    const details = {
      driver_licence_number: form.licence.trim(),
      driver_licence_expiry: parseDate(form.licenceExpiry).iso,
      prdp_number: form.permit.trim(),
      prdp_expiry: parseDate(form.permitExpiry).iso,
    };
    if (Object.values(details).includes(''))
      return setError('Enter the licence number, licence expiry, PrDP number and PrDP expiry.');
    if (!file && !saved) return setError('Capture or upload the Driver’s Licence card before saving.');
    void run(async () => {
      if (!(await current())) return;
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
        value={form.licence}
        onChangeText={(licence) => change({ licence })}
      />
      <DateField
        label="Licence Expiry Date"
        value={form.licenceExpiry}
        onChange={(licenceExpiry) => change({ licenceExpiry })}
      />
      <FormField
        label="PrDP Number"
        placeholder="Enter PrDP number"
        autoCapitalize="characters"
        value={form.permit}
        onChangeText={(permit) => change({ permit })}
      />
      <DateField
        label="PrDP Expiry Date"
        value={form.permitExpiry}
        onChange={(permitExpiry) => change({ permitExpiry })}
      />
      {overlays}
    </ScreenShell>
  );
}
