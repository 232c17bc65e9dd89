import * as v from 'valibot';
import { time, uuid } from '../answers';
import { createBus } from '../bus';

export const approvalTitle = "Congratulations, you're approved!";
export const approvalBody =
  'Your identity is verified. Night rides and trips beyond your 10-ride limit are now unlocked.';

const noticeSchema = v.object({
  type: v.literal('SECURITY_APPROVED'),
  app_role: v.literal('rider'),
  user_id: v.pipe(v.string(), v.nonEmpty()),
  approval_event_id: uuid,
});

export const securityMessageSchema = v.looseObject({
  id: uuid,
  type: v.literal('SECURITY_APPROVED'),
  approved_at: time,
  created_at: time,
  read_at: v.nullable(time),
  banner_acknowledged_at: v.nullable(time),
});

export type SecurityMessage = v.InferOutput<typeof securityMessageSchema>;

export function securityMessage(record: unknown): SecurityMessage {
  const message = v.safeParse(securityMessageSchema, record);
  if (!message.success) throw new Error('This approval message could not be confirmed. Try again.');
  return message.output;
}

/** The approval that a notification tells this rider of, if it does. */
export function approvalNoticeId(data: unknown, userId: string | null | undefined): string | null {
  const notice = v.safeParse(noticeSchema, data);
  return notice.success && notice.output.user_id === userId ? notice.output.approval_event_id : null;
}

// A rider taps the notification of an approval. It waits here until the rider's messages are ready to open it.
let waiting: { owner: string; id: string } | null = null;
const bus = createBus();

export const onApprovalMessage = bus.subscribe;

export function queueApprovalMessage(data: unknown, owner: string | null | undefined): boolean {
  const id = approvalNoticeId(data, owner);
  if (!owner || !id) return false;
  waiting = { owner, id };
  bus.tell();
  return true;
}

export function takeApprovalMessage(userId: string): string | null {
  if (waiting?.owner !== userId) return null;
  const { id } = waiting;
  waiting = null;
  return id;
}
