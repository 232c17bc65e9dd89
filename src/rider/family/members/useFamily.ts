import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { hasStatus } from '../../../core/apiError';
import { type KeptDraft, useKeptDraft } from '../../../core/sending/keptDraft';
import { useForeground } from '../../../core/useForeground';
import { useLineBack } from '../../../core/useLineBack';
import { useReading } from '../../../core/useReading';
import { randomUUID } from '../../../platform/crypto';
import { holdOf } from '../hold';
import { type FamilyChange, useFamilyChange } from '../useFamilyChange';
import { usePages } from '../usePages';
import type { FamilyDraft } from './familyDraft';
import { type FamilyPage, familyShown, findSubject, isPossible, type Subject } from './familyPages';
import { type FamilyMembership, readFamily } from './membership';
import {
  type FamilyAction,
  type FamilyRequest,
  type MembershipResult,
  membershipChanges,
} from './membershipChanges';

const root: FamilyPage = { type: 'root' };

/** The rider's families and invitations, the pages open about them, and the one change under way. */
export function useFamily(api: ApiClient, kept: KeptDraft<FamilyDraft>) {
  const [owner] = useState(() => api.session?.user.id ?? '');
  const draft = useKeptDraft(kept);
  const reading = useReading<FamilyMembership | null>(null, 'loading');
  const change = useFamilyChange({
    ...{ api, owner, kind: membershipChanges, state: reading.state },
    onSettled: settle,
  });

  /** While the page is up to date, it is read anew without a sign of it, and its buttons stay usable. */
  const refresh = ({ quiet = reading.get().state === 'ready' } = {}) =>
    reading.read(() => readFamily(api, owner), {
      quiet,
      stateOf: (error) => (hasStatus(error, 404) ? 'unavailable' : 'error'),
    });

  async function settle(result: MembershipResult): Promise<boolean> {
    const { action, status, family_id, member_id } = result;
    const next = await refresh();
    if (!membershipChanges.successes.includes(status)) return next !== null;
    const [familyId, memberId] = [family_id ?? '', member_id ?? ''];
    const { family, member } = next ? findSubject(next, { familyId, memberId }) : {};
    const applied = status === 'APPLIED';
    kept.change({
      tab: applied && action === 'DECLINE' ? 'invitations' : 'families',
      ...(family && { selectedFamilyId: familyId }),
      ...(applied && action === 'CREATE' && { familyLabel: '' }),
      ...(applied && action === 'INVITE' && { inviteLabel: '', inviteEmail: '' }),
    });
    const about: FamilyPage[] = action === 'INVITE' && member ? [{ type: 'member', familyId, memberId }] : [];
    // A rider who has opened a tool by now stays there when an earlier change is settled.
    pages.begin((top) => (top?.type === 'tool' ? [top] : about));
    return next !== null;
  }

  const open = useEffectEvent(() => {
    void refresh();
    void change.restore();
  });
  useEffect(() => open(), []);
  useForeground(() => void (change.pending ? change.check() : refresh()));
  // Until it is known who belongs to the family, the tools allow nothing new: read as soon as there is a line.
  useLineBack(() => void (reading.get().state === 'error' && refresh()));

  const pages = usePages(root, (left) => {
    if (left?.type === 'tool') void refresh();
  });

  const { data: membership, state } = reading;
  const canWrite = change.free && state === 'ready' && membership?.enabled === true;
  const can = (action: FamilyAction, subject: Subject = {}) =>
    canWrite && isPossible(membership, action, subject);
  const saved: FamilyChange = change;
  return {
    membership,
    state,
    change: saved,
    draft,
    /** The store of that draft, for tools that change it themselves. */
    kept,
    page: pages.page,
    below: pages.below,
    family: familyShown(membership?.families ?? [], draft.selectedFamilyId),
    canWrite,
    can,
    /** Why it isn't certain who belongs to the family. */
    hold: holdOf(change, state),
    onDraft: kept.change,
    onBack: pages.back,
    onRefresh: () => void refresh({ quiet: false }),
    onOpen(page: FamilyPage) {
      change.read();
      if (page.type === 'invite' && page.familyId !== draft.inviteFamilyId)
        kept.change({ inviteFamilyId: page.familyId, inviteLabel: '', inviteEmail: '' });
      if (page.type === 'root') pages.begin();
      else pages.open(page);
    },
    onSelect(selectedFamilyId: string) {
      kept.change({ selectedFamilyId });
      pages.begin();
    },
    onRequest: (request: FamilyRequest) =>
      void change.request({ ...request, owner, requestId: randomUUID() }),
  };
}
export type FamilyHub = ReturnType<typeof useFamily> & {
  api: ApiClient;
  /** Leads to where the rider's address is verified. */
  onAccount: () => void;
  /** Leads to all of the rider's trips. */
  onActivity: () => void;
  /** Leaves the family pages. */
  onClose: () => void;
};
