import { nullish, object, optional, picklist, pipe, regex, string, transform } from 'valibot';
import { read } from '../core/read.ts';
import { forRiders, type SignedInCall } from '../sessions.ts';
import {
  addReply,
  type Case,
  casesOf,
  checkTrip,
  openCase,
  ownCase,
  referenceOf,
  requested,
  requestOf,
  text,
} from '../support/cases.ts';

const subjects = {
  PAYMENT: 'Payment',
  FARE_REVIEW: 'Fare review',
  CANCELLATION: 'Cancellation',
  DRIVER_CONDUCT: 'Driver conduct',
  APP_ISSUE: 'Problem with the app',
  ACCOUNT_ACCESS: 'Account access',
  SAFETY_CONCERN: 'Safety concern',
  OTHER: 'Other question',
  COMPLAINT: 'Complaint',
  LOST_PROPERTY: 'Lost property',
  FEEDBACK: 'Feedback',
};
type Topic = keyof typeof subjects;

const Message = text(1000);
const New = object({
  topic: picklist(Object.keys(subjects) as Topic[]),
  subtopic: nullish(picklist(['BOOKING', 'PAYMENT', 'ACCOUNT', 'SOMETHING_ELSE']), null),
  job_id: nullish(string(), null),
  body: Message,
});
const Reply = object({ body: Message });
const Place = optional(pipe(string(), regex(/^\d{1,9}$/), transform(Number)));
const List = object({ scope: optional(picklist(['OPEN', 'CLOSED']), 'OPEN'), limit: Place, offset: Place });

const mostMessages = 30;
const openPath = '/v1/support/cases';

// Riders write to the support team about a ride, their account or the app.
export const routes = [
  forRiders('GET', '/v1/support/capabilities', () => ({
    contract: 'VURO_SUPPORT_1',
    cases_available: true,
    activity_context_available: true,
    live_agent_available: false,
    channel: 'CASE',
    queue_state: 'AWAITING_REVIEW',
    attachments_available: false,
  })),

  forRiders('GET', openPath, ({ user, query }) => {
    const { scope, limit, offset = 0 } = read(List, Object.fromEntries(query));
    const found = casesOf(user, 'SUPPORT_CASE')
      .filter(({ status }) => (status === 'CLOSED') === (scope === 'CLOSED'))
      .toSorted((one, other) => other.updated_at.localeCompare(one.updated_at));
    const end = offset + Math.min(limit || 25, 50);
    return {
      owner_user_id: user.id,
      cases: found.slice(offset, end).map(shown),
      next_offset: end < found.length ? end : null,
    };
  }),

  forRiders('POST', openPath, (call) => {
    const { user, json } = call;
    const about = requested(user, openPath, json, () => {
      const { body, ...details } = read(New, json, 'SUPPORT_REQUEST_INVALID');
      checkTrip(user, details.job_id);
      return openCase(user, 'SUPPORT_CASE', details, body);
    });
    return { case: shown(about) };
  }),

  forRiders('GET', `${openPath}/:id`, (call) => {
    const about = named(call);
    const before = read(Place, call.query.get('before') ?? undefined) ?? about.messages.length + 1;
    const first = Math.max(0, before - 1 - mostMessages);
    const messages = about.messages.slice(first, before - 1).map(({ from, ...entry }, index) => ({
      ...entry,
      case_id: about.id,
      sequence: `${first + index + 1}`,
      author_role: from === 'OWNER' ? 'RIDER' : 'ADMIN',
      kind: from === 'DESK' ? 'STATUS_UPDATE' : 'MESSAGE',
    }));
    return { case: shown(about), messages, next_before: first ? `${first + 1}` : null };
  }),

  forRiders('POST', `${openPath}/:id/messages`, (call) => {
    const about = named(call);
    requested(call.user, `${openPath}/${about.id}/messages`, call.json, () =>
      addReply(about, read(Reply, call.json, 'SUPPORT_REQUEST_INVALID').body),
    );
    return { case: shown(about) };
  }),

  forRiders('GET', '/v1/support/requests/:id', ({ user, params }) => {
    const { payload, about } = requestOf(user, params.id);
    return {
      request_id: params.id,
      operation: 'topic' in payload ? 'CREATE' : 'REPLY',
      case: shown(about),
      request_payload: payload,
    };
  }),
];

const named = ({ user, params }: SignedInCall<'/:id'>) => ownCase(user, params.id, 'SUPPORT_CASE');

const shown = (about: Case) => ({
  id: about.id,
  reference: referenceOf(about),
  owner_user_id: about.user_id,
  status: about.status,
  subject: subjects[about.topic as Topic],
  topic: about.topic,
  subtopic: about.subtopic,
  job_id: about.job_id,
  created_at: about.created_at,
  updated_at: about.updated_at,
});
