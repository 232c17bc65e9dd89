import { passSearches } from './dispatch.ts';
import { passLocals } from './locals.ts';

/** Everything that happens only because time has passed; tells whether anything did. */
export function passTime(): boolean {
  const searches = passSearches();
  return passLocals() || searches;
}
