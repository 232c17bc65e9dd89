import { keepEqual } from '../keepEqual';

/**
 * Whoever saves a form also sends the fields that they didn't touch. If another phone or the company has changed them
 * since the form opened, it is filled anew: what was typed stays, and the rest is as it stands now. Gives the same form
 * if that changes nothing; else it's to be looked over before it is sent, and says `changedElsewhere`.
 *
 * Fields that are one thing `together` come from one side: from the form if the first of them was typed. So no account
 * number is joined to another bank.
 */
export function refill<Form extends object>(
  form: Form,
  opened: Form,
  now: Form,
  together: readonly (keyof Form)[] = [],
): Form {
  const differs = (other: Form) => (key: keyof Form) => keepEqual(opened[key], other[key]) !== opened[key];
  const isTyped = differs(form);
  const [first] = together.some(differs(now)) ? together : [];
  const stays = (key: keyof Form) => isTyped(first !== undefined && together.includes(key) ? first : key);
  const typed = Object.entries(form).filter(([key]) => stays(key as keyof Form));
  return keepEqual(form, { ...now, ...Object.fromEntries(typed) });
}

export const changedElsewhere =
  'These details have changed elsewhere since you opened them. Check them and what you typed, then save again.';
