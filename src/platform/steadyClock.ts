/** Milliseconds since some moment, on a clock that nobody sets: only differences of its readings say anything. */
export const steadyNow = (): number => globalThis.performance?.now() ?? Date.now();
