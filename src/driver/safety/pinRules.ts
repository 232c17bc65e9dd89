import * as v from 'valibot';

/** The backend's rules for how long safety PINs are. */
const policySchema = v.object({
  configured: v.literal(true),
  min_digits: v.pipe(v.number(), v.integer(), v.minValue(1)),
  max_digits: v.pipe(v.number(), v.integer()),
});

/** The shortest and the longest PIN; null while the rules can't be relied on. */
export function pinLengths(policy: unknown): [least: number, most: number] | null {
  const { success, output } = v.safeParse(policySchema, policy);
  return success && output.max_digits >= output.min_digits ? [output.min_digits, output.max_digits] : null;
}

/** What keeps new PINs from being saved; empty when nothing does. An empty PIN stays as it is. */
export function validatePins(
  normal: string,
  normalAgain: string,
  duress: string,
  duressAgain: string,
  policy: unknown,
): string {
  const lengths = pinLengths(policy);
  if (!lengths) return 'PIN rules are unavailable. Try again later.';
  const fits = (pin: string) =>
    !pin || (/^\d+$/.test(pin) && pin.length >= lengths[0] && pin.length <= lengths[1]);
  if (!fits(normal) || !fits(duress)) return 'PIN entries must follow Vuro’s configured numeric PIN rules.';
  if (normal !== normalAgain || duress !== duressAgain) return 'PIN confirmation entries do not match.';
  if (normal && normal === duress) return 'Your normal and duress PINs must be different.';
  return normal || duress ? '' : 'Enter at least one new PIN.';
}
