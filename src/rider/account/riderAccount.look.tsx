/*
 * Fixed pictures of the rider's password, device, legal and acknowledgement pages, each under the
 * name of the state it shows. The password and device views take everything through props, so a
 * state is the shared base props with a few replaced, and no backend is involved in them. Handlers
 * do nothing, so a picture stays in the state it was given.
 */
import { ToneProvider } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import { SoftwarePage } from '../../ui/licences/SoftwarePage';
import type { Looks } from '../../ui/look/Stage';
import { type PhoneStatus, RiderDeviceView } from './RiderDeviceView';
import { RiderLegal, RiderLegalView } from './RiderLegal';
import { RiderPasswordView } from './RiderPasswordView';

/**
 * Stands in for every handler, whatever arguments it is called with.
 */
const press = () => undefined;
/**
 * The password page at rest. Entries spread this first and put their own props after it, since the
 * later prop wins. `as const` keeps `stage` and `recovery` as literals that fit the view's props.
 */
const password = {
  stage: 'change',
  form: { current: '', password: '', confirm: '' },
  errors: {},
  unconfirmed: false,
  notice: '',
  error: '',
  busy: false,
  email: 'thandi.mokoena@example.com',
  code: '',
  codeSent: false,
  recovery: 'ready',
  wait: 0,
  // Unlike the other handlers, this one returns a handler, so a bare `press` would hand back
  // undefined.
  edit: () => press,
  editCode: press,
  save: press,
  confirmChange: press,
  clearForm: press,
  forget: press,
  sendCode: press,
  reset: press,
  signOut: press,
  leaveRecovery: press,
  onBack: press,
} as const;
/**
 * `status` is left out on purpose of the type: each device picture has to pass its own.
 */
const device = {
  load: 'ready',
  message: '',
  onBack: press,
  onSetUp: press,
  onCheck: press,
  onPhoneSettings: press,
} as const;
/**
 * Only the photo's status, the device and the lock are filled in, which is why the cast is needed.
 * The lock is 'on' unless a picture says otherwise, as 'device elsewhere' does with 'off'.
 */
const phone = (device: object, lock: PhoneStatus['lock'] = 'on') =>
  ({ setup: { photo: { status: 'SAVED' }, device }, lock }) as PhoneStatus;

/**
 * `satisfies` checks the entries without losing their names. 'no document' asks for `terms`, which
 * is null in `legalDocuments`; 'document' goes to the view directly with a text of its own, so it
 * can be drawn while none is published.
 */
export default {
  password: <RiderPasswordView {...password} />,
  'password wrong': (
    <RiderPasswordView
      {...password}
      form={{ current: '', password: 'abc', confirm: 'abd' }}
      errors={{
        current: 'Enter your current password.',
        password: 'Use between 6 and 256 characters.',
        confirm: 'The new passwords do not match.',
      }}
    />
  ),
  'password unconfirmed': (
    <RiderPasswordView
      {...password}
      unconfirmed
      form={{ current: '', password: 'secret', confirm: '' }}
      error="Your password change is unconfirmed. Check the new password before trying another change."
    />
  ),
  'password updated': <RiderPasswordView {...password} stage="success" />,
  'password recovery': <RiderPasswordView {...password} stage="recovery" recovery="unavailable" />,
  'password reset': (
    <RiderPasswordView
      {...password}
      stage="recovery"
      codeSent
      wait={42}
      busy
      notice="If this account uses this email, reset instructions have been requested."
    />
  ),
  device: <RiderDeviceView {...device} status={phone({ current_device_bound: true })} />,
  'device elsewhere': (
    <RiderDeviceView
      {...device}
      status={phone({ recovery_required: true, recovery_status: 'PENDING', recovery_id: 'R-2041' }, 'off')}
      message="Phone security settings couldn’t be opened. Open them manually, then return and check again."
    />
  ),
  'no document': <RiderLegal page="terms" onBack={press} />,
  document: (
    <RiderLegalView
      page="terms"
      onBack={press}
      document={{
        title: 'Terms and Conditions',
        version: '3.1',
        effectiveDate: '1 February 2027',
        sections: [
          { heading: 'Who we are', paragraphs: ['VURO connects riders and drivers.', 'In South Africa.'] },
        ],
      }}
    />
  ),
  acknowledgements: (
    <ToneProvider value={tones.menu}>
      <SoftwarePage title="Acknowledgements" backLabel="Back to Settings" onBack={press} />
    </ToneProvider>
  ),
} satisfies Looks;
