import * as v from 'valibot';
import type { IconName } from '../../ui/Icon';

const preferenceSchema = v.looseObject({
  ok: v.literal(true),
  contract: v.literal('VURO_DRIVER_DEZORUVOV_PHASE6_V1'),
  enabled: v.boolean(),
});
export type DezoRuvovPreference = v.InferOutput<typeof preferenceSchema>;

/** Whether an answer tells the setting at all. That it is the one just saved, the caller has to check. */
export const validDezoRuvovPreference = (value: unknown): value is DezoRuvovPreference =>
  v.is(preferenceSchema, value);

type Signal = { title: string; description: string; icon: IconName };

/** What a check-in says of the signal that it was opened for. */
export const signalCopy: { readonly [type: string]: Signal | undefined } = {
  PROLONGED_STOP: {
    title: 'Unusual Stop Detected',
    description:
      'We noticed that your vehicle has been stationary for longer than expected during this trip.',
    icon: 'pin',
  },
  LONGER_THAN_EXPECTED: {
    title: 'Trip Taking Longer Than Expected',
    description: 'Your trip has taken longer than expected. Please confirm that everything is okay.',
    icon: 'clock',
  },
  ROUTE_DEVIATION: {
    title: 'Route Change Detected',
    description:
      'We noticed a significant change from the expected route. Please confirm that everything is okay.',
    icon: 'navigation',
  },
};
