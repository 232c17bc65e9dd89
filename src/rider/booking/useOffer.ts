import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { createShared } from '../../core/bus';
import { serviceNow } from '../../core/serviceTime';
import { useForeground } from '../../core/useForeground';
import { usePolling } from '../../core/usePolling';
import { courierFlowEnabled } from '../../courier/access';
import { useCourierAccess } from '../../courier/useCourierAccess';
import { validateRideCatalogue } from '../../trip/rideCatalogue';
import { validateSchedulePolicy } from '../../trip/schedule';
import { type RiderSecurity, readRiderEligibility } from '../security/riderEligibility';
import type { Offer } from './rideQuote';

const minute = 60_000;

/** What the service offers this rider now. */
export function useOffer(api: ApiClient, owner: string, active: boolean) {
  const catalogue = usePolling(
    async () => validateRideCatalogue(await api.request('/v1/ride-catalogue')),
    owner,
    minute,
  );
  const schedule = usePolling(
    async () => validateSchedulePolicy(await api.request('/health/scheduled-rides')),
    owner,
    minute,
  );
  const women = usePolling(
    async () => (await api.request('/v1/rider/women-eligibility')).women_rides_available === true,
    owner,
    15_000,
  );
  const courier = useCourierAccess(api);
  // An account check from before the rider last came here may be out of date.
  const [checked] = useState(() => createShared(false));
  const security = usePolling(
    async () => {
      const answer = await readRiderEligibility(api);
      checked.set(true);
      return answer;
    },
    owner,
    15_000,
  );
  const recheck = () => {
    checked.set(false);
    void security.refresh();
  };
  useForeground(() => checked.set(false));
  const comeBack = useEffectEvent(() => {
    if (security.data) recheck();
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
    /** Until all three have answered, nobody can say what is offered. */
    loading:
      [catalogue, schedule].some(({ data, error }) => !data && !error) || !(courier.fresh || courier.error),
    /** This rider may send parcels. */
    sends: courier.fresh && courierFlowEnabled(courier.data),
    security,
    securityFresh: useSyncExternalStore(checked.subscribe, checked.get) && !security.error,
    recheck,
    /** The Security Check has read the account: what it decides here may be out of date. */
    checkRead(answer: RiderSecurity) {
      const decides = ['verified_identity', 'id_review_status', 'is_system_verified'] as const;
      if (decides.some((name) => answer[name] !== security.data?.[name])) void security.refresh();
    },
    serverNow: serviceNow,
  };
}
