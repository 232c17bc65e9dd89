import { terminationReasons } from '../../../trip/ending/reasons';
import type { Looks } from '../../../ui/look/Stage';
import { Page } from '../../../ui/page/layout';
import type { EndingReview, FamilyCancellation, FamilyEnding } from './endingReview';
import { FamilyTermination } from './FamilyTermination';
import type { FamilyEndingView } from './useFamilyEnding';

const act = () => undefined;
const card = (review: EndingReview | null, { early = false, ...more }: Partial<FamilyEndingView> = {}) => (
  <Page>
    <FamilyTermination
      {...{ early, open: true, reason: 'SAFETY_CONCERN', note: '', review, expired: false, ready: true }}
      {...{
        reviewing: false,
        blocked: false,
        reasons: terminationReasons(early, 'rider'),
        onOpen: act,
        onReason: act,
      }}
      {...{ onNote: act, onReview: act, onReviewOnly: act, onConfirm: act, onKeep: act }}
      {...more}
    />
  </Page>
);
const cancelling = (disposition: FamilyCancellation['disposition'], fee: number): EndingReview => ({
  until: 0,
  cancellation: {
    ...{ disposition, reserved_cents: 12_050, cancellation_fee_cents: fee, returned_cents: 12_050 - fee },
  } as FamilyCancellation,
});
const ending = (reserved_cents: number | null): EndingReview => ({
  until: 0,
  ending: { reserved_cents, recorded_cents: reserved_cents && 6400 } as FamilyEnding,
});

export default {
  closed: card(null, { open: false }),
  'cancel for free': card(cancelling('RETURN_ALL', 0)),
  'cancel for a fee': card(cancelling('SETTLE_RESERVED', 2500), { expired: true }),
  'cancel with a review': card(cancelling('REVIEW_REQUIRED', 2500)),
  'end early': card(ending(12_050), { early: true }),
  'end early, nothing known': card(ending(null), { early: true, expired: true }),
} satisfies Looks;
