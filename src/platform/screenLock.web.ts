import type { Biometric, LockPrompt } from './screenLock';

export type { Biometric, LockPrompt } from './screenLock';

/** The browser knows nothing of a lock. Storing "off" here shows the app on a phone without one. */
export const hasScreenLock = async (): Promise<boolean> =>
  window.localStorage.getItem('screen-lock') !== 'off';

export const biometrics = async (): Promise<Biometric[]> => [];

export const askScreenLock = async ({ message }: LockPrompt): Promise<'approved' | 'refused' | 'none'> =>
  window.confirm(message) ? 'approved' : 'refused';
