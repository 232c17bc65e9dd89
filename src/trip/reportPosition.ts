import { beginAct } from '../core/act';
import type { ApiClient } from '../core/apiClient';
import { within } from '../core/within';
import { currentFix } from '../maps/location';

/** Tells the backend where the driver is now: it judges a step by that. */
export async function reportPosition(api: ApiClient): Promise<void> {
  const act = beginAct(api);
  const fix = await currentFix();
  act.check();
  await api.request('/v1/driver/location', 'POST', fix);
}

/** Cash has changed hands wherever that was: a position that doesn't come keeps nobody from saying so. */
export const tryToReportPosition = (api: ApiClient) =>
  within(5000, reportPosition(api), () => undefined).catch(() => undefined);
