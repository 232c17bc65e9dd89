import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { type Job, wasDriven } from '../../core/records/trip';
import { usePolling } from '../../core/usePolling';
import type { FareDue } from '../../rider/payments/faresDue';
import type { PaystackFinal } from '../../rider/payments/paystackFinal';

/**
 * Rides that cost more than their card was charged at the start, such as for waiting. The difference is paid from the
 * receipt, which the rider may have left. No list tells of it, so the recent card rides are asked one by one.
 */
export function useFaresDue(api: ApiClient, recent: readonly Job[], openTrip = ''): readonly FareDue[] {
  const [records] = useState(() => new Map<string, PaystackFinal>());
  const rides = recent.filter((job) => job.payment_method === 'CARD' && wasDriven(job));
  const read = async () =>
    rides.length > 0 ? (await import('../../rider/payments/faresDue')).readFaresDue(api, rides, records) : [];
  // Whoever pays on a receipt and closes it must not read once more that the fare is due: each trip that opens or closes
  // starts the reading anew.
  const key = [openTrip, ...rides.map(({ id }) => id)].join(' ');
  return usePolling(read, key, 60_000).data ?? [];
}
