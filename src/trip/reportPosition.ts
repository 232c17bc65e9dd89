import { beginAct } from '../core/act';
import type { ApiClient } from '../core/apiClient';
import { within } from '../core/within';
import { currentFix } from '../maps/location';

/** Tells the backend where the driver is now. It refuses an arrival, say, that is reported far from the stop. */
export async function reportPosition(api: ApiClient): Promise<void> {
  const act = beginAct(api);
  const fix = await currentFix();
  act.check();
  await api.request('/v1/driver/location', 'POST', fix);
}

/** For a driver who records cash: they can do so also where the phone finds no position. */
export const tryToReportPosition = (api: ApiClient) =>
  within(5000, reportPosition(api), () => undefined).catch(() => undefined);
