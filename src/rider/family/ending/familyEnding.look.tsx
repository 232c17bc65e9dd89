import { terminationReasons } from '../../../trip/ending/termination';
import type { Looks } from '../../../ui/look/Stage';
import { Page } from '../../../ui/page/layout';
import type { EndingReview, FamilyCancellation, FamilyEnding } from './endingReview';
import { FamilyTermination } from './FamilyTermination';

const act = () => undefined;
const card = (early: boolean, review: EndingReview | null, more: object = {}) => (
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
  closed: card(false, null, { open: false }),
  'cancel for free': card(false, cancelling('RETURN_ALL', 0)),
  'cancel for a fee': card(false, cancelling('SETTLE_RESERVED', 2500), { expired: true }),
  'cancel with a review': card(false, cancelling('REVIEW_REQUIRED', 2500)),
  'end early': card(true, ending(12_050)),
  'end early, nothing known': card(true, ending(null), { expired: true }),
} satisfies Looks;
