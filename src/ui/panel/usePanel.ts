import { useLayoutEffect, useState } from 'react';
import { useStill } from '../motion';
import { createPanel, type PanelRules } from './panel';

/** One draggable panel; the rules are read afresh at every touch. */
export function usePanel<P extends string>(first: P, rules: Omit<PanelRules<P>, 'still'>) {
  const [position, setPosition] = useState(first);
  const now = { ...rules, still: useStill() };
  const [panel] = useState(() => createPanel(first, now, setPosition));
  useLayoutEffect(() => panel.update(now));
  return { position, panel };
}
