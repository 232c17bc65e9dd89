import type { ReactNode } from 'react';
import { ToneProvider } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import type { Looks } from '../../ui/look/Stage';
import { Page } from '../../ui/page/layout';
import { DeletionView } from './DeletionView';
import { DeviceView } from './DeviceView';
import { AboutPage } from './DriverAbout';
import { DriverLegalContent } from './DriverLegalContent';
import { PasswordView } from './PasswordView';

const ignore = () => undefined;
const at = (content: ReactNode) => (
  <ToneProvider value={tones.driver}>
    <Page>{content}</Page>
  </ToneProvider>
);
const password = {
  mode: 'change' as const,
  entries: { current: 'old-one', next: 'new-one', again: 'new-two', code: '' },
  problem: null,
  uncertain: false,
  line: 'If this email is registered, a six-digit recovery code has been requested.',
  busy: false,
  email: 'driver@vuro.test',
  change: ignore,
  save: ignore,
  check: ignore,
  forget: ignore,
  request: ignore,
  reset: ignore,
  leaveRecovery: ignore,
  onBack: ignore,
};
const device = {
  link: {
    ok: true,
    contract: 'VURO_DRIVER_PHASE8_V1',
    linked: true,
    device_type: 'Android phone',
    device_model: 'Pixel 9',
    operating_system: 'Android',
    last_checked_at: '2027-01-01T10:00:00Z',
    recovery_reference_masked: 'VURO-••••••••••••CDEF',
  } as const,
  lock: { pin: 'Available', biometric: 'Fingerprint · Face unlock', status: 'Screen Lock Available' },
  checked: true,
  problem: '',
  reference: null,
  password: '',
  busy: false,
  onPassword: ignore,
  onHide: ignore,
  onReveal: ignore,
  onCheck: ignore,
  onPhoneSettings: ignore,
  onNavigate: ignore,
};
const deletion = {
  review: {
    ok: true as const,
    deletion: null,
    account_status: { label: 'Active' },
    items: { active_trips: { verified: true, value: 'One trip is running', label: '' } },
  },
  failed: false,
  none: true,
  step: 'review' as const,
  reason: null,
  details: '',
  acknowledged: true,
  password: 'secret',
  submitted: null,
  busy: false,
  error: '',
  mayGoOn: true,
  setReason: ignore,
  setDetails: ignore,
  setAcknowledged: ignore,
  setPassword: ignore,
  toReview: ignore,
  toVerify: ignore,
  toConfirm: ignore,
  send: ignore,
  refresh: ignore,
  onBack: ignore,
  onNavigate: ignore,
  onHelp: ignore,
  onSignOut: ignore,
};

export default {
  password: at(<PasswordView {...password} />),
  'password unsure': at(
    <PasswordView
      {...password}
      uncertain
      problem={{
        title: 'Unable to Change Password',
        text: 'Something went wrong while updating your password. Please try again.',
      }}
    />,
  ),
  'password forgotten': at(<PasswordView {...password} mode="confirm" />),
  device: at(<DeviceView {...device} />),
  terms: at(<DriverLegalContent page="legal-terms" onNavigate={ignore} onHelp={ignore} />),
  about: at(<AboutPage onView={ignore} onNavigate={ignore} />),
  deletion: at(<DeletionView {...deletion} />),
  'deletion confirmed': at(<DeletionView {...deletion} step="confirm" />),
} satisfies Looks;
