import { timestamp } from './clock.ts';
import { table } from './store.ts';

export type Mail = { to: string; subject: string; text: string; code: string | null; at: string };

const boxes = table<Mail[]>('mails');

/** Nothing leaves this machine: mails are read on the page /local/ and by tests. */
export function sendMail(mail: { to: string; subject: string; text: string; code?: string }) {
  const box = boxes.of(mail.to, () => []);
  box.unshift({ code: null, ...mail, at: timestamp() });
  box.splice(50);
}

/** Newest first; of everybody when no address is given. */
export function mailsTo(address?: string): Mail[] {
  if (address !== undefined) return boxes.get(address.trim().toLowerCase()) ?? [];
  return [...boxes.values()].flat().toSorted((one, other) => other.at.localeCompare(one.at));
}
