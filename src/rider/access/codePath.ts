/** Scanners find a code by the light around it: so many modules on each side. */
export const quietZone = 4;

/** All dark modules as one path, neighbours in a row as one piece. */
export const codePath = (modules: readonly (readonly boolean[])[]): string =>
  modules
    .flatMap((row, y) =>
      [
        ...row
          .map((dark) => (dark ? '1' : '0'))
          .join('')
          .matchAll(/1+/g),
      ].map(({ 0: { length }, index }) => `M${index + quietZone} ${y + quietZone}h${length}v1h-${length}z`),
    )
    .join('');
