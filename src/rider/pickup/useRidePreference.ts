import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import type { ConversationPreference, Job } from '../../core/records/trip';

type Draft = { code: ConversationPreference; revision: number | null | undefined };

/** What the rider tells the driver about talking on the way; `refresh` reads the ride anew after each try. */
export function useRidePreference(api: ApiClient, job: Job, refresh: () => Promise<unknown>) {
  const [draft, setDraft] = useState<Draft | null>(null);
  const [note, setNote] = useState('');
  return {
    value: draft?.code ?? job.conversation_preference ?? 'NO_PREFERENCE',
    changed: draft !== null && draft.code !== job.conversation_preference,
    note,
    choose(code: ConversationPreference) {
      setNote('');
      setDraft({ code, revision: job.conversation_preference_revision });
    },
    async save() {
      if (!draft) return;
      try {
        await api.request(`/v1/jobs/${encodeURIComponent(job.id)}/conversation-preference`, 'PATCH', {
          conversation_preference: draft.code,
          expected_revision: draft.revision,
        });
        setDraft(null);
        setNote('Preference saved. Your driver sees it when their screen refreshes.');
      } catch (error) {
        // Changed elsewhere meanwhile: the rider sees that choice and decides again.
        if (error instanceof ApiError && error.code === 'CONVERSATION_PREFERENCE_STALE') setDraft(null);
        throw error;
      } finally {
        await refresh();
      }
    },
  };
}
export type RidePreference = ReturnType<typeof useRidePreference>;
