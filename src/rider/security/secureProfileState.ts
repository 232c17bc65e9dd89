export type SecureProfileState =
  | 'photo'
  | 'permission'
  | 'capture-error'
  | 'rejected'
  | 'review'
  | 'uploading'
  | 'upload-error'
  | 'device'
  | 'authenticating'
  | 'binding'
  | 'cancelled'
  | 'no-lock'
  | 'binding-error'
  | 'recovery';

type Stage = 'photo' | 'review' | 'device';

type Face = {
  stage: Stage;
  /** What the card's button says, and where it leads. */
  title: string;
  press: 'onCamera' | 'onSettings' | 'onUsePhoto' | 'onDevice' | 'onRecovery';
  /** What is wrong, where the flow gives no reason of its own. */
  notice?: string;
};

export const faces: Readonly<Record<SecureProfileState, Face>> = {
  photo: { stage: 'photo', title: 'Open camera', press: 'onCamera' },
  permission: {
    stage: 'photo',
    title: 'Open settings',
    press: 'onSettings',
    notice: 'Camera access is off. Allow camera access in your phone settings to take your profile photo.',
  },
  'capture-error': {
    stage: 'photo',
    title: 'Retake photo',
    press: 'onCamera',
    notice: 'The camera could not take a photo. Please try again.',
  },
  rejected: {
    stage: 'photo',
    title: 'Retake photo',
    press: 'onCamera',
    notice: 'Your photo needs to be clearer. Retake it in good light.',
  },
  review: { stage: 'review', title: 'Use photo', press: 'onUsePhoto' },
  uploading: { stage: 'review', title: 'Saving your photo…', press: 'onUsePhoto' },
  'upload-error': {
    stage: 'review',
    title: 'Retry saving photo',
    press: 'onUsePhoto',
    notice: 'Your photo has not been saved. Check your connection and retry.',
  },
  device: { stage: 'device', title: 'Enable device security', press: 'onDevice' },
  authenticating: { stage: 'device', title: 'Waiting for your phone…', press: 'onDevice' },
  binding: { stage: 'device', title: 'Confirming device…', press: 'onDevice' },
  cancelled: {
    stage: 'device',
    title: 'Try again',
    press: 'onDevice',
    notice: 'Authentication was cancelled. Your saved photo is kept.',
  },
  'no-lock': {
    stage: 'device',
    title: 'Open device settings',
    press: 'onSettings',
    notice: 'Set a screen lock in your phone settings, then return and try again.',
  },
  'binding-error': {
    stage: 'device',
    title: 'Try again',
    press: 'onDevice',
    notice: 'Your phone has not been linked. Check your connection and retry.',
  },
  recovery: { stage: 'device', title: 'Recover Device', press: 'onRecovery' },
};
