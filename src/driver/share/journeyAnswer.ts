import * as v from 'valibot';
import { sharedJourneySchema } from '../../trip/sharedJourney';

export const journeyAnswer = v.looseObject({ journey: v.nullish(sharedJourneySchema, null) });
