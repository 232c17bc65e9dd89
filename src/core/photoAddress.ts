import { ownOrigin } from '../platform/ownOrigin';
import { appApi, hosts } from './build';

const apiHost = appApi.base.replace('https://', '').replace(/[:/].*/, '');
// Each project has a host of its own directly under the file store's domain.
const store = hosts.files.slice(hosts.files.indexOf('.'));

const hostOf = (address: string | null | undefined) => /^https:\/\/([^/]+)\//.exec(address ?? '')?.[1] ?? '';

/** A browser asks the local service, which may have had to take another port than a backend's. */
const isLocal = (address: string | null | undefined) =>
  ownOrigin !== null && Boolean(address?.startsWith(`${ownOrigin}/`));

/** A photo from the backend or the app's own files. Profile answers may name any address; no other is loaded. */
export const isOwnPhoto = (address: string | null | undefined) =>
  isLocal(address) || [apiHost, hosts.files].includes(hostOf(address));

/** As above, and from any other project of the file store. */
export function isStoredPhoto(address: string | null | undefined) {
  const host = hostOf(address);
  return isOwnPhoto(address) || (host.endsWith(store) && /^[a-z\d-]+$/.test(host.slice(0, -store.length)));
}
