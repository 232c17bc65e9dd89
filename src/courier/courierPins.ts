import type { ApiClient } from '../core/apiClient';
import { serviceNow } from '../core/serviceTime';

export type PinKind = 'pickup' | 'delivery' | 'return' | 'breakdown';
/** A PIN that the booker passes on, and the instant until which it holds. */
export type CourierPin = { value: string; expiresAt: number };

/** Asks for the PIN that the driver has to hear when the parcel next changes hands. */
export async function askCourierPin(
  api: Pick<ApiClient, 'request'>,
  jobId: string,
  kind: PinKind,
): Promise<CourierPin> {
  const id = encodeURIComponent(jobId);
  const parcel = `/v1/courier/jobs/${id}`;
  switch (kind) {
    case 'pickup': {
      const { start_pin, pin_expires_at } = await api.request(`/v1/jobs/${id}/start-pin`, 'POST', {});
      return read(start_pin, pin_expires_at, lost(kind));
    }
    case 'delivery': {
      const { delivery_pin, expires_at } = await api.request(`${parcel}/delivery-pin`, 'POST', {});
      return read(delivery_pin, expires_at, lost(kind));
    }
    case 'return': {
      const { return_pin, expires_at } = await api.request(`${parcel}/return`);
      return read(return_pin, expires_at, lost(kind));
    }
    case 'breakdown': {
      const { job_id, return_pin, expires_at } = await api.request(`${parcel}/breakdown/return-pin`);
      return read(job_id === jobId && return_pin, expires_at, lostReturn);
    }
  }
}

const lost = (kind: string) => `The ${kind} PIN is verified, expired or locked. Refresh the delivery.`;
const lostReturn = 'The return PIN is expired, locked or already verified. Contact VURO support.';

function read(value: unknown, expires: unknown, refusal: string): CourierPin {
  const expiresAt = Date.parse(String(expires));
  // An expired PIN is never shown. The booker has to read why: a button that does nothing helps nobody at the door.
  if (typeof value !== 'string' || !value || !(expiresAt > serviceNow())) throw new Error(refusal);
  return { value, expiresAt };
}
