import { useRef, useState } from 'react';
import * as v from 'valibot';
import { flag, readAnswer, text } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { useAction } from '../../core/useAction';
import { useClockValue } from '../../core/useClock';
import { useNewest } from '../../core/useNewest';
import { usePolling, usePollValue } from '../../core/usePolling';
import { courierFlowEnabled } from '../../courier/access';
import { courierMutationId, sendCourierMutation } from '../../courier/confirmation';
import { courierConsent } from '../../courier/fare';
import {
  type CourierForm,
  type CourierFormBody,
  courierFormBody,
  courierPassengerLimit,
} from '../../courier/form';
import {
  type CourierPreview,
  type CourierQuote,
  courierPreviewMatches,
  courierQuoteMatches,
} from '../../courier/quote';
import { useCourierAccess } from '../../courier/useCourierAccess';
import { randomUUID } from '../../platform/crypto';
import { hideKeyboard } from '../../ui/page/keyboard';
import type { CourierPending } from './pending';
import { keepParcel, typedParcel } from './typedParcel';

export type CourierBookingProps = {
  api: ApiClient;
  /** Nothing can be changed or sent now. */
  disabled: boolean;
  /** No booking may start now. A parcel can still be described and priced, and its page left. */
  closed?: boolean;
  /** Takes the request over; fails with what went wrong. */
  onBook: (body: CourierPending['body']) => Promise<void>;
};

type Price = { preview: CourierPreview | null; accepted: boolean; quote: CourierQuote | null };
const unpriced: Price = { preview: null, accepted: false, quote: null };

/** Whether the saved price may be booked now. */
const checkSchema = v.looseObject({ fixed_quote_id: text, booking_allowed: flag, quote_expired: flag });

/** From the filled form to a price, and once the sender has accepted that, to the request for a courier. */
export function useCourierBooking(props: CourierBookingProps) {
  const { api, disabled, closed = false, onBook } = props;
  const { busy, error, run, setError } = useAction();
  const newest = useNewest();
  const owner = api.session?.user.id ?? '';
  const [form, setForm] = useState(typedParcel(owner));
  const [place, setPlace] = useState<'pickup' | 'destination' | null>(null);
  const [{ preview, accepted, quote }, setPrice] = useState(unpriced);
  /** The last question for a price: sent again as it is after a lost answer, unless the sender has changed the form. */
  const asked = useRef<CourierFormBody>(null);

  const access = useCourierAccess(api);
  const check = usePolling(
    async () =>
      quote
        ? readAnswer(checkSchema, await api.request(`/v1/courier/fixed-quotes/${quote.id}/booking-preview`))
        : undefined,
    quote?.id ?? '',
    15_000,
  );
  const { data: checked, error: checkError } = check;
  const checkFresh = usePollValue(check, ({ error, updatedAt }, now) => !error && now - updatedAt < 30_000);
  const expired = useClockValue(
    (now) => preview !== null && (preview.expired === true || Date.parse(preview.expires_at) <= now),
  );
  const enabled = courierFlowEnabled(access.data);
  const bookable =
    !closed &&
    quote !== null &&
    accepted &&
    !expired &&
    enabled &&
    access.fresh &&
    checkFresh &&
    checked?.fixed_quote_id === quote.id &&
    checked.booking_allowed === true &&
    checked.quote_expired === false;

  const dropPrice = () => {
    newest.drop();
    asked.current = null;
    setPrice(unpriced);
  };
  return {
    form,
    place,
    preview,
    accepted,
    quote,
    enabled,
    expired,
    bookable,
    /** Whether the saved price may be booked is not known yet. */
    checking: quote !== null && !checked && !checkError,
    busy,
    inactive: disabled || busy,
    failure: error,
    error: access.error || checkError,
    openPlace: setPlace,
    accept: (accepted: boolean) => setPrice((now) => ({ ...now, accepted })),

    change(changes: Partial<CourierForm>) {
      dropPrice();
      setError('');
      const next = { ...typedParcel(owner), ...changes };
      const passengers = Math.min(next.passengers, courierPassengerLimit(next.tier));
      setForm(keepParcel(owner, { ...next, passengers }));
    },

    askPrice: () =>
      run(async () => {
        if (preview) dropPrice();
        const still = newest.begin();
        asked.current ??= courierFormBody(form, randomUUID());
        const body = asked.current;
        const answer = (await api.request('/v1/courier/previews', 'POST', body)).preview;
        if (!still()) return;
        if (!courierPreviewMatches(answer, body)) {
          throw new Error('The returned price does not match these parcel details. Get a fresh price.');
        }
        setPrice({ ...unpriced, preview: answer });
        setPlace(null);
        hideKeyboard();
      }),

    savePrice: () =>
      run(async () => {
        if (!preview || expired || !accepted) {
          throw new Error('Review a current price and accept the return fee first.');
        }
        const still = newest.begin();
        const amount = preview.fare.total_cents;
        const returnFee = preview.fare.return_terms.return_fee_cents;
        const answer = await sendCourierMutation(api, {
          id: preview.id,
          kind: 'quote',
          values: { amount, returnFee, consent: courierConsent },
          path: '/v1/courier/fixed-quotes',
          body: {
            preview_id: preview.id,
            expected_amount_cents: amount,
            expected_return_fee_cents: returnFee,
            consent_version: courierConsent,
          },
        });
        if (!still()) return;
        const saved = answer.quote;
        if (!courierQuoteMatches(saved, preview)) {
          throw new Error('The saved quote differs from the price you reviewed. Get a fresh price.');
        }
        setPrice((now) => ({ ...now, quote: saved }));
      }),

    request: () =>
      run(async () => {
        if (!quote || !bookable) throw new Error('Courier booking is not available yet.');
        const { id } = quote;
        await onBook({
          fixed_quote_id: id,
          request_id: await courierMutationId(api, id, 'booking', { fixed_quote_id: id }),
          consent_version: 'VURO_COURIER_CASH_TEST_BOOKING_V1',
        });
      }),
  };
}
export type CourierBookingState = ReturnType<typeof useCourierBooking>;
