export const relationshipOptions = [
  'Spouse / Partner',
  'Parent',
  'Child',
  'Sibling',
  'Relative',
  'Friend',
  'Other',
] as const;

export const priorityOptions = ['PRIMARY', 'SECONDARY', 'ADDITIONAL'] as const;
export type ContactPriority = (typeof priorityOptions)[number];

/** A contact as it is being written. The last three matter for emergency contacts only. */
export type ContactDraft = {
  first_name: string;
  last_name: string;
  relationship: string;
  phone: string;
  email: string;
  alt_phone: string;
  priority: ContactPriority;
  /** The driver has confirmed that this person agreed. */
  permission: boolean;
};

export const blankContact: ContactDraft = {
  first_name: '',
  last_name: '',
  relationship: '',
  phone: '',
  email: '',
  alt_phone: '',
  priority: 'ADDITIONAL',
  permission: false,
};

export type ContactErrors = { [field in keyof ContactDraft]?: string };

/** A South African number, of a landline too, as "+27" and nine digits; null for anything else. */
export function normalizeZaPhone(text: string): string | null {
  const number = text.replace(/[\s().-]/g, '').replace(/^0(?=\d{9}$)/, '+27');
  return /^\+27\d{9}$/.test(number) ? number : null;
}

/** The rule for an address that may be left out. */
function validEmail(text: string): boolean {
  const email = text.trim();
  return !text || (email.length <= 254 && /^[^\s@]+@[^\s@]+\.[^\s@]{2,}$/.test(email));
}

export function validateContact(draft: ContactDraft): ContactErrors {
  const errors: ContactErrors = {};
  const isName = (text: string) => text.trim().length > 0 && text.trim().length <= 80;
  if (!isName(draft.first_name)) errors.first_name = 'Enter a first name (up to 80 characters).';
  if (!isName(draft.last_name)) errors.last_name = 'Enter a last name (up to 80 characters).';
  if (!isName(draft.relationship)) errors.relationship = 'Choose a relationship.';
  if (!normalizeZaPhone(draft.phone)) errors.phone = 'Enter a valid South African phone number.';
  if (!validEmail(draft.email)) errors.email = 'Enter a valid email address or leave it blank.';
  return errors;
}

/** A number as lists show it: enough to recognise, too little for whoever looks on. */
export function maskedPhone(text: string | null | undefined): string {
  const digits = (text ?? '').replace(/\D/g, '');
  return digits.length >= 4 ? `••• ••• ${digits.slice(-4)}` : 'Not provided';
}
