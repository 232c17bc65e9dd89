import * as v from 'valibot';
import { time } from '../../core/answers';

const count = v.pipe(v.number(), v.safeInteger(), v.minValue(0));
const pin = v.looseObject({ configured: v.boolean(), updated_at: v.fallback(v.nullish(time), undefined) });

/** How far a driver has set up what keeps drivers safe. */
const schema = v.looseObject({
  ok: v.literal(true),
  contract: v.literal('VURO_DRIVER_SAFETY_PHASE5_V1'),
  trusted_contacts_count: count,
  emergency_contacts_count: count,
  pins: v.looseObject({ normal: pin, duress: pin, policy: v.optional(v.unknown()) }),
  dezoruvov: v.looseObject({ status: v.picklist(['ENABLED', 'DISABLED', 'UNAVAILABLE']) }),
});
export type SafetyConfiguration = v.InferOutput<typeof schema>;

/** Null for an answer that doesn't say it: the pages then call it unavailable. */
export function readConfiguration(answer: unknown): SafetyConfiguration | null {
  const read = v.safeParse(schema, answer);
  return read.success ? read.output : null;
}

/** What stands for a PIN that nobody may see. */
export const pinState = (pin: { configured: boolean } | undefined) =>
  pin ? (pin.configured ? 'Configured' : 'Not Set Up') : 'Unavailable';
