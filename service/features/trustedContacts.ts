/*
 * Lets users keep a list of trusted contacts. New and changed details are validated first, and a
 * contact must keep a phone number or an email address. The handlers then change the user's own
 * list, or the contact object in it, in place.
 */
import { randomUUID } from 'node:crypto';
import { boolean, nullish, object, optional, partial, pipe, regex, string } from 'valibot';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import * as fields from '../fields.ts';
import { addOnce, trustedContactsOf as of, type TrustedContact } from '../safety/contacts.ts';
import { forUsers } from '../sessions.ts';
import type { User } from '../world.ts';

const Details = object({
  contact_name: fields.shortText,
  relationship: nullish(fields.shortText, null),
  phone: nullish(pipe(string(), regex(/^\+?\d[\d ()-]{2,30}$/)), null),
  email: nullish(fields.email, null),
});
const New = object({
  ...Details.entries,
  notify_trip_started: optional(boolean(), false),
  share_live_location: optional(boolean(), false),
  notify_trip_completed: optional(boolean(), false),
  notify_sos: optional(boolean(), false),
});

export const routes = [
  forUsers('GET', '/v1/me/trusted-contacts', ({ user }) => ({ contacts: of(user) })),

  forUsers('POST', '/v1/me/trusted-contacts', ({ user, json }) => {
    const details = reachable(read(New, json, refused));
    return { contact: addOnce(of(user), { id: randomUUID(), is_active: true as const, ...details }) };
  }),

  forUsers('PATCH', '/v1/me/trusted-contacts/:id', ({ user, params, json }) => {
    const contact = find(user, params.id);
    // partial leaves omitted keys out instead of giving them their null default, so they keep
    // their old values; an explicit null clears an optional field.
    const changed = read(partial(Details), json, refused);
    // Tests a merged copy before the stored contact is touched: with only a phone on file, sending
    // a null phone is refused and the old number stays.
    reachable({ ...contact, ...changed });
    return { contact: Object.assign(contact, changed) };
  }),

  forUsers('DELETE', '/v1/me/trusted-contacts/:id', ({ user, params }) => {
    const list = of(user);
    // find throws for an unknown id before indexOf could give -1, with which splice would remove
    // the last contact.
    list.splice(list.indexOf(find(user, params.id)), 1);
    return {};
  }),
];

const refused = 'INVALID_TRUSTED_CONTACT';

function reachable<Item extends { phone: string | null; email: string | null }>(contact: Item): Item {
  if (!contact.phone && !contact.email) throw new Refusal(400, refused);
  return contact;
}

function find(user: User, id: string): TrustedContact {
  const contact = of(user).find((each) => each.id === id);
  if (!contact) throw new Refusal(404, 'TRUSTED_CONTACT_NOT_FOUND');
  return contact;
}
