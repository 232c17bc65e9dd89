/** Android 9 and 10 refuse strong biometrics together with the phone's own lock. */
export const biometricsBesideLock = (system: string, version: number) =>
  system === 'android' && version < 30 ? 'weak' : 'strong';
