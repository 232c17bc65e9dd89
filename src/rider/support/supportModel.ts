import * as v from 'valibot';
import { flag, text, time } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { hasStatus } from '../../core/apiError';
import type { IconName } from '../../ui/Icon';

type Topic = readonly [code: string, label: string, icon: IconName];

export const supportTopics: readonly Topic[] = [
  ['PAYMENT', 'Payment', 'paymentCard'],
  ['FARE_REVIEW', 'Fare review', 'wallet'],
  ['CANCELLATION', 'Cancellation', 'closeCircle'],
  ['DRIVER_CONDUCT', 'Driver conduct', 'user'],
  ['APP_ISSUE', 'App issue', 'phoneDevice'],
  ['ACCOUNT_ACCESS', 'Account access', 'user'],
  ['SAFETY_CONCERN', 'Safety concern', 'shield'],
  ['OTHER', 'Other', 'moreCircle'],
];
/** Those with a place of their own below the others. */
export const dedicatedTopics: readonly Topic[] = [
  ['COMPLAINT', 'Complaints', 'message'],
  ['LOST_PROPERTY', 'Lost property', 'work'],
  ['FEEDBACK', 'Feedback', 'star'],
];
/** What "Other" is about; "PAYMENT" here is no topic of its own. */
export const otherTopics: readonly Topic[] = [
  ['BOOKING', 'Booking question', 'calendar'],
  ['PAYMENT', 'Payment question', 'paymentCard'],
  ['ACCOUNT', 'Account question', 'user'],
  ['SOMETHING_ELSE', 'Something else', 'moreCircle'],
];

export const topicLabel = (code: string): string =>
  [...supportTopics, ...dedicatedTopics].find(([each]) => each === code)?.[1] ?? 'Support';

const capabilitiesSchema = v.looseObject({
  contract: v.literal('VURO_SUPPORT_1'),
  cases_available: v.boolean(),
  live_agent_available: flag,
});
export type SupportCapabilities = v.InferOutput<typeof capabilitiesSchema>;

/** Where the backend has no support service. */
const unavailableSupport: SupportCapabilities = { contract: 'VURO_SUPPORT_1', cases_available: false };

export async function supportCapabilities(api: Pick<ApiClient, 'request'>): Promise<SupportCapabilities> {
  try {
    const answer = await api.request('/v1/support/capabilities');
    if (v.is(capabilitiesSchema, answer)) return answer;
  } catch (error) {
    if (hasStatus(error, 404)) return unavailableSupport;
    throw error;
  }
  throw new Error('Support availability could not be confirmed.');
}

const statuses = {
  OPEN: 'Awaiting response',
  IN_PROGRESS: 'In progress',
  AWAITING_RIDER: 'Waiting for your reply',
  CLOSED: 'Closed',
};
type Status = keyof typeof statuses;
export const supportStatus = (status: Status) => statuses[status];

const caseSchema = v.looseObject({
  id: v.string(),
  /** What people call it. */
  reference: v.pipe(v.string(), v.nonEmpty()),
  owner_user_id: v.string(),
  status: v.picklist(Object.keys(statuses) as Status[]),
  subject: text,
  topic: text,
  subtopic: text,
  /** The trip that it is about. */
  job_id: text,
  updated_at: time,
});
export type SupportCase = v.InferOutput<typeof caseSchema>;

const messageSchema = v.looseObject({
  id: v.string(),
  case_id: v.string(),
  /** Its place in the conversation: digits that a number can't always hold. */
  sequence: v.pipe(v.string(), v.regex(/^\d{1,20}$/)),
  author_role: v.picklist(['RIDER', 'ADMIN']),
  kind: v.picklist(['MESSAGE', 'STATUS_UPDATE']),
  body: v.string(),
  created_at: text,
});
export type SupportMessage = v.InferOutput<typeof messageSchema>;

const detailSchema = v.looseObject({
  ok: v.literal(true),
  case: caseSchema,
  messages: v.array(messageSchema),
  /** Leads to the page before this one; empty at the beginning of the conversation. */
  next_before: text,
});
export type CaseDetail = v.InferOutput<typeof detailSchema>;

/** The case, if it is this rider's. */
export function ownedSupportCase(each: unknown, userId: string): SupportCase | null {
  const read = v.safeParse(caseSchema, each);
  return read.success && read.output.owner_user_id === userId ? read.output : null;
}

/** One page of this very conversation, or nothing: no other's message may stand in it. */
export function boundCaseDetail(answer: unknown, userId: string, caseId: string): CaseDetail | null {
  const read = v.safeParse(detailSchema, answer);
  if (!read.success) return null;
  const { case: about, messages } = read.output;
  const bound =
    about.owner_user_id === userId &&
    about.id === caseId &&
    messages.every((message) => message.case_id === caseId);
  return bound ? read.output : null;
}

/** Each message once, as it came last, in the order of the conversation. */
export function mergeSupportMessages(messages: readonly SupportMessage[]): SupportMessage[] {
  const latest = new Map(messages.map((message) => [message.id, message]));
  return [...latest.values()].sort(
    ({ sequence: a }, { sequence: b }) => a.length - b.length || (a < b ? -1 : a > b ? 1 : 0),
  );
}
