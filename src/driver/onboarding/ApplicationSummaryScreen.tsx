import type { ApiClient } from '../../core/apiClient';
import { Notice } from '../../ui/base/Notice';
import { Loading } from '../../ui/Loading';
import { AccountDetails } from './AccountDetails';
import { type ApplicationSummary, applicationSummary } from './applicationSummary';
import { itemName } from './checklist';
import { corrections } from './corrections';
import { useStepAction } from './friendlyError';
import { InfoBox, PrimaryButton, SecondaryButton, SummaryCard, SummaryLine } from './kit';
import { onboardingState } from './onboardingState';
import { RequestedChanges } from './RequestedChanges';
import { ScreenShell } from './ScreenShell';
import { isSubmitted, type OnboardingStep, statusLabel } from './steps';
import { useLoad } from './useLoad';

type Props = {
  api: ApiClient;
  onBack: () => void;
  onSubmitted: () => Promise<void>;
  /** Leads to the checklist as it is by now. */
  onCorrections: () => Promise<void>;
  onOpen: (step: OnboardingStep) => void;
};

/** The whole application, to be looked over before people review it. */
export function ApplicationSummaryScreen({ api, onBack, onSubmitted, onCorrections, onOpen }: Props) {
  const { data, reload, ...loading } = useLoad(async () =>
    applicationSummary(await api.request('/v1/driver/onboarding/application-summary')),
  );
  const { busy, error, run } = useStepAction();

  const wasSubmitted = () =>
    api.request('/v1/driver/onboarding/state').then(
      (answer) => isSubmitted(onboardingState(answer)),
      () => false,
    );

  const submit = () =>
    run(async () => {
      await api.request('/v1/driver/onboarding/submit', 'POST', {}).catch(async (failure) => {
        // Something was sent back since the summary was read.
        if (failure.code === 'DRIVER_APPLICATION_INCOMPLETE') reload();
        // It may have arrived all the same.
        if (!failure.uncertain || !(await wasSubmitted())) throw failure;
      });
      await onSubmitted();
    });

  return (
    <ApplicationSummaryView
      application={data}
      busy={busy}
      error={error || loading.error}
      onBack={onBack}
      onLoad={reload}
      onSubmit={() => void submit()}
      onCorrect={() => void run(onCorrections)}
      onOpen={onOpen}
    />
  );
}

type ViewProps = {
  application: ApplicationSummary | null;
  busy: boolean;
  error: string;
  onBack: () => void;
  onLoad: () => void;
  onSubmit: () => void;
  onCorrect: () => void;
  onOpen: (step: OnboardingStep) => void;
};

export function ApplicationSummaryView({ application, busy, error, ...press }: ViewProps) {
  const page = {
    title: 'Review Your Application',
    subtitle: 'Check your information before submitting for manual review.',
    onBack: press.onBack,
    error,
  };
  if (!application)
    return (
      <ScreenShell
        {...page}
        footer={error ? <SecondaryButton title="Try again" onPress={press.onLoad} /> : null}
      >
        {error ? null : <Loading text="Loading your application…" />}
      </ScreenShell>
    );
  const { can_submit, summary } = application;
  const { payout_account: payout, computed } = summary ?? {};
  const changes = corrections(summary ?? {});
  return (
    <ScreenShell
      {...page}
      readOnly
      footer={
        <>
          <PrimaryButton
            title={busy && can_submit ? 'Submitting…' : 'Submit Application'}
            busy={busy}
            disabled={!can_submit}
            final
            onPress={press.onSubmit}
          />
          {can_submit ? null : (
            <SecondaryButton title="Go to the checklist" disabled={busy} onPress={press.onCorrect} />
          )}
        </>
      }
    >
      <RequestedChanges changes={changes} onOpen={press.onOpen} />
      {can_submit || changes.length > 0 ? null : (
        <Notice mood="warn" icon="alert" text="Something is still missing. The checklist leads to it." />
      )}
      <AccountDetails
        profile={summary?.profile}
        city={summary?.onboarding_profile?.primary_operating_city_label}
      />
      <SummaryCard title="Compliance documents">
        {Object.entries(summary?.checklist ?? {}).map(([id, item]) => (
          <SummaryLine
            key={id}
            label={itemName(id)}
            value={`${statusLabel(item?.status)}${item?.required === false ? ' · Optional' : ''}`}
          />
        ))}
      </SummaryCard>
      <SummaryCard title="Payout">
        <SummaryLine label="Bank" value={payout?.bank_name} />
        <SummaryLine label="Account recipient" value={payout?.account_holder_name} />
        <SummaryLine
          label="Account"
          value={payout?.account_number_last4 ? `•••• ${payout.account_number_last4}` : ''}
        />
      </SummaryCard>
      <SummaryCard title="Safety">
        <SummaryLine label="Briefing" value={computed?.briefing_complete ? 'Complete' : 'Incomplete'} />
        <SummaryLine
          label="Assessment"
          value={computed?.assessment_complete ? 'Passed · 6 of 6' : 'Incomplete'}
        />
      </SummaryCard>
      <InfoBox>
        Submitting sends your application for manual review. It does not grant permission to drive.
      </InfoBox>
    </ScreenShell>
  );
}
