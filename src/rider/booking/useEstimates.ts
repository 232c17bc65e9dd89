import type { ApiClient } from '../../core/apiClient';
import { usePolling } from '../../core/usePolling';
import type { RideTier } from '../../trip/rideCatalogue';
import type { Plan } from './plan';
import { isPriced, wholeRoute } from './planRoute';
import { eligibleTiers } from './rideChoice';
import { estimatesBody, readRideEstimates } from './rideEstimates';

/**
 * What each category would cost, asked anew for every other ride, and every minute as long as the prices matter. The
 * review's map draws the way that came with them.
 */
export function useEstimates(api: ApiClient, plan: Plan, tiers: readonly RideTier[]) {
  const route = isPriced(plan) ? wholeRoute(plan) : null;
  const codes = eligibleTiers(plan, tiers).map(({ code }) => code);
  const question = route && codes.length > 0 ? JSON.stringify(estimatesBody(route, plan, codes)) : '';
  return usePolling(
    async () => {
      if (!question) return undefined;
      return readRideEstimates(await api.request('/v1/ride-estimates', 'POST', JSON.parse(question)));
    },
    question,
    60_000,
  );
}
