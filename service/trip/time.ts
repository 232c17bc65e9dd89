import { passSearches } from './dispatch.ts';

/** Everything that happens only because time has passed; tells whether anything did. */
export function passTime(): boolean {
  return passSearches();
}
