import type { ApiClient } from '../../core/apiClient';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import type { TrustedContact } from '../../core/records/trustedContact';
import { activeTrustedContacts, contactPaths } from './safetyContacts';

/** Whom a driver can write to in an emergency. */
export type HelpContact = Pick<TrustedContact, 'id' | 'contact_name' | 'phone' | 'email'>;

const keyOf = (userId: string) => `vuro.driver.help-contacts.${userId}`;
/**
 * Has the id of this phone's last driver, whose contacts show while nobody is signed in. The emergency page is there
 * then only for a driver whom the backend has signed out during a ride.
 */
const last = keyOf('last');
/** Some phones take no longer records. */
const longest = 2000;

/** The phone keeps them, for the moment in which there is no line. */
export async function readHelpContacts(api: ApiClient): Promise<HelpContact[]> {
  const userId = api.session?.user.id ?? '';
  const contacts = activeTrustedContacts(await api.request(contactPaths.trusted));
  void keepHelpContacts(userId, contacts);
  return contacts;
}

let written = '';

export async function keepHelpContacts(userId: string, contacts: readonly HelpContact[]) {
  const kept = contacts
    .filter(({ phone, email }) => phone || email)
    .map(({ id, contact_name, phone, email }) => ({ id, contact_name, phone, email }));
  while (JSON.stringify(kept).length > longest) kept.pop();
  const record = JSON.stringify(kept);
  // The contacts' page reads them every minute.
  if (written === userId + record) return;
  try {
    await writeLocalValue(keyOf(userId), record);
    written = userId + record;
  } catch {
    // The next reading tries again.
  }
}

/** Whoever signs in is this phone's driver from then on, whether there is a line for their contacts or not. */
export async function keepDriver(userId: string) {
  if (userId !== (await readLocalValue(last))) await writeLocalValue(last, userId);
}

/** The contacts as the phone last read them. */
export async function recallHelpContacts(userId: string): Promise<HelpContact[]> {
  try {
    const whose = userId || (await readLocalValue(last));
    const kept = whose && JSON.parse((await readLocalValue(keyOf(whose))) ?? '[]');
    return kept ? activeTrustedContacts({ contacts: kept }) : [];
  } catch {
    return [];
  }
}
