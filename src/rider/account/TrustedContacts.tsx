import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { ApiError, unclearAnswer, wasLost } from '../../core/apiError';
import { useNote } from '../../core/outcomes';
import { useRest } from '../../core/resting';
import { changedElsewhere, refill } from '../../core/sending/refill';
import { useAction } from '../../core/useAction';
import { usePolling } from '../../core/usePolling';
import { TrustedContactsView } from './TrustedContactsView';
import { type ContactDraft, contactBody, draftOf, newContact, trustedContacts } from './trustedContact';

const title = 'Trusted contacts';
const path = '/v1/me/trusted-contacts';
const pathOf = (id: string) => `${path}/${encodeURIComponent(id)}`;

export function TrustedContacts({ api }: { api: ApiClient }) {
  const list = usePolling(
    async () => trustedContacts(await api.request(path)),
    api.session?.user.id ?? '',
    60_000,
  );
  const { busy, error, run, setError } = useAction({ page: title });
  const [editor, setEditor] = useState<ContactDraft | null>(null);
  /** The contact as its editor knows it. */
  const [opened, setOpened] = useState(newContact);
  const [removing, setRemoving] = useState<string | null>(null);
  const [note, setNote] = useNote(title);
  // A save may have reached the account although it failed: nothing is sent again before the list was looked at.
  const [uncertain, setUncertain] = useState(false);
  // With a few contacts the top of the page is out of sight: a failure is said where the write was asked for.
  const [place, setPlace] = useState<'top' | 'editor' | 'removal'>('top');
  const errorAt = (here: typeof place) => (here === place ? error : '');

  // The rider waits until the list has been read again, whether the change worked or not.
  const write = (from: typeof place, change: () => Promise<void>) => {
    setPlace(from);
    void run(() => change().finally(list.refresh));
  };

  const edit = (draft: ContactDraft | null) => {
    setEditor(draft);
    setOpened(draft ?? newContact);
    setUncertain(false);
    setPlace('top');
    if (draft) setNote('');
  };

  const save = (draft: ContactDraft) =>
    write('editor', async () => {
      const contacts = draft.id ? await list.refresh() : [];
      if (!contacts) throw new ApiError('CONNECTION_INTERRUPTED');
      const known = contacts.find(({ id }) => id === draft.id);
      const now = known ? draftOf(known) : opened;
      const next = refill(draft, opened, now);
      if (next !== draft) {
        setEditor(next);
        setOpened(now);
        throw new Error(changedElsewhere);
      }
      try {
        const { contact } = await (draft.id
          ? api.request(pathOf(draft.id), 'PATCH', contactBody(draft))
          : api.request(path, 'POST', contactBody(draft)));
        if (!Object(contact).id) throw unclearAnswer();
      } catch (failure) {
        if (wasLost(failure)) setUncertain(true);
        throw failure;
      }
      setEditor(null);
      setNote('Contact saved.');
    });

  const mark = (id: string | null) => {
    setRemoving(id);
    setPlace('top');
  };
  // Leaving the page closes the question about a removal. If that fails later, the top of the page says so.
  useRest(() => {
    if (removing) mark(null);
  });

  const remove = (id: string) =>
    write('removal', async () => {
      try {
        await api.request(pathOf(id), 'DELETE');
      } catch (failure) {
        const contacts = await list.refresh();
        if (!contacts || contacts.some((contact) => contact.id === id)) throw failure;
      }
      removed(id);
    });
  const removed = (id: string) => {
    setRemoving(null);
    setEditor((draft) => (draft?.id === id ? null : draft));
    setNote('Contact removed.');
  };
  // The removal did arrive, and only its answer was lost: the contact is gone from the list.
  if (removing && errorAt('removal') && list.data?.every(({ id }) => id !== removing)) {
    setError('');
    removed(removing);
  }

  return (
    <TrustedContactsView
      contacts={list.data}
      error={list.error || errorAt('top')}
      saveError={errorAt('editor')}
      removalError={errorAt('removal')}
      note={note}
      busy={busy}
      loading={list.loading}
      uncertain={uncertain}
      editor={editor}
      removing={removing}
      onRefresh={() => void list.refresh()}
      onAdd={() => edit(newContact)}
      onEdit={(contact) => edit(draftOf(contact))}
      onDraft={setEditor}
      onSave={save}
      onCloseEditor={() => edit(null)}
      onRemoving={mark}
      onRemove={remove}
    />
  );
}
