import type { ApiClient } from '../core/apiClient';
import { currentFix } from '../maps/location';

/** Tells the backend where the driver is now: it judges a step by that. */
export const reportPosition = async (api: ApiClient): Promise<unknown> =>
  api.request('/v1/driver/location', 'POST', await currentFix());
