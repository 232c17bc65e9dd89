import type { Job } from '../core/trip';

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

export const preferenceChanged = 'Your rider updated their conversation preference.';
