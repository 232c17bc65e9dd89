import type { ReadState } from '../../core/useReading';
import { Notice } from '../../ui/base/Notice';

/** Why nothing new is agreed to for now: a change isn't settled, or something is still read or couldn't be. */
export type Hold = 'change' | 'unread' | 'wait' | false;

type Change = { pending: unknown; blocked: boolean; free: boolean };

export function holdOf({ pending, blocked, free }: Change, state: ReadState): Hold {
  if (pending || blocked) return 'change';
  if (state === 'error' || state === 'unavailable') return 'unread';
  return !(free && state === 'ready') && 'wait';
}

/** Tells somebody what to do about it; `text` is for the change that waits for them. */
export const Held = ({ hold, text }: { hold: Hold; text: string }) =>
  hold === 'change' || hold === 'unread' ? (
    <Notice icon="info" text={hold === 'change' ? text : unreadFamily} />
  ) : null;

export const unreadFamily = 'Family information couldn’t be refreshed. Try again when connected.';
