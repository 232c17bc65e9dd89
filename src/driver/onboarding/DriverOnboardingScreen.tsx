import type { ApiClient } from '../../core/apiClient';
import { Loading } from '../../ui/Loading';
import { useBack } from '../../ui/layers/useBack';
import { Curtain } from '../../ui/page/Curtain';
import { AccountCorrectionScreen } from './AccountCorrectionScreen';
import { ApplicationSummaryScreen } from './ApplicationSummaryScreen';
import { ComplianceScreen } from './ComplianceScreen';
import { SecondaryButton } from './kit';
import type { OnboardingState } from './onboardingState';
import { BackgroundScreen } from './papers/BackgroundScreen';
import { IdentityScreen } from './papers/IdentityScreen';
import { InspectionScreen } from './papers/InspectionScreen';
import { LicenceScreen } from './papers/LicenceScreen';
import { OperatingScreen } from './papers/OperatingScreen';
import { PayoutScreen } from './papers/PayoutScreen';
import { SimpleVehicleDocumentScreen } from './papers/SimpleVehicleDocumentScreen';
import { VehicleScreen } from './papers/VehicleScreen';
import { ReviewStatusScreen } from './ReviewStatusScreen';
import { LogOutContext, ScreenShell } from './ScreenShell';
import { AssessmentScreen } from './training/AssessmentScreen';
import { BriefingScreen } from './training/BriefingScreen';
import { type Application, useApplication } from './useApplication';

type Props = {
  api: ApiClient;
  initialState?: OnboardingState | null;
  /** Checks the account again, and leads an active driver out of here. */
  onRefreshAccount: () => Promise<void>;
  onSignOut?: () => void;
};

/** What a signed-in driver sees in place of the driver's home until the account is active. */
export function DriverOnboardingScreen({ initialState, ...props }: Props) {
  const application = useApplication(props.api, initialState);
  const { step, turn, state, reviewCard, loading, error, open, goBack, tryAgain } = application;

  useBack(() => {
    if (loading || error || !state) return false;
    if (step === 'REVIEW' || step === 'ASSESSMENT') return false;
    if (step === 'BRIEFING') return reviewCard !== null;
    if (step !== 'SUMMARY') return goBack();
    open('ASSESSMENT');
  });

  if (loading) return <Loading text="Opening your Driver application…" />;
  if (error || !state)
    return (
      <ScreenShell
        title="Driver application"
        error={error || 'Your application could not be opened.'}
        footer={
          <>
            <SecondaryButton title="Try again" onPress={tryAgain} />
            {props.onSignOut ? <SecondaryButton title="Log out" onPress={props.onSignOut} /> : null}
          </>
        }
      />
    );
  return (
    <LogOutContext value={props.onSignOut}>
      {/* A step that is opened again begins anew. */}
      <Step key={turn} {...props} state={state} application={application} />
      <Curtain />
    </LogOutContext>
  );
}

type StepProps = Omit<Props, 'initialState'> & { state: OnboardingState; application: Application };

function Step({ api, state, application, onRefreshAccount, onSignOut }: StepProps) {
  const { step, reviewCard, reviewSeconds, open, refreshState, goOn, goBack } = application;
  const document = { api, state, onBack: goBack, onDone: goOn };
  const then = async (next: typeof step) => {
    await refreshState();
    open(next);
  };

  switch (step) {
    case 'ACCOUNT':
      return <AccountCorrectionScreen {...document} onSignOut={onSignOut} />;
    case 'COMPLIANCE':
      return <ComplianceScreen state={state} onOpen={open} onNext={() => open('PAYOUT')} onBack={goBack} />;
    case 'IDENTITY':
      return <IdentityScreen {...document} />;
    case 'LICENCE':
      return <LicenceScreen {...document} />;
    case 'BACKGROUND':
      return <BackgroundScreen {...document} />;
    case 'VEHICLE':
      return <VehicleScreen {...document} />;
    case 'OPERATING':
      return <OperatingScreen {...document} />;
    case 'INSPECTION':
      return <InspectionScreen {...document} />;
    case 'INSURANCE':
      return (
        <SimpleVehicleDocumentScreen
          {...document}
          type="INSURANCE"
          title="Commercial E-Hailing Insurance"
          subtitle="Upload your commercial e-hailing insurance document."
          optional
        />
      );
    case 'PAYOUT':
      return <PayoutScreen {...document} />;
    case 'BRIEFING':
      return (
        <BriefingScreen
          api={api}
          state={state}
          reviewCard={reviewCard}
          reviewSeconds={reviewSeconds}
          onBack={() => open(state.computed?.payout_complete ? 'PAYOUT' : 'COMPLIANCE')}
          onStateRefresh={refreshState}
          onStartAssessment={() => open('ASSESSMENT', { reviewCard: null, reviewSeconds: 0 })}
        />
      );
    case 'ASSESSMENT':
      return (
        <AssessmentScreen
          api={api}
          onBack={() => open('BRIEFING')}
          onReview={(card, seconds) => open('BRIEFING', { reviewCard: card, reviewSeconds: seconds })}
          onPassed={() => then('SUMMARY')}
        />
      );
    case 'SUMMARY':
      return (
        <ApplicationSummaryScreen
          api={api}
          onBack={() => open('ASSESSMENT')}
          onSubmitted={() => then('REVIEW')}
          onCorrections={() => then('COMPLIANCE')}
          onOpen={open}
        />
      );
    case 'REVIEW':
      return (
        <ReviewStatusScreen
          state={state}
          onRefresh={async () => {
            await refreshState({ jump: true });
            await onRefreshAccount();
          }}
          onCorrections={() => open('COMPLIANCE')}
          onOpen={open}
          onSignOut={onSignOut}
        />
      );
  }
}
