import * as v from 'valibot';
import { normalizeEmail, validEmail } from '../rules';

const finite = v.pipe(v.number(), v.finite());

const emailDraftSchema = v.object({
  fullName: v.string(),
  mobile: v.string(),
  declaredGender: v.picklist(['MALE', 'FEMALE']),
  email: v.pipe(v.string(), v.transform(normalizeEmail), v.check(validEmail)),
  sentAt: finite,
  resendAt: finite,
});

/** A registration that waits for its e-mailed code. It never holds the password. */
export type EmailDraft = v.InferOutput<typeof emailDraftSchema>;

/** The draft if it is whole and of the last 24 hours; a minute in the future forgives a clock that was set back. */
export function pendingEmail(value: unknown): EmailDraft | null {
  const draft = v.safeParse(emailDraftSchema, value);
  if (!draft.success) return null;
  const age = Date.now() - draft.output.sentAt;
  return age >= -60_000 && age <= 86_400_000 ? draft.output : null;
}
