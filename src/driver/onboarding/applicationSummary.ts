import * as v from 'valibot';
import { flag, readAnswer } from '../../core/answers';
import type { Answer } from '../../core/apiClient';
import { part, stateEntries } from './onboardingState';

const { profile, onboarding_profile, checklist, documents, payout_account } = stateEntries;

const schema = v.looseObject({
  can_submit: flag,
  summary: part({
    profile,
    onboarding_profile,
    checklist,
    documents,
    payout_account,
    computed: part({ briefing_complete: flag, assessment_complete: flag }),
  }),
});
export type ApplicationSummary = v.InferOutput<typeof schema>;

export const applicationSummary = (answer: Answer) => readAnswer(schema, answer);
