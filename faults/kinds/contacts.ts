import { type ComponentProps, createElement, useState } from 'react';
import { emergencyContactsOf, trustedContactsOf } from '../../service/safety/contacts.ts';
import type { User } from '../../service/world.ts';
import { useAction } from '../../src/core/useAction.ts';
import { blankContact } from '../../src/driver/safety/contactRules.ts';
import type { ContactKind } from '../../src/driver/safety/safetyContacts.ts';
import { useContactList } from '../../src/driver/safety/useContactList.ts';
import { useSafetyContacts } from '../../src/driver/safety/useSafetyContacts.ts';
import { TrustedContacts } from '../../src/rider/account/TrustedContacts.tsx';
import type { TrustedContactsView } from '../../src/rider/account/TrustedContactsView.tsx';
import { newContact } from '../../src/rider/account/trustedContact.ts';
import { type Behind, failed, kindOf, pageOf } from '../kind.ts';
import type { Running } from '../phone.ts';

const namesOf = (person: User) => trustedContactsOf(person).map(({ contact_name }) => contact_name);

const trusted = kindOf<ComponentProps<typeof TrustedContactsView>>({
  role: 'RIDER',
  page: ({ api }) => createElement(TrustedContacts, { api }),
  wish: ({ busy, editor }, next) => (busy || editor ? undefined : `Friend ${next}`),
  steps: (mark) => [
    ({ onAdd }) => onAdd(),
    ({ onDraft }) => onDraft({ ...newContact, contact_name: mark, phone: '0821234567' }),
    ({ editor, onSave }) => editor && onSave(editor),
  ],
  said: ({ busy, note, saveError, uncertain }) =>
    busy ? 'busy' : note ? 'done' : uncertain ? 'open' : saveError ? 'refused' : 'quiet',
  shows: ({ contacts }) => contacts?.map(({ contact_name }) => contact_name),
  // Whoever isn't sure closes the form, and looks whether the list has it.
  goOn: ({ editor, uncertain, onCloseEditor, onRefresh, onSave }) =>
    editor ? (uncertain ? onCloseEditor() : onSave(editor)) : onRefresh(),
  kept: namesOf,
});

const driversPage = pageOf(({ api, kind }: Pick<Running, 'api'> & { kind: ContactKind }) => {
  const [notice, onNotice] = useState('');
  const list = useContactList(api, kind);
  const host = { api, kind, list, action: useAction(), startsWith: 'list', onNotice } as const;
  return { ...useSafetyContacts({ ...host, onChanged: list.refresh }), notice };
});

const ofDriver = (kind: ContactKind, kept: (person: User) => string[]) =>
  kindOf<Behind<typeof driversPage>>({
    role: 'DRIVER',
    page: ({ api }) => driversPage({ api, kind }),
    wish: ({ busy, mode, list }, next) =>
      busy || mode !== 'list' || !list.contacts ? undefined : `Friend ${next}`,
    steps: (mark) => [
      ({ turnTo }) => turnTo('add'),
      ({ change }) =>
        change({
          ...blankContact,
          ...{ first_name: 'Friend', last_name: mark.slice(7), relationship: 'Friend', permission: true },
          phone: `082${mark.slice(7).padStart(7, '0')}`,
        }),
      ({ save }) => save(),
    ],
    said: ({ busy, settled, notice, error, unconfirmed }) =>
      busy ? 'busy' : settled || notice ? 'done' : unconfirmed ? 'open' : error ? failed(error) : 'quiet',
    shows: ({ list }) => list.contacts?.map(({ name }) => name),
    goOn: ({ list, mode, unconfirmed, save }) =>
      mode === 'add' && !unconfirmed ? save() : void list.refresh(),
    kept,
  });

export const contacts = {
  'trusted contact': trusted,
  'driver’s trusted contact': ofDriver('trusted', namesOf),
  'emergency contact': ofDriver('emergency', (person) =>
    emergencyContactsOf(person).map(({ first_name, last_name }) => `${first_name} ${last_name}`),
  ),
};
