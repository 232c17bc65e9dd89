import { randomBytes } from '../platform/crypto';

/** 32 random bytes in hexadecimal digits, by which the backend knows an installation. */
export const newSecret = () =>
  Array.from(randomBytes(32), (byte) => byte.toString(16).padStart(2, '0')).join('');

export const isSecret = (text: string | null): text is string => /^[\da-f]{64}$/.test(text ?? '');
