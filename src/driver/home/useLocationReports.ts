import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { errorMessage } from '../../core/errorMessage';
import { useForeground } from '../../core/useForeground';
import { reconcileDriverBackground } from '../../device/driverBackground';
import { createReports, type Report } from './locationReports';

/** Keeps the backend told of an online driver's position. */
export function useLocationReports(api: ApiClient, online: boolean) {
  const [report, setReport] = useState<Report>({ at: 0, error: '' });
  const [taskError, setTaskError] = useState('');
  const [begin] = useState(() =>
    createReports(api, (change) => setReport((before) => ({ ...before, ...change }))),
  );
  useEffect(() => (online ? begin() : undefined), [online, begin]);

  const reconcile = () =>
    reconcileDriverBackground().then(
      () => setTaskError(''),
      (error) => setTaskError(errorMessage(error)),
    );
  const follow = useEffectEvent((_online: boolean) => void reconcile());
  useEffect(() => follow(online), [online]);
  useForeground(() => void reconcile());

  return {
    /** When the backend last had the position, in milliseconds; 0 before the first time. */
    reportedAt: report.at,
    error: (online && report.error) || taskError,
    /** For who just sent the position on another road. */
    reported: () => setReport({ at: Date.now(), error: '' }),
  };
}
