/*
 * Gives drivers two kinds of support case: safety cases, which may belong to a trip, and help
 * requests, which may carry screenshots. Calls that open a case read the body against a schema,
 * open the case inside `requested` and answer through `made`. Replies and single cases share
 * `reply` and `detail`, which take the kind as an argument and look the case up with `ownCase`.
 * What a phone gets to see of a case is decided by `shown`.
 */
import { maxLength, nullish, object, picklist, pipe, string } from 'valibot';
import { read } from '../../core/read.ts';
import { Refusal } from '../../core/refusal.ts';
import { keepFile } from '../../core/store.ts';
import { fitsType } from '../../core/uploads.ts';
import { forDrivers, type SignedInCall } from '../../sessions.ts';
import {
  addReply,
  type Case,
  casesOf,
  checkTrip,
  type Kind,
  openCase,
  ownCase,
  referenceOf,
  requested,
  text,
} from '../../support/cases.ts';
import { ownRide } from '../../trip/rides.ts';
import type { User } from '../../world.ts';

const Message = text(2000);
const Reply = object({ body: Message });
/**
 * Both the general and the trip schema take their trip topics from here, so a topic added to this
 * list is accepted on both routes.
 */
const tripTopics = ['DRIVER_TRIP', 'DRIVER_EARNINGS'] as const;
const NewCase = object({
  topic: picklist(['SAFETY_CONCERN', 'DRIVER_RATINGS', ...tripTopics]),
  body: text(2200),
});
const NewTripCase = object({ topic: picklist(tripTopics), body: Message });
const NewHelp = object({
  topic: picklist([
    'GENERAL',
    'TRIPS_PASSENGERS',
    'EARNINGS_PAYOUTS',
    'ACCOUNT_DOCUMENTS',
    'VEHICLE_PREFERENCES',
  ]),
  description: Message,
  job_id: nullish(string(), null),
});
/**
 * Base64 turns 3 bytes into 4 characters, so 790,000 characters hold at most 592,500 bytes of
 * picture. The length is checked on the text, before anything is decoded.
 */
const Screenshot = object({
  base64: pipe(string(), maxLength(790_000)),
  mime_type: picklist(['image/png', 'image/jpeg']),
});
const refused = 'SUPPORT_REQUEST_INVALID';

const casesPath = '/v1/driver/support/cases';
const tripPath = '/v1/driver/experience/trips/:id';
const helpPath = '/v1/driver/next/help/requests';

// Drivers write about their safety or one topic, or file a help request.
export const routes = [
  forDrivers('GET', casesPath, ({ user }) => ({ cases: casesOf(user, 'SAFETY_CASE').map(shown) })),
  forDrivers('POST', casesPath, ({ user, json }) =>
    made(
      requested(user, casesPath, json, () => {
        // Reading the body and opening the case both sit inside the callback, so they happen only
        // when `requested` runs it.
        const { topic, body } = read(NewCase, json, refused);
        return openCase(user, 'SAFETY_CASE', { topic }, body);
      }),
    ),
  ),
  forDrivers('GET', `${casesPath}/:id`, ({ user, params }) => detail(user, params.id, 'SAFETY_CASE')),
  forDrivers('POST', `${casesPath}/:id/messages`, (call) => reply(call, casesPath, 'SAFETY_CASE')),

  forDrivers('GET', `${tripPath}/support-cases`, (call) => {
    const job = ownRide(call);
    return {
      cases: casesOf(call.user, 'SAFETY_CASE')
        .filter((each) => each.job_id === job.id)
        .map(shown),
    };
  }),
  forDrivers('POST', `${tripPath}/support`, (call) => {
    // The trip is looked up before anything is opened. Its id is added to the key for `requested`
    // because `tripPath` holds the literal `:id`, which alone would be the same for every trip.
    const job = ownRide(call);
    return made(
      requested(call.user, `${tripPath} ${job.id}`, call.json, () => {
        const { topic, body } = read(NewTripCase, call.json, refused);
        return openCase(call.user, 'SAFETY_CASE', { topic, job_id: job.id }, body);
      }),
    );
  }),

  forDrivers('GET', helpPath, ({ user }) => ({ cases: casesOf(user, 'HELP_CASE').map(shown) })),
  forDrivers('POST', helpPath, ({ user, json }) =>
    made(
      requested(user, helpPath, json, () => {
        const details = read(NewHelp, json, refused);
        // A `job_id` that was left out has become null by now. The trip is checked before the case
        // is opened, so a throw here leaves no case behind.
        checkTrip(user, details.job_id);
        return openCase(user, 'HELP_CASE', details);
      }),
    ),
  ),
  forDrivers('GET', `${helpPath}/:id`, ({ user, params }) => detail(user, params.id, 'HELP_CASE')),
  forDrivers('POST', `${helpPath}/:id/messages`, (call) => reply(call, helpPath, 'HELP_CASE')),
  forDrivers('POST', `${helpPath}/:id/screenshot`, ({ user, params, json }) => {
    // The case is looked up before the picture is decoded, and the file is kept only after its
    // bytes were held against the stated type. A call that fails at either step stores nothing and
    // leaves the list of screenshots alone.
    const about = ownCase(user, params.id, 'HELP_CASE');
    const { base64, mime_type } = read(Screenshot, json, refused);
    const file = { type: mime_type, bytes: Buffer.from(base64, 'base64') };
    if (!fitsType(file)) throw new Refusal(415, 'FILE_TYPE_NOT_ACCEPTED');
    about.screenshots.push(keepFile(file));
    return {};
  }),
];

type CaseCall = Pick<SignedInCall, 'user' | 'json'> & { params: { id: string } };
/**
 * Finds the case first, then wraps the reading and adding of the message in `add`, so the body is
 * read only when the message is really to be added. Help requests go through `requested` even
 * without an id. The case's id is part of the key, which keeps the same request id in two cases
 * apart.
 */
function reply({ user, params, json }: CaseCall, path: string, kind: Kind) {
  const about = ownCase(user, params.id, kind);
  const add = () => addReply(about, read(Reply, json, refused).body);
  // A message to the safety team counts also without an id of its own; with one it is kept once.
  if (kind === 'SAFETY_CASE' && json.request_id === undefined) add();
  else requested(user, `${path} ${about.id}`, json, add);
  return {};
}

const made = (about: Case) => ({ case: shown(about), reference: referenceOf(about) });

/**
 * Swaps each message's internal `from` for the role name the phone is given, so OWNER goes out as
 * DRIVER and DESK as SYSTEM. A new kind of sender needs an entry in `roles`, or its messages go
 * out without a role.
 */
function detail(user: User, id: string, kind: Kind) {
  const about = ownCase(user, id, kind);
  const roles = { OWNER: 'DRIVER', TEAM: 'SAFETY_AGENT', DESK: 'SYSTEM' };
  return {
    case: shown(about),
    messages: about.messages.map(({ from, ...entry }) => ({ ...entry, author_role: roles[from] })),
  };
}

/**
 * Names the fields one by one, so messages, screenshots and whatever is later added to `Case` stay
 * out of the answers until listed here. `detail` adds the messages itself.
 */
const shown = ({ id, topic, status, job_id, description, created_at, updated_at }: Case) => ({
  id,
  topic,
  status,
  job_id,
  description,
  created_at,
  updated_at,
});
