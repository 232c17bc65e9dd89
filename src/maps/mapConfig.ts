import * as v from 'valibot';
import type { ApiClient } from '../core/apiClient';
import { isMapToken } from './page/mapDocument';

const schema = v.object({ available: v.boolean(), public_token: v.fallback(v.string(), '') });

/** The map vendor's public token, or nothing while the backend has none that can be one. */
export async function readMapToken(api: ApiClient): Promise<string> {
  const { available, public_token } = v.parse(schema, await api.request('/v1/mobile/map-config'));
  return available && isMapToken(public_token) ? public_token : '';
}
