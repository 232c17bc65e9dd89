import { Refusal } from '../core/refusal.ts';

/** The public token with which the app comes to the map vendor. */
export const token = 'pk.vuro-local-map-for-development';

export function checkToken(query: URLSearchParams) {
  if (query.get('access_token') !== token) throw new Refusal(401, 'NOT_AUTHORIZED');
}
