/** The one clock that the rules read; whoever plays a day in a second brings another. */
let read = () => Date.now();

export const now = () => read();
/** As answers carry times. */
export const timestamp = (at = now()) => new Date(at).toISOString();

export function setClock(clock: () => number) {
  read = clock;
}
