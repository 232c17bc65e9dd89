import * as v from 'valibot';
import { listOf, readAnswer, text } from '../../core/answers';
import type { Answer } from '../../core/apiClient';
import { trustedContactSchema } from '../../core/records/trustedContact';
import { blankContact, type ContactDraft, normalizeZaPhone, priorityOptions } from './contactRules';

/** Two lists that have nothing to do with each other. */
export type ContactKind = 'trusted' | 'emergency';

export const contactPaths: Record<ContactKind, string> = {
  trusted: '/v1/me/trusted-contacts',
  emergency: '/v1/driver/safety/emergency-contacts',
};

export type SafetyContact = {
  id: string;
  name: string;
  /** What the contact's form opens with. */
  entry: ContactDraft;
};

const trusted = v.looseObject({ contacts: listOf(trustedContactSchema) });

const emergency = v.looseObject({
  contacts: listOf(
    v.looseObject({
      id: v.string(),
      first_name: v.fallback(v.string(), ''),
      last_name: v.fallback(v.string(), ''),
      relationship: v.fallback(v.string(), ''),
      primary_phone: text,
      alternative_phone: text,
      email: text,
      priority: v.fallback(v.picklist(priorityOptions), 'ADDITIONAL'),
    }),
  ),
});

/** The contacts that somebody switched off elsewhere are none. */
export const activeTrustedContacts = (answer: Answer) =>
  readAnswer(trusted, answer).contacts.filter((contact) => contact.is_active !== false);

export const readContacts: Record<ContactKind, (answer: Answer) => SafetyContact[]> = {
  trusted: (answer) =>
    activeTrustedContacts(answer).map(({ id, contact_name: name, relationship, phone, email }) => {
      const [first_name = '', ...more] = name.trim().split(/\s+/);
      return {
        id,
        name,
        entry: {
          ...blankContact,
          first_name,
          last_name: more.join(' '),
          relationship: relationship ?? '',
          phone: phone ?? '',
          email: email ?? '',
        },
      };
    }),
  emergency: (answer) =>
    readAnswer(emergency, answer).contacts.map(({ id, ...contact }) => ({
      id,
      name: `${contact.first_name} ${contact.last_name}`.trim(),
      entry: {
        first_name: contact.first_name,
        last_name: contact.last_name,
        relationship: contact.relationship,
        phone: contact.primary_phone ?? '',
        alt_phone: contact.alternative_phone ?? '',
        email: contact.email ?? '',
        priority: contact.priority,
        permission: true,
      },
    })),
};

/** What is sent for a contact that was checked. A new trusted contact isn't sent anything by itself. */
export function contactBody(kind: ContactKind, draft: ContactDraft, isNew: boolean) {
  const first_name = draft.first_name.trim();
  const last_name = draft.last_name.trim();
  const { relationship } = draft;
  const email = draft.email.trim() || null;
  const phone = normalizeZaPhone(draft.phone);
  if (kind === 'emergency')
    return {
      first_name,
      last_name,
      relationship,
      primary_phone: phone,
      alternative_phone: normalizeZaPhone(draft.alt_phone),
      email,
      priority: draft.priority,
      permission_confirmed: true,
    };
  const silent = {
    notify_trip_started: false,
    share_live_location: false,
    notify_trip_completed: false,
    notify_sos: false,
  };
  return { contact_name: `${first_name} ${last_name}`, relationship, phone, email, ...(isNew && silent) };
}
