import { use } from 'react';
import { Keyboard } from 'react-native';
import { LayerStackContext, levels, topEntry } from '../ui/layers/stack';
import { askForAlerts } from './pushRegistration';

/**
 * For the moment from which people wait for something. The phone's question covers the whole screen: it stays away from
 * whoever types, and from all that lies above the pages, such as an offer or the way to help. Then it comes at the next
 * such moment. Nothing waits for its answer.
 */
export function useAlertQuestion(): () => void {
  const stack = use(LayerStackContext);
  return () => {
    const top = stack && topEntry(stack.entries());
    const urgent = top && levels.indexOf(top.level) > levels.indexOf('page');
    if (!urgent && !Keyboard.isVisible()) askForAlerts().catch(() => undefined);
  };
}
