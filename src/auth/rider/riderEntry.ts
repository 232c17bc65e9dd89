import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { type EmailDraft, pendingEmail } from './emailDraft';

const draftKey = 'vuro.rider.email-verification.v1';
const knownKey = 'vuro.rider.known-account.v1';

export type AuthEntry = {
  draft: EmailDraft | null;
  /** This phone has signed a rider in before. */
  known: boolean;
};

/** Where a rider without a session goes on: at a code that was asked for, at the log-in, or at the start. */
export async function restoreAuthEntry(): Promise<AuthEntry> {
  const [saved, known] = await Promise.all([readLocalValue(draftKey), readLocalValue(knownKey)]);
  const draft = saved ? pendingEmail(parsed(saved)) : null;
  if (saved && !draft) await writeLocalValue(draftKey, null);
  return { draft, known: known === '1' };
}

/** Keeps a registration that waits for its code; anything less than a whole one deletes what was kept. */
export async function saveEmailDraft(draft: Readonly<Record<keyof EmailDraft, unknown>> | null) {
  const whole = pendingEmail(draft);
  await writeLocalValue(draftKey, whole && JSON.stringify(whole));
}

export const rememberRiderAccount = () => writeLocalValue(knownKey, '1');

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}
