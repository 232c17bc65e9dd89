import { useState } from 'react';
import { requestFor } from '../../core/act';
import type { ApiClient } from '../../core/apiClient';
import { serviceNow } from '../../core/serviceTime';
import { usePolling, usePollValue } from '../../core/usePolling';
import { keepHelpContacts } from './helpContacts';
import {
  activeTrustedContacts,
  type ContactKind,
  contactPaths,
  readContacts,
  type SafetyContact,
} from './safetyContacts';

export type ContactList = {
  /** Absent until the first list has arrived. */
  contacts: readonly SafetyContact[] | undefined;
  error: string;
  loading: boolean;
  /** Gives the new list; nothing when it could not be read. */
  refresh: () => Promise<readonly SafetyContact[] | undefined>;
  /** A change may have happened of which no list has told yet. */
  unread: boolean;
  doubt: () => void;
};

export function useContactList(api: ApiClient, kind: ContactKind): ContactList {
  const user = api.session?.user.id ?? '';
  const poll = usePolling(
    async () => {
      const answer = await requestFor(api, user, contactPaths[kind]);
      // The emergency page needs them when no answer comes.
      if (kind === 'trusted') void keepHelpContacts(user, activeTrustedContacts(answer));
      return readContacts[kind](answer);
    },
    user,
    60_000,
  );
  const [doubtedAt, setDoubtedAt] = useState(-1);
  const unread = usePollValue(poll, ({ updatedAt }) => updatedAt <= doubtedAt);
  return {
    contacts: poll.data,
    error: poll.error,
    loading: poll.loading,
    refresh: poll.refresh,
    unread,
    doubt: () => setDoubtedAt(serviceNow()),
  };
}
