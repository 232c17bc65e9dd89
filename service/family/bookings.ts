/*
 * Keeps what became of each request to ride for a family, and answers questions about it. A
 * request is known by its user and quote, and ends either with a ride or closed without one.
 * Booking, closing and looking up all go through the same table, which is how a closed request
 * stops a late booking and a booked one survives a late closing. The two reviews stand apart: they
 * weigh a quote against the wallet and the owner's permissions, and record nothing.
 */
import { randomUUID } from 'node:crypto';
import { isDeepStrictEqual } from 'node:util';
import {
  exactOptional,
  type InferOutput,
  integer,
  isoTimestamp,
  literal,
  minValue,
  nullable,
  number,
  picklist,
  pipe,
  strictObject,
  string,
  uuid,
} from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { balanceOf, walletOf } from '../money/ledger.ts';
import { book } from '../trip/booking.ts';
import { quoteOf } from '../trip/quotes.ts';
import { type Job, jobs, type User } from '../world.ts';
import { permissionFor } from './consents.ts';
import { type Family, familyOf, roleIn } from './families.ts';

const historyTerms = 'VURO_FAMILY_HISTORY_1';
const id = pipe(string(), uuid());
const time = pipe(string(), isoTimestamp());
/**
 * Whole and at least 1; it serves for revisions as well as for cents.
 */
const amount = pipe(number(), integer(), minValue(1));
const queue_mode = picklist(['STANDARD', 'PRIORITY']);

/**
 * Strict, so a field that isn't listed is refused and not silently dropped. The pickup time may be
 * left out but not sent as null, unlike in the intents below.
 */
const CashRide = strictObject({
  quote_id: id,
  family_id: id,
  family_consent_version: literal(historyTerms),
  family_sharing_confirmed: literal(true),
  payment_method: literal('CASH'),
  queue_mode,
  scheduled_pickup_at: exactOptional(time),
});

const cashIntent = strictObject({
  payment_method: literal('CASH'),
  queue_mode,
  scheduled_pickup_at: nullable(time),
});
const walletIntent = strictObject({
  payment_method: literal('FAMILY_WALLET'),
  queue_mode,
  scheduled_pickup_at: nullable(time),
  approval_revision: amount,
  reviewed_amount_cents: amount,
  currency: literal('ZAR'),
  reservation_terms: literal('VURO_FAMILY_TRAVELLER_RESERVATION_1'),
  history_terms: literal(historyTerms),
  confirmed: literal(true),
});
/**
 * Which shape a closing must have depends on who pays: the wallet's also names its own request_id.
 */
const Closing = {
  cash: strictObject({ family_id: id, intent: cashIntent, confirmed: literal(true) }),
  wallet: strictObject({ family_id: id, request_id: id, intent: walletIntent, confirmed: literal(true) }),
};
type Payer = keyof typeof Closing;

/** What became of each request: a ride, or none for good. */
type Outcome = {
  payer: Payer;
  family_id: string;
  intent: InferOutput<typeof cashIntent> | InferOutput<typeof walletIntent>;
  request_id: string | null;
  /**
   * Null means closed for good, not pending: a request that is still undecided has no entry at
   * all.
   */
  job: string | null;
};
/**
 * Keyed by keyOf, which leaves out the payer. One user has one outcome per quote, so a quote
 * closed for the wallet can't be booked in cash for the family either.
 */
const outcomes = table<Outcome>('family requests');

/** The rides that were booked for this family. */
export const ridesOf = ({ id }: Pick<Family, 'id'>): Job[] =>
  [...outcomes.values()].flatMap(({ family_id, job }) => (family_id === id && jobs.get(job ?? '')) || []);

export const isFamilyRide = (id: string) => outcomes.values().some(({ job }) => job === id);

/** A ride that the family's wallet pays for. */
export function keepWalletRide(user: User, family: Family, job: Job) {
  // Such a ride didn't come through a request of its own, so the intent is put together here in
  // the shape that walletIntent describes, and familyRequest can show it like any other.
  const intent = {
    payment_method: 'FAMILY_WALLET',
    queue_mode: job.queue_mode,
    scheduled_pickup_at: null,
    approval_revision: 1,
    reviewed_amount_cents: job.quoted_total_cents,
    currency: 'ZAR',
    reservation_terms: 'VURO_FAMILY_TRAVELLER_RESERVATION_1',
    history_terms: historyTerms,
    confirmed: true,
  } as const;
  const asked = { payer: 'wallet', family_id: family.id, intent, request_id: randomUUID() } as const;
  // A job without a quote is filed under its own id, so it still gets an entry and ridesOf finds
  // it.
  outcomes.set(keyOf(user, job.quote_id ?? job.id), { ...asked, job: job.id });
}

const keyOf = (user: User, quoteId: string) => `${user.id} ${quoteId}`;

/** Books a ride that its traveller pays in cash, and whose history the family will see. Sent again, it is the same one. */
export function bookForFamily(user: User, json: Record<string, unknown>) {
  const { quote_id, family_id, scheduled_pickup_at = null, ...asked } = read(CashRide, json);
  // A time left out has become null by now, so the intent has the same shape at each sending and a
  // repeat compares as equal.
  const intent = {
    payment_method: asked.payment_method,
    queue_mode: asked.queue_mode,
    scheduled_pickup_at,
  };
  const known = outcomes.get(keyOf(user, quote_id));
  // Looked at first: a closed request stays closed, whatever family or intent is sent with it.
  if (known && !known.job) throw new Refusal(409, 'FAMILY_REQUEST_CLOSED');
  if (known && !(known.family_id === family_id && isDeepStrictEqual(known.intent, intent)))
    throw new Refusal(409, 'FAMILY_REQUEST_CHANGED');
  if (!known) {
    // The family itself isn't needed here; the call is made for what it refuses. A repeat skips
    // it, having passed the first time.
    familyOf(user, family_id);
    // Booked without the family, it stays the rider's own.
    if (jobs.values().some((job) => job.quote_id === quote_id))
      throw new Refusal(409, 'FAMILY_REQUEST_CHANGED');
  }
  // A repeat calls book again with the same quote, so getting the same ride rests on book. If it
  // throws, no outcome is written and the request stays open for another try. Nothing is awaited
  // between the lookup above and the entry below, so no closing can slip in between.
  const job = book(user, { quote_id, ...intent });
  outcomes.set(keyOf(user, quote_id), { payer: 'cash', family_id, intent, request_id: null, job: job.id });
  return {
    job,
    family_context: {
      family_id,
      quote_id,
      job_id: job.id,
      consent_version: historyTerms,
      sharing: 'PAST_TRIPS_ONLY',
      billing_integrated: false,
      wallet_debited: false,
    },
  };
}

export function familyRequest(user: User, payer: Payer, quoteId: string) {
  const known = outcomes.get(keyOf(user, quoteId));
  // An outcome for the other payer counts as none, so the answer is then neither found nor closed.
  // Found means that a ride came, closed that none will, and both false that nothing is recorded
  // for this payer.
  const outcome = known?.payer === payer ? known : undefined;
  const found = Boolean(outcome?.job);
  const settled = {
    user_id: user.id,
    quote_id: quoteId,
    found,
    closed: Boolean(outcome) && !found,
    job_id: outcome?.job ?? null,
    family_id: outcome?.family_id ?? null,
    intent: outcome?.intent ?? null,
  };
  if (payer === 'cash')
    return {
      ...settled,
      contract: 'VURO_FAMILY_RIDES_1',
      consent_version: outcome ? historyTerms : null,
      billing_integrated: false,
      live_location_shared: false,
    };
  return { ...settled, ...walletTerms(), request_id: outcome?.request_id ?? null, reservation_id: null };
}

/** Closes a request, of which no ride can come any more. If one has come already, it stays, and is the answer. */
export function closeFamilyRequest(user: User, payer: Payer, quoteId: string, json: Record<string, unknown>) {
  const closing = read(Closing[payer], json);
  // The quote's id is checked as a uuid before it becomes part of a key.
  const key = keyOf(user, read(id, quoteId));
  // An entry that is there is left alone, be it a ride or an earlier closing, so closing twice
  // changes nothing.
  if (!outcomes.has(key)) {
    const { family_id, intent } = closing;
    const request_id = 'request_id' in closing ? closing.request_id : null;
    // The entry without a job is what makes a later bookForFamily fail with FAMILY_REQUEST_CLOSED.
    outcomes.set(key, { payer, family_id, intent, request_id, job: null });
  }
  return familyRequest(user, payer, quoteId);
}

/** Nobody can ride from a family's wallet yet; what its owner allows can be looked at. */
const walletTerms = () => ({
  contract: 'VURO_FAMILY_FUNDED_BOOKING_1',
  server_time: timestamp(),
  creation_enabled: false,
  settlement_integrated: false,
  live_collection_integrated: false,
});

/** The priced trip that a review is asked for, and by which of the owner's decisions the wallet may pay for it. */
function reviewOf(user: User, familyId: string, query: URLSearchParams) {
  const family = familyOf(user, familyId);
  const quote = quoteOf(user, query.get('quote_id'));
  if (!quote) throw new Refusal(404, 'QUOTE_NOT_FOUND');
  const queue = read(queue_mode, query.get('queue_mode'));
  const amount_cents = queue === 'PRIORITY' ? quote.priority_total_cents : quote.standard_total_cents;
  const quote_active = Date.parse(quote.expires_at) > now();
  // The owner's wallet has to cover the whole amount for the chosen queue. With 9000 in it, a
  // standard total of 8000 passes and a priority total of 9500 doesn't; a quote that has run out
  // fails whatever the balance.
  const pays = quote_active && balanceOf(walletOf({ id: family.owner })) >= amount_cents;
  return {
    family,
    quote,
    // Null when the wallet can't pay, without asking for the permission, so the callers can't tell
    // an empty wallet from a missing permission by this value alone.
    allowed: (name: 'reservations' | 'fare') => (pays ? permissionFor(family, user, name) : null),
    answer: {
      ...walletTerms(),
      user_id: user.id,
      family_id: family.id,
      quote_id: quote.id,
      queue_mode: queue,
      scheduled_pickup_at: query.get('scheduled_pickup_at'),
      amount_cents,
      currency: 'ZAR',
      quote_active,
      reservation_made: false,
    },
  };
}

export function fundingReview(user: User, familyId: string, query: URLSearchParams) {
  const { family, quote, allowed, answer } = reviewOf(user, familyId, query);
  const approval_revision = allowed('reservations');
  // The answer is spread first so that fields named after it win; fareReview relies on this to
  // replace the contract.
  return {
    ...answer,
    family_label: family.label,
    role: roleIn(family, user),
    pickup_address: quote.pickup_address,
    dropoff_address: quote.dropoff_address,
    quote_expires_at: quote.expires_at,
    reservation_eligible: approval_revision !== null,
    approval_revision,
  };
}

export function fareReview(user: User, familyId: string, query: URLSearchParams) {
  const { allowed, answer } = reviewOf(user, familyId, query);
  const permission_revision = allowed('fare');
  // The most that may be taken is the amount under review, not what the wallet holds, and null
  // without a permission.
  return {
    ...answer,
    contract: 'VURO_FAMILY_FARE_PERMISSION_1',
    permission_available: permission_revision !== null,
    permission_revision,
    maximum_cents: permission_revision === null ? null : answer.amount_cents,
    coverage: 'RESERVED_AMOUNT_ONLY',
    owner_terms: 'VURO_FAMILY_FARE_PERMISSION_1',
    traveller_terms: 'VURO_FAMILY_TRAVELLER_FARE_1',
  };
}
