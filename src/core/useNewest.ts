import { useEffect, useState } from 'react';

/**
 * For requests that a screen sends on demand and of which only the newest counts: `const still = newest.begin()`
 * before the wait, `if (!still()) return` after it. A closed screen outdates them all, as does `drop()`.
 */
export function useNewest() {
  const [newest] = useState(createNewest);
  useEffect(() => newest.drop, [newest]);
  return newest;
}

export function createNewest() {
  let count = 0;
  return {
    begin() {
      const mine = ++count;
      return () => mine === count;
    },
    drop() {
      count += 1;
    },
  };
}
