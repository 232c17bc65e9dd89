import { money } from '../../ui/formats/money';
import { Copy, Heading } from '../../ui/kits/riderKit';
import { collectionInstructions } from '../payment';
import { EndingFrame, type EndingWords } from './EndingFrame';
import { calculatedFare, type EndingPreview } from './termination';
import type { TerminationView } from './useTermination';

const cancelling: EndingWords = {
  closed: 'Need to cancel?',
  start: 'Cancel ride',
  heading: 'Need to cancel?',
  instruction: 'Choose a reason before confirming cancellation.',
  policy: 'The existing before-start cancellation fee applies. Your reason is recorded for support.',
  review: 'Review cancellation',
  confirm: 'Confirm cancellation',
};
const ending: EndingWords = {
  closed: 'Need to finish before the destination?',
  start: 'End ride early',
  heading: 'Need to finish before the destination?',
  instruction:
    'Stop somewhere safe before ending the ride. Choose the reason so Vuro can determine the fare.',
  policy:
    'Voluntary rider endings use recorded travel, the normal minimum and booking fee. The booked surge and Priority surcharge stay locked. Driver endings, safety concerns and incomplete journey data go to fare review.',
  review: 'Review early-ending fare',
  confirm: 'Confirm early ending',
};

/** How a rider cancels a ride, or ends it before its destination. */
export function RiderTermination({ preview, expired, ...view }: TerminationView) {
  return (
    <EndingFrame {...view} say={view.early ? ending : cancelling} fresh={preview !== null && !expired}>
      {preview?.ending ? (
        <EndingReview job={view.job} ending={preview.ending} expired={expired} />
      ) : preview ? (
        <>
          <Copy>{`Cancellation fee: ${money(preview.cancellation.cancellation_fee_cents)}`}</Copy>
          {preview.cancellation.cancellation_fee_cents && view.job.payment_method === 'CASH' ? (
            <Copy>It is taken from your Vuro Wallet. You hand over no cash for it.</Copy>
          ) : null}
          <Copy muted>
            Vuro checks this fee again when you confirm. A changed fee requires a new confirmation.
          </Copy>
        </>
      ) : null}
    </EndingFrame>
  );
}

type ReviewProps = { job: TerminationView['job']; ending: EndingPreview; expired: boolean };
function EndingReview({ job, ending, expired }: ReviewProps) {
  const { fare } = ending;
  const review = ending.disposition === 'REVIEW_PENDING';
  const cash = job.payment_method === 'CASH';
  return (
    <>
      <Heading>
        {review
          ? 'Fare review required'
          : `${cash ? 'Pay' : 'Recorded fare'} ${money(fare?.final_total_cents)}`}
      </Heading>
      {fare ? (
        <>
          <Copy>{calculatedFare(fare)}</Copy>
          <Copy muted>
            {`Includes booking fee ${money(fare.booking_fee_cents)}, Priority ${money(fare.priority_surcharge_cents)}, pickup waiting ${money(fare.waiting_fee_cents)}, stop waiting ${money(fare.stop_wait_fee_cents)} and confirmed tolls ${money(fare.actual_tolls_cents)}.`}
          </Copy>
        </>
      ) : null}
      <Copy>
        {review
          ? 'Confirming ends the ride and sends the fare for review. No new payment or wallet charge is posted while Vuro reviews it. Do not pay yet.'
          : cash
            ? 'Confirming ends the ride and records this cash fare. Pay the driver only the amount shown.'
            : `Confirming ends the ride and records the fare. It does not confirm payment collection. ${collectionInstructions(job.payment_method, 'rider')}`}
      </Copy>
      <Copy muted>
        After this ride, the driver stays available unless a break or account restriction applies. Opening
        this preview does not end the ride.
      </Copy>
      <Copy muted>
        {expired
          ? 'This preview expired. Review the fare again.'
          : 'Confirm within 30 seconds while stopped. Travel after the preview is not added to this amount.'}
      </Copy>
    </>
  );
}
