import * as v from 'valibot';
import { beginActOf, requestFor } from '../../core/act';
import type { Answer, ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import type { Job } from '../../core/records/trip';
import { type BookingBody, exactTime, isFunded, lowerUuid, uuid, validFamilyBooking } from './familyBooking';

/** What became of a family's request: a trip, closed without one, or neither so far. */
export type BookingStatus = { found: boolean; closed: boolean; jobId: string | null };

type Fields = Record<string, unknown>;

type Terms = {
  endpoint: string;
  /** The code of an answer that doesn't keep to them */
  invalid: string;
  id: v.GenericSchema<string>;
  /** What every status says */
  always: Fields;
  /** What it repeats of the request once that is decided, and holds as null before */
  settled: (body: BookingBody) => Fields;
  intent: (body: BookingBody) => Fields;
};

/** How the service speaks of the requests that are paid in cash, and of those paid from the family's wallet. */
const cash: Terms = {
  endpoint: '/v1/me/family/ride-bookings',
  invalid: 'FAMILY_RIDE_RESPONSE_INVALID',
  id: uuid,
  always: { contract: 'VURO_FAMILY_RIDES_1', billing_integrated: false, live_location_shared: false },
  settled: (body) => ({ consent_version: body.family_consent_version }),
  intent: ({ payment_method, queue_mode }) => ({ payment_method, queue_mode }),
};
const funded: Terms = {
  endpoint: '/v1/me/family/funded-bookings',
  invalid: 'FAMILY_FUNDING_RESPONSE_INVALID',
  id: lowerUuid,
  always: {
    contract: 'VURO_FAMILY_FUNDED_BOOKING_1',
    creation_enabled: false,
    settlement_integrated: false,
    live_collection_integrated: false,
  },
  settled: (body) => ({ request_id: Object(body.family_funding).request_id }),
  intent: ({ payment_method, queue_mode, family_funding, family_consent_version }) => {
    const { approval_revision, reviewed_amount_cents, terms_version } = Object(family_funding);
    return {
      payment_method,
      queue_mode,
      approval_revision,
      reviewed_amount_cents,
      currency: 'ZAR',
      reservation_terms: terms_version,
      history_terms: family_consent_version,
      confirmed: true,
    };
  },
};
const termsOf = (body: BookingBody) => (isFunded(body) ? funded : cash);

export const familyBookingEndpoint = (body: BookingBody) => termsOf(body).endpoint;

/** Fails unless the answer says that this very request became a trip of the rider's. */
export function confirmFamilyBookingResult(answer: Answer, body: BookingBody, owner: string): void {
  const { ok, job, family_context, funding_context, already_created } = answer;
  const { quote_id, family_id, payment_method } = body;
  const { id } = Object(job);
  const confirmed = isFunded(body)
    ? holds(job, { payment_method }) &&
      typeof already_created === 'boolean' &&
      readStatus(funding_context, body, owner)?.jobId === id
    : holds(family_context, {
        family_id,
        quote_id,
        job_id: id,
        consent_version: body.family_consent_version,
        sharing: 'PAST_TRIPS_ONLY',
        billing_integrated: false,
        wallet_debited: false,
      });
  const own = ok === true && v.is(uuid, id) && holds(job, { quote_id, rider_user_id: owner });
  if (!own || !confirmed) throw new ApiError(termsOf(body).invalid);
}

type Api = Pick<ApiClient, 'request' | 'epoch' | 'session'>;

/** Under which family a ride was requested; null for one of the rider's own. */
export async function familyOfRide(api: Api, owner: string, { quote_id, payment_method }: Job) {
  const { endpoint, always } = termsOf({ payment_method });
  if (!v.is(uuid, quote_id)) return null;
  const answer = await requestFor(api, owner, `${endpoint}/${quote_id}`);
  const { family_id } = answer;
  const isFound = holds(answer, { ...always, ok: true, user_id: owner, quote_id, found: true });
  return isFound && v.is(uuid, family_id) ? family_id : null;
}

/** Asks what became of a saved request. */
export const checkFamilyBooking = (api: Api, owner: string, body: BookingBody) =>
  askStatus(api, owner, body, (path) => api.request(path));

/** Has a request closed for good if no trip came of it; one that exists is found, and stays as it is. */
export const closeFamilyBooking = (api: Api, owner: string, body: BookingBody) =>
  askStatus(api, owner, body, (path) => {
    const { request_id } = Object(body.family_funding);
    return api.request(`${path}/close`, 'POST', {
      family_id: body.family_id,
      ...(isFunded(body) && { request_id }),
      intent: { ...termsOf(body).intent(body), scheduled_pickup_at: body.scheduled_pickup_at ?? null },
      confirmed: true,
    });
  });

async function askStatus(
  api: Api,
  owner: string,
  body: BookingBody,
  ask: (path: string) => Promise<Answer>,
): Promise<BookingStatus> {
  const { endpoint, invalid } = termsOf(body);
  if (!validFamilyBooking(body)) throw new ApiError(invalid);
  const act = beginActOf(api, owner);
  const answer = await ask(`${endpoint}/${body.quote_id}`);
  act.check();
  const status = readStatus(answer, body, owner);
  if (!status) throw new ApiError(invalid);
  return status;
}

/** A status counts only when it speaks of this request in every point; else there is none. */
function readStatus(answer: unknown, body: BookingBody, owner: string): BookingStatus | null {
  const terms = termsOf(body);
  const { quote_id, family_id } = body;
  const { found, closed, job_id: jobId, reservation_id, intent, server_time } = Object(answer);
  const about = { ...terms.always, ok: true, user_id: owner, quote_id };
  const undecided = typeof found !== 'boolean' || typeof closed !== 'boolean' || (found && closed);
  if (undecided || !holds(answer, about)) return null;

  const settled = { family_id, ...terms.settled(body) };
  const nothing = Object.fromEntries(['intent', ...Object.keys(settled)].map((key) => [key, null]));
  const fits = found || closed ? holds(answer, settled) && intentFits(intent, body) : holds(answer, nothing);
  const isMade = (id: unknown) => (found ? v.is(terms.id, id) : id === null);
  const reserved = !isFunded(body) || (isMade(reservation_id) && v.is(exactTime, server_time));
  return fits && reserved && isMade(jobId) ? { found, closed, jobId } : null;
}

function intentFits(intent: unknown, body: BookingBody): boolean {
  const expected = termsOf(body).intent(body);
  const { scheduled_pickup_at: time } = Object(intent);
  const instant = (text: unknown) => Date.parse(String(text));
  const sameTime = body.scheduled_pickup_at
    ? instant(time) === instant(body.scheduled_pickup_at) && (!isFunded(body) || v.is(exactTime, time))
    : time === null;
  const complete = !isFunded(body) || Object.keys(Object(intent)).length === Object.keys(expected).length + 1;
  return sameTime && complete && holds(intent, expected);
}

const holds = (record: unknown, fields: Fields) =>
  Object.entries(fields).every(([name, value]) => Object(record)[name] === value);
