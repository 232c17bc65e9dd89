import { randomUUID } from 'node:crypto';
import { isDeepStrictEqual } from 'node:util';
import {
  type InferOutput,
  literal,
  maxLength,
  minLength,
  nullish,
  object,
  partial,
  picklist,
  pipe,
  regex,
  string,
  trim,
} from 'valibot';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import * as fields from '../fields.ts';
import type { User } from '../world.ts';

export type TrustedContact = {
  id: string;
  contact_name: string;
  relationship: string | null;
  phone: string | null;
  email: string | null;
  is_active: true;
  notify_trip_started: boolean;
  share_live_location: boolean;
  notify_trip_completed: boolean;
  notify_sos: boolean;
};

const trusted = table<TrustedContact[]>('trusted contacts');
export const trustedContactsOf = (user: User) => trusted.of(user.id, () => []);

/** A line may bring a call twice, which carries no id: who is in the list already, exactly so, is the one who is meant. */
export function addOnce<Contact extends { id: string }>(list: Contact[], contact: Contact): Contact {
  const known = list.find((each) => isDeepStrictEqual({ ...each, id: '' }, { ...contact, id: '' }));
  if (!known) list.push(contact);
  return known ?? contact;
}

const name = pipe(string(), trim(), minLength(1), maxLength(80));
const phone = pipe(string(), regex(/^\+27\d{9}$/));
const Priority = picklist(['PRIMARY', 'SECONDARY', 'ADDITIONAL']);
const Details = object({
  first_name: name,
  last_name: name,
  relationship: name,
  primary_phone: phone,
  alternative_phone: nullish(phone, null),
  email: nullish(fields.email, null),
  priority: Priority,
  permission_confirmed: literal(true),
});

type EmergencyContact = InferOutput<typeof Details> & { id: string };

const emergency = table<EmergencyContact[]>('emergency contacts');
export const emergencyContactsOf = (user: User) => emergency.of(user.id, () => []);

export function addEmergencyContact(user: User, json: unknown): EmergencyContact {
  const contact = { id: randomUUID(), ...read(Details, json, refused) };
  return rank(user, addOnce(emergencyContactsOf(user), contact), contact.priority);
}

export function changeEmergencyContact(user: User, id: string, json: unknown): EmergencyContact {
  const contact = find(user, id);
  const { priority = contact.priority, ...details } = read(partial(Details), json, refused);
  return rank(user, Object.assign(contact, details), priority);
}

export const rankEmergencyContact = (user: User, id: string, priority: unknown): EmergencyContact =>
  rank(user, find(user, id), read(Priority, priority, refused));

/** The contact who is called first can be removed only if another one takes that place, or as the last. */
export function removeEmergencyContact(user: User, id: string, replacement: unknown) {
  const list = emergencyContactsOf(user);
  const contact = find(user, id);
  if (contact.priority === 'PRIMARY' && list.length > 1) {
    const next = list.find((each) => each.id === replacement && each !== contact);
    if (!next) throw new Refusal(409, 'NEW_PRIMARY_CONTACT_REQUIRED');
    rank(user, next, 'PRIMARY');
  }
  list.splice(list.indexOf(contact), 1);
}

/** Only one is the first. */
function rank(user: User, contact: EmergencyContact, priority: EmergencyContact['priority']) {
  if (priority === 'PRIMARY')
    for (const each of emergencyContactsOf(user))
      if (each.priority === 'PRIMARY') each.priority = 'SECONDARY';
  contact.priority = priority;
  return contact;
}

const refused = 'INVALID_EMERGENCY_CONTACT';

function find(user: User, id: string): EmergencyContact {
  const contact = emergencyContactsOf(user).find((each) => each.id === id);
  if (!contact) throw new Refusal(404, 'EMERGENCY_CONTACT_NOT_FOUND');
  return contact;
}
