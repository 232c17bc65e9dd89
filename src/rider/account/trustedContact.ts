import * as v from 'valibot';
import { itemsOf, readAnswer } from '../../core/answers';
import type { Answer } from '../../core/apiClient';
import { type TrustedContact, trustedContactSchema } from '../../core/records/trustedContact';

const schema = v.looseObject({ contacts: v.pipe(v.array(v.unknown()), itemsOf(trustedContactSchema)) });
export const trustedContacts = (answer: Answer): TrustedContact[] => readAnswer(schema, answer).contacts;

/** A contact as it is being written; a new one has no id yet. */
export type ContactDraft = {
  id: string | null;
  contact_name: string;
  relationship: string;
  phone: string;
  email: string;
};

export const newContact: ContactDraft = {
  id: null,
  contact_name: '',
  relationship: '',
  phone: '',
  email: '',
};

export const draftOf = ({ id, contact_name, relationship, phone, email }: TrustedContact): ContactDraft => ({
  id,
  contact_name,
  relationship: relationship ?? '',
  phone: phone ?? '',
  email: email ?? '',
});

export const canSave = ({ contact_name, phone, email }: ContactDraft) =>
  Boolean(contact_name.trim() && (phone.trim() || email.trim()));

/** Alerts stay as they are on an old contact, and off on a new one. */
export function contactBody({ id, contact_name, relationship, phone, email }: ContactDraft) {
  const fields = {
    contact_name: contact_name.trim(),
    relationship: relationship.trim() || null,
    phone: phone.trim() || null,
    email: email.trim() || null,
  };
  if (id) return fields;
  return {
    ...fields,
    notify_trip_started: false,
    share_live_location: false,
    notify_trip_completed: false,
    notify_sos: false,
  };
}
