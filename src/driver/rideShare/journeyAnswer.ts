import * as v from 'valibot';
import { sharedJourneySchema } from '../../trip/sharedJourney';

/** Without its id, nothing can be done about a journey. */
const known = v.pipe(
  sharedJourneySchema,
  v.check(({ id }) => id !== ''),
);
export const journeyAnswer = v.looseObject({ journey: v.nullish(known, null) });
