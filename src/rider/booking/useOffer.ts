import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { createShared } from '../../core/bus';
import { useForeground } from '../../core/useForeground';
import { usePolling } from '../../core/usePolling';
import { readRiderEligibility } from '../security/riderEligibility';
import { validateRideCatalogue } from './rideCatalogue';
import type { Offer } from './rideQuote';
import { clockOffset, validateSchedulePolicy } from './schedule';

const minute = 60_000;

/** What the service offers this rider now, and what time it is there. */
export function useOffer(api: ApiClient, owner: string, active: boolean) {
  const [ahead, setAhead] = useState(0);
  /** Notes the server's clock on the way. */
  const timed = async <T extends { server_time?: string | null }>(answer: () => Promise<T>) => {
    const sent = Date.now();
    const read = await answer();
    const offset = clockOffset(read.server_time, sent, Date.now());
    if (offset !== null) setAhead(offset);
    return read;
  };

  const catalogue = usePolling(
    async () => validateRideCatalogue(await api.request('/v1/ride-catalogue')),
    owner,
    minute,
  );
  const schedule = usePolling(
    () => timed(async () => validateSchedulePolicy(await api.request('/health/scheduled-rides'))),
    owner,
    minute,
  );
  const women = usePolling(
    async () => (await api.request('/v1/rider/women-eligibility')).women_rides_available === true,
    owner,
    15_000,
  );
  const security = usePolling(() => timed(() => readRiderEligibility(api)), owner, 15_000);

  // An account check from before the rider last came here may be out of date.
  const [arrival] = useState(() => createShared(Date.now()));
  const arrived = useSyncExternalStore(arrival.subscribe, arrival.get);
  const recheck = () => {
    arrival.set(Date.now());
    void security.refresh();
  };
  useForeground(() => arrival.set(Date.now()));
  const comeBack = useEffectEvent(() => {
    if (security.updatedAt > 0) recheck();
  });
  useEffect(() => {
    if (active) comeBack();
  }, [active]);

  const offer: Offer = {
    tiers: catalogue.data ?? [],
    tiersCurrent: catalogue.data !== undefined && !catalogue.error,
    womenRides: women.data === true && !women.error,
    policy: (!schedule.error && schedule.data) || null,
  };
  return {
    offer,
    catalogue,
    schedule,
    women,
    security,
    securityFresh: security.data !== undefined && !security.error && security.updatedAt >= arrived,
    recheck,
    /** The service's time as this phone reckons it. */
    serverNow: () => Date.now() + ahead,
  };
}
