import { useEffect, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { serviceNow } from '../../core/serviceTime';
import { usePolling } from '../../core/usePolling';
import { reconcileDriverBackground } from '../../device/driverBackground';
import { createReports, type Report } from './locationReports';

/** Keeps the backend told of an online driver's position. */
export function useLocationReports(api: ApiClient, online: boolean) {
  const [report, setReport] = useState<Report>({ at: 0, error: '' });
  const [begin] = useState(() =>
    createReports(api, (change) => setReport((before) => ({ ...before, ...change }))),
  );
  useEffect(() => (online ? begin() : undefined), [online, begin]);

  // Tried again and again: without the task, a driver who opens another app is gone from the backend's map.
  const background = usePolling(
    async () => {
      await reconcileDriverBackground();
      return null;
    },
    String(online),
    30_000,
  );

  return {
    /** When the backend last had the position, in milliseconds; 0 before the first time. */
    reportedAt: report.at,
    /** Why the backend doesn't have it now. */
    error: online ? report.error : '',
    /** Why it won't have it once the driver leaves the app. */
    backgroundError: background.error,
    /** Going online has just sent the position itself. */
    reported: () => setReport({ at: serviceNow(), error: '' }),
  };
}
