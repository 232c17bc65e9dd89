import { useEffect, useEffectEvent, useState } from 'react';
import { createDraftWrites, type DraftStore } from '../../core/sending/draft';
import { emptySharedDraft, type SharedDraft } from './sharedTarget';

/** The form of a request, which the phone keeps as the rider left it. */
export function useSharedDraft(store: DraftStore<SharedDraft>, visible: boolean) {
  const [draft, setDraft] = useState(emptySharedDraft);
  const [state, setState] = useState<'unread' | 'unreadable' | 'kept' | 'lost'>('unread');
  const [writes] = useState(createDraftWrites);

  const keep = useEffectEvent((now: SharedDraft) =>
    writes
      .write(() => store.saveDraft(now))
      .then(
        () => setState('kept'),
        () => setState('lost'),
      ),
  );
  const keeps = visible && (state === 'kept' || state === 'lost');
  useEffect(() => {
    if (keeps) void keep(draft);
  }, [keeps, draft]);

  return {
    draft,
    state,
    change: (part: Partial<SharedDraft>) => setDraft((now) => ({ ...now, ...part })),
    async restore() {
      // What was typed since is newer than what the phone holds.
      if (keeps || state === 'kept') return;
      try {
        const read = await store.draft();
        if (read) setDraft(read);
        setState('kept');
      } catch {
        setState('unreadable');
      }
    },
    /** Fails if what was typed last could not be kept. */
    written: () => writes.last(),
  };
}
