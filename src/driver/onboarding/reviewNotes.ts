import type { ChecklistItem } from './onboardingState';
import { isSentBack } from './steps';

/** What reviewers wrote about an item: on its document, on itself, or on one of its photos. */
export function reviewNote(item: ChecklistItem | null | undefined): string {
  const photos = Object.values(item?.views ?? {}).map((view) => view?.review_note);
  return [item?.document?.review_note, item?.review_note, ...photos].find(Boolean) ?? '';
}

/** The note that belongs beside an item. It goes once the driver has replaced the document. */
export const noteToAnswer = (item: ChecklistItem | null | undefined): string =>
  isSentBack(item) ? reviewNote(item) : '';

/** What a step says about a document that was sent back, also if the reviewer wrote no reason. */
export const noteInStep = (item: ChecklistItem | null | undefined): string =>
  item?.document?.review_note ||
  noteToAnswer(item) ||
  (isSentBack(item) ? 'Check what you sent, and send it again.' : '');
