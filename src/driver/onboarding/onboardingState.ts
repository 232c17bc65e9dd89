import * as v from 'valibot';
import type { Answer } from '../../core/apiClient';

const schema = v.looseObject({
  driver: v.fallback(
    v.nullish(v.looseObject({ driver_status: v.fallback(v.nullish(v.string()), null) })),
    null,
  ),
});

/** A driver's application. */
export type OnboardingState = v.InferOutput<typeof schema>;

export const onboardingState = (answer: Answer): OnboardingState => v.parse(schema, answer);

export const isActiveDriver = ({ driver }: OnboardingState): boolean =>
  driver?.driver_status?.toUpperCase() === 'ACTIVE';
