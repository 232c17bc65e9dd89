import type { Looks } from '../../ui/look/Stage';
import { FeedbackPage, ThanksPage } from './RiderFeedback';
import type { RideFeedback } from './useRideFeedback';

const press = () => undefined;
const form = (changes: Partial<RideFeedback>) => (
  <FeedbackPage
    feedback={{ score: 0, tags: [], comment: '' }}
    uncertain={false}
    fresh
    busy={false}
    error=""
    canRate
    canSubmit={false}
    onChange={press}
    onSubmit={press}
    onCheck={press}
    driverName="Thandeka Mokoena"
    onClose={press}
    {...changes}
  />
);
const feedback = { score: 4, tags: ['Comfort'], comment: 'The back seat was full of boxes.' };

export default {
  'not rated': form({}),
  'ready to send': form({ feedback, canSubmit: true }),
  'out of date': form({ fresh: false }),
  'not to be rated': form({ canRate: false }),
  uncertain: form({
    feedback,
    uncertain: true,
    error: 'The submission result is not confirmed. Check feedback status before trying again.',
  }),
  saved: (
    <ThanksPage
      rating={{ id: 'r', score: 4, tags: ['Comfort', 'Pickup'], private_feedback: feedback.comment }}
      busy={false}
      error=""
      onClose={press}
    />
  ),
} satisfies Looks;
