import type { Job } from '../core/records/trip';
import { serviceTimeLabel } from './schedule';

// What a ride's booking says, in the words that its driver reads.

export const passengers = (count: number | null | undefined, missing = 'Passenger count unavailable') =>
  count == null ? missing : `${count} passenger${count === 1 ? '' : 's'}`;

export function musicLabel(
  job: Pick<Job, 'audio_preference' | 'music_request'>,
  loud = 'Music welcome',
): string {
  if (job.audio_preference === 'NO_MUSIC') return 'Music off';
  if (job.audio_preference === 'LOUD_MUSIC') return loud;
  if (job.audio_preference === 'MUSIC_REQUEST') return job.music_request?.trim() || 'Music requested';
  return 'No preference supplied';
}

/** What the rider asks for beside the drive, such as help with luggage. */
export const otherWishes = ({ luggage_assistance, assistance_notes }: Partial<Job>) =>
  [luggage_assistance ? 'Help with luggage requested' : '', assistance_notes?.trim()]
    .filter(Boolean)
    .join('. ');

/** When a ride that was booked ahead begins; nothing for one that was wanted at once. */
export const bookedFor = (pickupAt: string | null | undefined) =>
  pickupAt ? `Booked for ${serviceTimeLabel(pickupAt)}` : '';

export const preferenceChanged = 'Your rider updated their conversation preference.';
