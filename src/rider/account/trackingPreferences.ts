import * as v from 'valibot';
import { choiceRecord } from './choiceRecord';

export const trackingPreferences = choiceRecord({
  path: '/v1/me/tracking-preferences',
  contract: 'VURO_TRACKING_PREFERENCES_1',
  keys: ['analytical', 'targeting'],
  failure: 'TRACKING_RESPONSE_INVALID',
  more: {
    necessary: v.literal(true),
    // The page says that nothing optional is collected. A backend that does must not pass for one that doesn't.
    collection: v.looseObject({ analytical: v.literal(false), targeting: v.literal(false) }),
  },
});
