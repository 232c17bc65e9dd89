import type { ReadState } from '../../core/useReading';
import { Notice } from '../../ui/base/Notice';

/** Why nothing new is agreed to for now: an earlier change isn't settled, the family couldn't be read, or is being read. */
export type Hold = 'change' | 'unread' | 'wait' | false;

type Change = { pending: unknown; blocked: boolean; free: boolean };

export function holdOf({ pending, blocked, free }: Change, state: ReadState): Hold {
  if (pending || blocked) return 'change';
  if (state === 'error' || state === 'unavailable') return 'unread';
  return !(free && state === 'ready') && 'wait';
}

/** Says what to do about it, in the page's own `text` where an earlier change has to be settled. */
export function Held({ hold, text }: { hold: Hold; text: string }) {
  if (!hold || hold === 'wait') return null;
  return <Notice icon="info" text={hold === 'change' ? text : unreadFamily} />;
}

export const unreadFamily = 'Family information couldn’t be refreshed. Try again when connected.';
