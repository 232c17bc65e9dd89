import type { LockPrompt } from './screenLock';

export type { LockPrompt } from './screenLock';

/** The browser knows nothing of a lock. Storing "off" here shows the app on a phone without one. */
export const hasScreenLock = async (): Promise<boolean> =>
  window.localStorage.getItem('screen-lock') !== 'off';

export const askScreenLock = async ({ message }: LockPrompt): Promise<'approved' | 'refused' | 'none'> =>
  window.confirm(message) ? 'approved' : 'refused';
