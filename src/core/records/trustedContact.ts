import * as v from 'valibot';
import { flag, text } from '../answers';

/** Somebody whom a rider or a driver trusts, as the account keeps them. */
export const trustedContactSchema = v.looseObject({
  id: v.string(),
  contact_name: v.fallback(v.string(), ''),
  relationship: text,
  phone: text,
  email: text,
  is_active: flag,
});
export type TrustedContact = v.InferOutput<typeof trustedContactSchema>;
