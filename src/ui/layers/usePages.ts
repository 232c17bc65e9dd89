import { useState } from 'react';
import { hideKeyboard } from '../page/keyboard';

/** Pages that open on one another, the last one on top. Each has a layer, and stays as it is beneath the next. */
export function usePages<Page extends string>() {
  const [pages, setPages] = useState<readonly Page[]>([]);
  return {
    /** Also true of a page beneath another one. */
    has: (page: Page) => pages.includes(page),
    /** Where the way back from a page leads. */
    below: (page: Page): Page | undefined => pages[pages.indexOf(page) - 1],
    open(page: Page) {
      hideKeyboard();
      setPages((now) => (now.includes(page) ? now : [...now, page]));
    },
    /** Goes back from a page, and from all that was opened on it. */
    leave(page: Page) {
      hideKeyboard();
      setPages((now) => (now.includes(page) ? now.slice(0, now.indexOf(page)) : now));
    },
  };
}
