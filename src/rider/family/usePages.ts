import { useState } from 'react';
import { useBack } from '../../ui/layers/useBack';
import { hideKeyboard } from '../../ui/page/keyboard';

/** The pages that were opened from the first one, the last on top. Every way back leads through them. */
export function usePages<P>(first: P, onLeft: (page: P | undefined) => void = () => undefined) {
  const [pages, setPages] = useState<readonly P[]>([first]);
  function back() {
    if (pages.length === 1) return false;
    onLeft(pages.at(-1));
    setPages(pages.slice(0, -1));
    return true;
  }
  useBack(back);
  return {
    page: pages.at(-1) ?? first,
    below: pages.at(-2),
    back,
    open(next: P) {
      hideKeyboard();
      setPages([...pages, next]);
    },
    /** To the first page, and to what lies on it then. */
    begin: (over: (top: P | undefined) => readonly P[] = () => []) =>
      setPages((now) => [first, ...over(now.at(-1))]),
  };
}
