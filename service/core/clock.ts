/** By how many milliseconds the service's clock is ahead, so that the rules of the night can be tried by day. */
const ahead = Number(process.env.AHEAD ?? 0);
/** The one clock that the rules read. Tests that play a whole day in a second set another. */
let read = () => Date.now() + ahead;

export const now = () => read();
/** How much longer offers stand than on the road: on a machine that does many things at once, a tap takes its time. */
export const patience = Number(process.env.PATIENCE ?? 1);
/** A time as answers tell it, such as "2026-05-01T08:00:00.000Z". */
export const timestamp = (at = now()) => new Date(at).toISOString();

export function setClock(clock: () => number) {
  read = clock;
}
