import { serviceNow } from '../../../core/serviceTime';
import type { Mood } from '../../../ui/base/tokens';
import { parseDate } from '../../../ui/formats/days';
import type { IconName } from '../../../ui/Icon';

export type DocumentTag = { text: string; mood: Mood; icon: IconName };

const tag = (text: string, mood: Mood, icon: IconName): DocumentTag => ({ text, mood, icon });
const actionRequired = tag('Action Required', 'bad', 'alert');
const words: [string[], DocumentTag][] = [
  [['VERIFIED', 'APPROVED', 'VALID'], tag('Approved', 'good', 'check')],
  [['EXPIRING_SOON'], tag('Expiring Soon', 'warn', 'clock')],
  [
    ['PENDING', 'UPLOADED', 'UNDER_REVIEW', 'IN_REVIEW', 'REVIEW_REQUIRED'],
    tag('Pending Review', 'warn', 'clock'),
  ],
  [['REJECTED'], tag('Rejected', 'bad', 'alert')],
  [['DECLINED', 'EXPIRED', 'ACTION_REQUIRED'], actionRequired],
];
const none = tag('Not Uploaded', 'info', 'document');

/** Today's date in UTC, as documents expire by it. */
export const documentDay = () => new Date(serviceNow()).toISOString().slice(0, 10);

export const isExpired = (expires: string | null | undefined) =>
  Number.isFinite(parseDate(expires ?? '')) && String(expires) < documentDay();

/** How the state of a document reads. */
export function documentTag(status: string | null | undefined, expires?: string | null): DocumentTag {
  if (isExpired(expires)) return tag('Expired', 'bad', 'alert');
  const word = status?.toUpperCase() ?? '';
  return words.find(([all]) => all.includes(word))?.[1] ?? none;
}

/** The driver has to do something about it. */
export const needsDriver = ({ mood }: DocumentTag) => mood === 'bad';
