import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { ApiError, unclearAnswer, wasLost } from '../../core/apiError';
import { useRest } from '../../core/resting';
import { changedElsewhere, refill } from '../../core/sending/refill';
import type { ActionState } from '../../core/useAction';
import { useNewest } from '../../core/useNewest';
import {
  blankContact,
  type ContactDraft,
  type ContactErrors,
  type ContactPriority,
  normalizeZaPhone,
  validateContact,
} from './contactRules';
import { type ContactKind, contactBody, contactPaths, type SafetyContact } from './safetyContacts';
import type { ContactList } from './useContactList';

export type ContactMode = 'list' | 'add' | 'edit' | 'view';

export type ContactsProps = {
  api: ApiClient;
  kind: ContactKind;
  list: ContactList;
  action: ActionState;
  startsWith: 'list' | 'add';
  /** Reads again all that a changed contact shows in. */
  onChanged: () => Promise<unknown>;
  onNotice: (text: string) => void;
};

/** One of the driver's two lists of contacts, and what is being done with one of them. */
export function useSafetyContacts(props: ContactsProps) {
  const { api, kind, list, action, startsWith, onChanged, onNotice } = props;
  const [mode, setMode] = useState<ContactMode>(startsWith);
  const [id, setId] = useState<string | null>(null);
  const [draft, setDraft] = useState(blankContact);
  /** The contact as it was when its form opened. */
  const [opened, setOpened] = useState(blankContact);
  const [errors, setErrors] = useState<ContactErrors>({});
  const [sheet, setSheet] = useState<'options' | 'removal' | null>(null);
  const [replacement, setReplacement] = useState<string | null>(null);
  const [unconfirmed, setUnconfirmed] = useState(false);
  /** Who stood in the list when this form was sent. */
  const [known, setKnown] = useState<readonly string[] | null>(null);
  // A driver who has gone on while a change was on its way stays where they are by then.
  const visits = useNewest();
  useRest(() => {
    if (sheet === 'removal') setSheet(null);
  });

  const path = contactPaths[kind];
  const pathOf = (contact: string) => `${path}/${encodeURIComponent(contact)}`;
  const contact = list.contacts?.find((each) => each.id === id);
  const others = list.contacts?.filter((each) => each.id !== id) ?? [];
  /** The contact who is called first can be removed only once another one takes that place. */
  const needsReplacement = kind === 'emergency' && contact?.entry.priority === 'PRIMARY' && others.length > 0;

  const fill = (entry: ContactDraft, typed = entry) => {
    setOpened(entry);
    setDraft(typed);
  };
  const turnTo = (next: ContactMode, chosen: SafetyContact | null = null) => {
    visits.drop();
    setMode(next);
    setId(chosen?.id ?? null);
    fill(chosen?.entry ?? blankContact);
    setErrors({});
    setSheet(null);
    setUnconfirmed(false);
    setKnown(null);
    onNotice('');
    action.setError('');
  };

  const openSheet = (next: typeof sheet, chosen = id) => {
    if (made) turnTo('list');
    visits.drop();
    setSheet(next);
    setId(chosen);
    setReplacement(null);
    setUnconfirmed(false);
    action.setError('');
  };

  /** `isDone` tells from a list read afterwards that the change happened, although its answer never came. */
  const write = (
    change: (still: () => boolean) => Promise<unknown>,
    text: string,
    isDone: (now: readonly SafetyContact[]) => boolean = () => false,
  ) =>
    action.run(async () => {
      const still = visits.begin();
      try {
        await change(still);
      } catch (failure) {
        const now = await list.refresh();
        if (!now || !isDone(now)) {
          if (wasLost(failure)) {
            // A new contact may be sent again as soon as a later list doesn't hold them either.
            if (still() && id) setUnconfirmed(true);
            if (!now || !id) list.doubt();
          }
          throw failure;
        }
      }
      if (still()) turnTo('list');
      onNotice(text);
      await onChanged();
    });

  const phone = normalizeZaPhone(draft.phone);
  const holdsNew = (now: readonly SafetyContact[], before: readonly string[] | null) =>
    before !== null &&
    now.some((each) => !before.includes(each.id) && normalizeZaPhone(each.entry.phone) === phone);

  const save = () => {
    const found = validateContact(draft);
    if (kind === 'emergency') {
      if (draft.alt_phone && !normalizeZaPhone(draft.alt_phone))
        found.alt_phone = 'Enter a valid South African alternative number.';
      if (!draft.permission) found.permission = 'Confirm that you have permission to provide these details.';
    }
    setErrors(found);
    if (Object.keys(found).length > 0) return;
    const body = contactBody(kind, draft, !id);
    const before = list.contacts?.map((each) => each.id) ?? null;
    setKnown(before);
    void write(
      async (still) => {
        const fresh = id ? await list.refresh() : [];
        if (!fresh) throw new ApiError('CONNECTION_INTERRUPTED');
        const now = fresh.find((each) => each.id === id)?.entry ?? opened;
        const next = refill(draft, opened, now);
        if (next !== draft) {
          if (still()) fill(now, next);
          throw new Error(changedElsewhere);
        }
        const answer = await (id ? api.request(pathOf(id), 'PATCH', body) : api.request(path, 'POST', body));
        if (!Object(answer.contact).id) throw unclearAnswer();
      },
      'Contact saved.',
      (now) => !id && holdsNew(now, before),
    );
  };

  const rank = (priority: ContactPriority) => {
    if (!id) return;
    void write(
      () => api.request(`${pathOf(id)}/priority`, 'PATCH', { priority }),
      'Contact priority saved.',
      (now) => now.some((each) => each.id === id && each.entry.priority === priority),
    );
  };

  const remove = () => {
    if (!id) return;
    const body =
      kind === 'emergency' ? { replacement_primary_id: needsReplacement ? replacement : null } : undefined;
    void write(
      () => api.request(pathOf(id), 'DELETE', body),
      'Contact removed.',
      (now) => now.every((each) => each.id !== id),
    );
  };

  // If the answer to a change got lost, and the list after it, too, the next list tells whether it happened.
  const { contacts } = list;
  const gone = sheet === 'removal' && !action.busy && Boolean(contacts) && !contact;
  const made = mode === 'add' && !action.busy && contacts !== undefined && holdsNew(contacts, known);
  const settled = (gone && 'Contact removed.') || (made && 'Contact saved.') || '';

  return {
    kind,
    list,
    mode: settled ? 'list' : mode,
    contact,
    others,
    draft,
    errors,
    sheet: settled ? null : sheet,
    settled,
    replacement,
    needsReplacement,
    busy: action.busy,
    error: settled ? '' : action.error,
    /** Sent again now, a change might happen twice, or hit a list that is no longer so. */
    unconfirmed: unconfirmed || list.unread,
    /** This form is on its way; another may be written while the one before still is. */
    sending: action.busy && known !== null,
    change: (fields: Partial<ContactDraft>) => setDraft({ ...draft, ...fields }),
    turnTo,
    openSheet,
    chooseReplacement: setReplacement,
    /** After a lost answer: from then on the list tells whether the change happened. */
    look: async () => {
      if (!(await list.refresh())) return;
      setUnconfirmed(false);
      action.setError('');
    },
    save,
    rank,
    remove,
  };
}
export type SafetyContactsState = ReturnType<typeof useSafetyContacts>;
