import * as v from 'valibot';
import { permissionList, sharedPermissions } from './sharedPermissions';

/** Whom the rider asks: by address, by number, or by the token of a code that was scanned. */
export type SharedTarget = { method: 'EMAIL' | 'PHONE' | 'QR'; value: string };

export const draftSchema = v.object({
  method: v.picklist(['EMAIL', 'PHONE']),
  email: v.pipe(v.string(), v.maxLength(254)),
  phone: v.pipe(v.string(), v.maxLength(40)),
  permissions: permissionList,
});
/** The request as the rider left it. */
export type SharedDraft = v.InferOutput<typeof draftSchema>;

export const emptySharedDraft = (): SharedDraft => ({
  method: 'EMAIL',
  email: '',
  phone: '',
  permissions: [...sharedPermissions],
});

/** Whom a draft names; null while what was typed is no address or number. */
export function normaliseSharedTarget({ method, email, phone }: SharedDraft): SharedTarget | null {
  if (method === 'EMAIL') {
    const value = email.trim().toLowerCase();
    return value.length <= 254 && /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(value) ? { method, value } : null;
  }
  const value = phone.replace(/[\s()-]/g, '').replace(/^0(?=[1-9]\d{8}$)/, '+27');
  return /^\+[1-9]\d{7,14}$/.test(value) ? { method, value } : null;
}

/** The text in a business profile's code; `type` says what the code is for. */
export const qrPayload = (type: string) =>
  v.pipe(
    v.string(),
    v.maxLength(2048),
    v.parseJson(),
    v.object({
      type: v.literal(type),
      v: v.literal(1),
      token: v.pipe(v.string(), v.regex(/^[\w-]{20,512}$/)),
    }),
  );
const inviteSchema = qrPayload('VURO_BUSINESS_ACCESS_INVITE');

/** Null for every code that isn't the invitation of a business profile. */
export function parseBusinessInvite(scanned: string): SharedTarget | null {
  const read = v.safeParse(inviteSchema, scanned);
  return read.success ? { method: 'QR', value: read.output.token } : null;
}
