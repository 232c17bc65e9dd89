import { useState } from 'react';
import { usePages } from '../../ui/layers/usePages';
import type { RiderMenuId } from './RiderMenuDrawer';

export type MenuPage = 'drawer' | 'rating' | 'business' | Exclude<RiderMenuId, 'messages'>;

/** The drawer and the pages opened from it; none while the menu is closed, and none is left without the drawer. */
export function useMenuPages(openToken: number) {
  const [handled, setHandled] = useState(openToken);
  const { show, ...pages } = usePages<MenuPage>();
  if (openToken !== handled) {
    setHandled(openToken);
    show(openToken ? ['drawer'] : []);
  }
  return pages;
}
export type MenuPages = ReturnType<typeof useMenuPages>;
