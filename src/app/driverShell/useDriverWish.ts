import type { ApiClient } from '../../core/apiClient';
import { useNewest } from '../../core/useNewest';
import { useWish } from '../../core/useWish';
import { loadDriverDuty } from '../../device/driverDuty';

/** Where drivers ask to go: for help in the menu, elsewhere on the buttons that float over other apps. */
export type DriverPlace = 'home' | 'requests' | 'trip' | 'help';

type Ways = { home: () => void; trip: (jobId: string) => void; help: () => void; onFulfilled: () => void };

/** Leads there, which for a trip takes an answer: the one that runs may have begun a moment ago. */
export function useDriverWish(api: ApiClient, wish: DriverPlace | null, ways: Ways) {
  const newest = useNewest();
  useWish(wish, async (place) => {
    ways.onFulfilled();
    const still = newest.begin();
    if (place === 'help') return ways.help();
    if (place !== 'trip') return ways.home();
    const active = await loadDriverDuty(api).then(
      ({ duty }) => duty?.active_job_id,
      () => null,
    );
    if (active && still()) ways.trip(active);
  });
}
