import type { Offer } from './offer';

/** Those that can still be answered. */
export const liveOffers = <T extends { expires_at: string }>(offers: readonly T[], now: number): T[] =>
  offers.filter((offer) => Date.parse(offer.expires_at) > now);

/** The offer before the driver stays there while it lasts; after it comes the first that wasn't put aside. */
export const offerToShow = <T extends { id: string }>(
  live: readonly T[],
  shown: string | null,
  aside: ReadonlySet<string>,
): T | undefined => live.find(({ id }) => id === shown) ?? live.find(({ id }) => !aside.has(id));

type Window = Pick<Offer, 'offered_at' | 'expires_at'>;

export const secondsLeft = ({ expires_at }: Window, now: number) =>
  Math.max(0, Math.ceil((Date.parse(expires_at) - now) / 1000)) || 0;

/** How much of the time for an answer is left, from 1 to 0; all of it where that isn't known. */
export function shareLeft({ offered_at, expires_at }: Window, now: number) {
  const end = Date.parse(expires_at);
  const share = (end - now) / (end - Date.parse(offered_at ?? ''));
  const known = end > Date.parse(offered_at ?? '');
  return known ? Math.min(1, Math.max(0, share)) : 1;
}

export const distanceLabel = (metres: number | null | undefined) =>
  isAmount(metres) ? `${(metres / 1000).toFixed(1)} km` : 'Unavailable';

export const durationLabel = (seconds: number | null | undefined) =>
  !isAmount(seconds) ? 'Unavailable' : seconds < 60 ? '<1 min' : `${Math.ceil(seconds / 60)} min`;

const isAmount = (value: unknown): value is number => Number.isFinite(value) && Number(value) >= 0;

export function musicLabel({ audio_preference, music_request }: Offer['trip']) {
  switch (audio_preference) {
    case 'NO_MUSIC':
      return 'Music off';
    case 'LOUD_MUSIC':
      return 'Music welcome';
    case 'MUSIC_REQUEST':
      return music_request?.trim() || 'Music requested';
    default:
      return 'No preference supplied';
  }
}
