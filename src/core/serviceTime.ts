/** How far the service's clock is ahead of this phone's, as far as its answers tell. */
let ahead = 0;

/** The service's time at a moment that the phone's own clock names. */
export const serviceTime = (onPhone: number) => onPhone + ahead;

/**
 * What time it is, whatever the phone's clock says. All that expires or goes stale is judged by it: many phones go some
 * minutes wrong, and a PIN or an offer lives no longer than that. Polls and `useClockValue` go by it, too: compare
 * their times with this one, never with `Date.now()`.
 */
export const serviceNow = () => serviceTime(Date.now());

/**
 * When a position was taken. Some phones date it by their own clock, others by the satellites', which is right. Nothing
 * tells which, so the reading that puts it nearer to now counts.
 */
export function positionTime(dated: number, now = serviceNow()): number {
  const byPhone = serviceTime(dated);
  return Math.abs(byPhone - now) <= Math.abs(dated - now) ? byPhone : dated;
}

/**
 * An answer says, in whole seconds, what time it was at the service between two moments of the phone. The estimate moves
 * only as far as that demands, so a phone that goes right is never put wrong by a slow line.
 */
export function learnServiceTime(said: string | null, sent: number, received = Date.now()) {
  const at = Date.parse(said ?? '');
  if (!Number.isNaN(at)) ahead = Math.min(Math.max(ahead, at - received), at + 1000 - sent);
}
