import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { useForeground } from '../../../core/useForeground';
import { randomUUID } from '../../../platform/crypto';
import type { Hold } from '../hold';
import { type FamilyChange, useFamilyChange } from '../useFamilyChange';
import { usePages } from '../usePages';
import { useCurrentRides } from './currentRides';
import { type MonitoredTrip, readFamilyMonitor } from './monitor';
import { liveConsent, sharingChanges } from './sharing';

export type MonitorPage =
  | { type: 'list' }
  | { type: 'detail'; jobId: string }
  /** `revision` is what the traveller saw when the review began. */
  | { type: 'grant' | 'revoke'; jobId: string; revision: number };

export type MonitorProps = {
  api: ApiClient;
  familyId: string;
  /** Who belongs to the family isn't certain: nothing new is shared meanwhile, but sharing can be stopped. */
  membershipBlocked: Hold;
  /** Reads anew who belongs to it. */
  onRecheck: () => void;
  onActivity: () => void;
  onBack: () => void;
};

const list: MonitorPage = { type: 'list' };

export function useMonitor({ api, familyId, membershipBlocked, onRecheck }: MonitorProps) {
  const [owner] = useState(() => api.session?.user.id ?? '');
  const rides = useCurrentRides((offset) => readFamilyMonitor(api, owner, familyId, offset));
  const pages = usePages<MonitorPage>(list);
  const { page } = pages;
  /** The page on which it was agreed to share: whoever goes to another one hasn't agreed to anything there. */
  const [agreedOn, setAgreedOn] = useState<MonitorPage | null>(null);
  const agreed = agreedOn === page;

  const change = useFamilyChange({
    api,
    owner,
    kind: sharingChanges,
    state: rides.state,
    accepted: rides.hide,
    async onSettled() {
      pages.begin();
      return (await rides.refresh()) !== null;
    },
  });
  const open = useEffectEvent(() => void change.restore());
  useEffect(() => open(), []);
  useForeground(
    () => void change.check(),
    () => setAgreedOn(null),
  );

  const go = (next: MonitorPage) => {
    change.read();
    pages.open(next);
  };

  const { monitor } = rides;
  const trip = page.type === 'list' ? undefined : monitor?.trips.find(({ job_id }) => job_id === page.jobId);
  const unchanged = 'revision' in page && page.revision === trip?.revision;
  const mayConfirm = page.type === 'grant' ? agreed && trip?.can_share && !membershipBlocked : trip?.can_stop;
  const canConfirm = change.free && unchanged && mayConfirm === true;
  // Nothing is shared with a family that is out of reach, whatever was said before.
  const notice = rides.state === 'unavailable' ? '' : change.notice;
  const saved: FamilyChange = { ...change, notice };
  return {
    ...rides,
    onRefresh() {
      if (membershipBlocked) onRecheck();
      void rides.refresh();
    },
    change: saved,
    /** While it isn't certain who belongs to the family, only a request to stop sharing can be sent again. */
    canRetry: !change.busy && !(membershipBlocked && change.pending?.action === 'GRANT'),
    free: change.free,
    page,
    below: pages.below,
    trip,
    agreed,
    canConfirm,
    onOpen: (jobId: string) => go({ type: 'detail', jobId }),
    onReview: (type: 'grant' | 'revoke', { job_id: jobId, revision }: MonitoredTrip) =>
      go({ type, jobId, revision }),
    onAgree: (agree: boolean) => setAgreedOn(agree ? page : null),
    onPrevious: pages.back,
    onConfirm() {
      if (!canConfirm || !trip) return;
      const asked = { owner, requestId: randomUUID(), familyId, jobId: trip.job_id };
      const expectedRevision = trip.revision;
      rides.hide();
      void change.request(
        page.type === 'grant'
          ? { ...asked, expectedRevision, action: 'GRANT', consentVersion: liveConsent }
          : { ...asked, expectedRevision, action: 'REVOKE', consentVersion: null },
      );
    },
  };
}
export type Monitor = ReturnType<typeof useMonitor>;
