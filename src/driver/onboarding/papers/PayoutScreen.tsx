import { useState } from 'react';
import { Txt } from '../../../ui/base/Txt';
import { ReviewerNote } from '../kit';
import type { OnboardingState } from '../onboardingState';
import { noteInStep } from '../reviewNotes';
import { SaveButton } from '../SaveButton';
import { ScreenShell } from '../ScreenShell';
import { isSentBack, statusLabel } from '../steps';
import { useFields } from '../useFields';
import { useStep } from '../useStep';
import { Accordion } from './Accordion';
import { AccountSection, BillingSection, IssuerSection } from './PayoutSections';
import {
  type PayoutForm,
  payoutBody,
  payoutForm,
  payoutProblem,
  type Section,
  sectionAfter,
} from './payoutDetails';
import type { DocumentStepProps } from './stepProps';
import { UploadPanel } from './UploadPanel';
import { useStepFile } from './useStepFile';

const proofIn = ({ documents }: OnboardingState) =>
  documents?.find(({ document_type }) => document_type === 'PROOF_OF_RESIDENCE');

/** Who writes the driver's invoices, and where the driver's money goes. */
export function PayoutScreen({ api, state, onBack, onDone }: DocumentStepProps) {
  const [edited, setEdited] = useState(false);
  const [section, setSection] = useState<Section>(isSentBack(proofIn(state)) ? 'issuer' : 'billing');
  const step = useStep(api, 'PAYOUT');
  const { sendDocument, run, setError } = step;
  const fields = useFields(api, step, state, payoutForm, ['account', 'bank', 'branch', 'accountType']);
  const { form, held } = fields;
  const { payout_account: account, computed } = held;
  const saved = proofIn(held);
  const sentBack = isSentBack(saved);
  const { file, panel, overlays } = useStepFile(api, step, {
    saved,
    captureTitle: 'Capture proof of address',
  });

  const change = (changed: Partial<PayoutForm>) => {
    setEdited(true);
    fields.change(changed);
  };

  function saveAndContinue() {
    if (computed?.payout_complete && !edited && !file) return void run(onDone);
    const problem = payoutProblem(form, {
      proof: Boolean(file || (saved && !sentBack)),
      account: Boolean(account?.id),
    });
    if (problem) {
      setSection(problem.section);
      return setError(problem.text);
    }
    void run(async () => {
      const now = await fields.current();
      if (!now) return;
      const sent = file && (await sendDocument('DRIVER_DOCUMENT', 'PROOF_OF_RESIDENCE', file));
      const { id = null } = Object(sent ? sent.document : proofIn(now));
      await api.request('/v1/driver/onboarding/payout-invoicing', 'PUT', payoutBody(form, id));
      await onDone();
    });
  }

  const headOf = (of: Section) => ({
    open: section === of,
    onPress: () => setSection(section === of ? sectionAfter[of] : of),
  });
  const waits = saved && !file && !sentBack && statusLabel(saved.status) !== 'Approved';
  return (
    <ScreenShell
      title="Payout & Invoicing Settings"
      subtitle="Add your invoice issuer and payout details."
      onBack={onBack}
      error={step.error}
      saving={step.saving}
      footer={<SaveButton step={step} title="Next: Safety Briefing" onPress={saveAndContinue} />}
    >
      <Accordion title="Billing Information" badge="Optional" {...headOf('billing')}>
        <BillingSection form={form} onChange={change} />
      </Accordion>
      <Accordion title="Invoice Issuer Information" badge="Required" {...headOf('issuer')}>
        <IssuerSection form={form} onChange={change}>
          <ReviewerNote note={noteInStep(saved && { ...saved, document: saved })} />
          <UploadPanel {...panel} title="Proof of address (required)" />
          {waits ? (
            <Txt as="small" muted>
              Uploaded · Not yet reviewed
            </Txt>
          ) : null}
        </IssuerSection>
      </Accordion>
      <Accordion title="Payout Account Details" badge="Required" {...headOf('payout')}>
        <AccountSection form={form} onChange={change} savedEnd={account?.account_number_last4} />
      </Accordion>
      <Txt as="small" muted center>
        Saved details are retained when sections collapse.
      </Txt>
      {overlays}
    </ScreenShell>
  );
}
