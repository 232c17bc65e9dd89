import { useState } from 'react';
import { hideKeyboard } from '../../ui/keyboard';
import type { RiderMenuId } from './RiderMenuDrawer';

export type MenuPage = 'drawer' | 'rating' | 'business' | Exclude<RiderMenuId, 'messages'>;

/** The drawer and the pages opened from it, the last one on top; none while the menu is closed. */
export function useMenuPages(openToken: number) {
  const [handled, setHandled] = useState(openToken);
  const [pages, setPages] = useState<readonly MenuPage[]>([]);
  if (openToken !== handled) {
    setHandled(openToken);
    setPages(openToken ? ['drawer'] : []);
  }
  return {
    /** Also true of a page beneath another one: it stays as it is. */
    has: (page: MenuPage) => pages.includes(page),
    /** Where the way back from a page leads. */
    below: (page: MenuPage) => pages[pages.indexOf(page) - 1],
    open(page: MenuPage) {
      hideKeyboard();
      setPages((now) => (now.includes(page) ? now : [...now, page]));
    },
    /** Goes back from a page, and from all that was opened on it. Without the drawer nothing is left. */
    leave(page: MenuPage) {
      hideKeyboard();
      setPages((now) => (now.includes(page) ? now.slice(0, now.indexOf(page)) : now));
    },
  };
}
export type MenuPages = ReturnType<typeof useMenuPages>;
