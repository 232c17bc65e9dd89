import { View } from 'react-native';
import type { Looks } from '../../ui/look/Stage';
import { CameraCaptureView } from '../files/CameraCapture';
import { AccountCorrectionView } from './AccountCorrectionScreen';
import { ApplicationSummaryView } from './ApplicationSummaryScreen';
import { applicationSummary } from './applicationSummary';
import { ComplianceScreen } from './ComplianceScreen';
import { FormField, PrimaryButton, ReviewerNote } from './kit';
import { UploadPanel } from './papers/UploadPanel';
import { ReviewStatusView } from './ReviewStatusScreen';
import { SaveButton } from './SaveButton';
import { LogOutContext, ScreenShell } from './ScreenShell';
import { sampleApplication } from './sampleApplication';
import { AssessmentView } from './training/AssessmentScreen';
import { BriefingView } from './training/BriefingScreen';

const press = () => undefined;
const state = sampleApplication();
const file = { uri: 'x', fileName: 'capture-1798790400000-of-my-identity-card.jpg', mimeType: 'image/jpeg' };

const card = {
  card: 2,
  title: 'The right rider at the right place',
  body: 'Stop where it is lit and where you can drive on. Keep the doors locked until you know who stands beside the car.',
  highlight: 'Ask for the name, then for the PIN.”',
  reporting: ['Wrong person, or more people than seats: cancel and report it'],
};
const briefing = {
  card,
  number: 2,
  reviewing: false,
  seconds: 0,
  busy: false,
  error: '',
  loadError: '',
  onBack: press,
  onLoad: press,
  onPress: press,
};
const assessment = {
  question: {
    question: 2,
    text: 'Somebody gets in and says that the phone with the PIN is flat. What now?',
    answers: {
      A: 'You don’t start the trip without the PIN',
      B: 'You start, and ask for the PIN at the end',
      C: 'You try a few numbers yourself',
    },
  },
  chosen: 'A' as const,
  message: '',
  busy: false,
  error: '',
  choose: press,
  onStart: press,
  onSubmit: press,
  onBack: press,
};
const application = applicationSummary({
  can_submit: true,
  summary: { ...state, computed: { briefing_complete: true, assessment_complete: true } },
});
const summary = {
  application,
  busy: false,
  error: '',
  onBack: press,
  onLoad: press,
  onSubmit: press,
  onCorrect: press,
  onOpen: press,
};
const review = {
  busy: false,
  error: '',
  onRefresh: press,
  onCorrections: press,
  onOpen: press,
  onSignOut: press,
};
const camera = { title: 'Capture identity document', ready: true, busy: false, error: '' };
const asked = { onAsk: press, onTake: press, onClose: press };

export default {
  checklist: <ComplianceScreen state={state} onOpen={press} onNext={press} onBack={press} />,
  'checklist of a submitted application': (
    <LogOutContext value={press}>
      <ComplianceScreen
        state={sampleApplication({
          computed: { application_submitted: true },
          onboarding_profile: { selfie_review_note: 'Take off your sunglasses.' },
        })}
        onOpen={press}
        onNext={press}
        onBack={press}
      />
    </LogOutContext>
  ),
  'photo to replace': (
    <AccountCorrectionView
      state={{ ...state, onboarding_profile: { selfie_review_note: 'Take off your sunglasses.' } }}
      photo=""
      taken={false}
      busy={false}
      error=""
      onBack={press}
      onTake={press}
      onSave={press}
      onSignOut={press}
    />
  ),
  document: (
    <ScreenShell
      title="Identity Document / Passport"
      subtitle="Choose your document type, then capture or upload clear pages."
      onBack={press}
      error="We couldn’t save that file. Check your connection and try again."
      footer={<PrimaryButton title="Save document" onPress={press} />}
    >
      <ReviewerNote note="The picture is blurred." />
      <UploadPanel
        title="Document"
        file={file}
        helper="Preview your document before saving."
        onCapture={press}
        onUpload={press}
        onPreview={press}
        onRemove={press}
      />
      <UploadPanel file={null} error="Capture the document." onCapture={press} onUpload={press} />
      <FormField label="Registered Address" placeholder="Enter registered address" multiline />
    </ScreenShell>
  ),
  'document on its way': (
    <LogOutContext value={press}>
      <ScreenShell
        title="Background Check"
        onBack={press}
        saving
        footer={
          <SaveButton
            step={{
              preparing: false,
              due: 0,
              wait: press,
              waits: false,
              busy: true,
              saving: true,
              sent: 0.4,
            }}
            title="Save document"
            onPress={press}
          />
        }
      >
        <UploadPanel file={null} preparing onCapture={press} onUpload={press} />
      </ScreenShell>
    </LogOutContext>
  ),
  briefing: <BriefingView {...briefing} />,
  'card to read again': <BriefingView {...briefing} reviewing seconds={37} onBack={undefined} />,
  'briefing without a connection': (
    <BriefingView {...briefing} card={undefined} loadError="Your connection was interrupted." />
  ),
  question: <AssessmentView {...assessment} />,
  passed: <AssessmentView {...assessment} busy message="Safety assessment passed — 6 of 6 correct" />,
  summary: <ApplicationSummaryView {...summary} />,
  'summary of something incomplete': (
    <ApplicationSummaryView {...summary} application={{ ...application, can_submit: false }} />
  ),
  'changes requested': <ReviewStatusView {...review} state={state} />,
  'under review': <ReviewStatusView {...review} state={{ ...state, checklist: {} }} />,
  approved: <ReviewStatusView {...review} state={{ driver: { driver_status: 'ACTIVE' } }} />,
  suspended: <ReviewStatusView {...review} state={{ driver: { driver_status: 'SUSPENDED' } }} />,
  declined: (
    <ReviewStatusView
      {...review}
      state={{
        driver: {
          onboarding_status: 'REJECTED',
          onboarding_review_note: 'We can’t accept drivers in your city at the moment.',
        },
      }}
    />
  ),
  camera: (
    <CameraCaptureView {...camera} {...asked} permission={{ status: 'granted', canAsk: false }}>
      <View />
    </CameraCaptureView>
  ),
  'camera refused': (
    <CameraCaptureView
      {...camera}
      {...asked}
      ready={false}
      permission={{ status: 'denied', canAsk: false }}
    />
  ),
} satisfies Looks;
