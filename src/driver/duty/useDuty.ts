import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useClockValue, useExpiryClock } from '../../core/useClock';
import { usePolling } from '../../core/usePolling';
import { isOnline } from '../../device/driverDuty';
import { drivingLimitReached, remainingDrivingSeconds } from './drivingTime';
import { drivenTogether, dutyReader } from './dutySnapshot';
import { liveOffers } from './offerRules';

/** After this long without news, the driver can neither change their duty nor answer offers: all of it may be old. */
const currentFor = 20_000;

/** The driver's state as the backend last told it, and what it means by now. */
export function useDuty(api: ApiClient) {
  const [read] = useState(() => dutyReader(api));
  const poll = usePolling(read, api.session?.user.id ?? '');
  const { data: snapshot, error, updatedAt } = poll;
  const stale = useClockValue((now) => error !== '' || now - updatedAt > currentFor);
  const limitReached = useClockValue((now) =>
    drivingLimitReached(remainingDrivingSeconds(snapshot, updatedAt, now)),
  );

  const online = snapshot !== undefined && isOnline(snapshot);
  const { offers = [], shareOffers = [] } = snapshot ?? {};
  const shareJourney = snapshot && drivenTogether(snapshot);
  const clock = useExpiryClock([...offers, ...shareOffers]);
  const onOffer = online && !limitReached;
  const rideOffers = onOffer ? liveOffers(offers, clock) : [];
  const shared = onOffer && !shareJourney ? liveOffers(shareOffers, clock) : [];
  const activeJob = snapshot?.duty?.active_job_id || null;
  return {
    snapshot,
    receivedAt: updatedAt,
    error,
    stale,
    online,
    limitReached,
    activeJob,
    /** The ride offers that the driver could take now. */
    offers: activeJob || shareJourney ? [] : rideOffers,
    shareOffers: activeJob ? [] : shared,
    noOffers: rideOffers.length + shared.length === 0,
    refresh: poll.refresh,
  };
}
