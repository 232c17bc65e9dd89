import { StyleSheet, View } from 'react-native';
import { money } from '../../core/trip';
import { Button, Card, Copy, colors, Heading } from '../../ui/kits/riderKit';
import { collectionInstructions } from '../payment';
import { ReasonForm } from './ReasonForm';
import { calculatedFare, type EndingPreview } from './termination';
import type { TerminationView } from './useTermination';

const cancelling = {
  heading: 'Need to cancel?',
  start: 'Cancel ride',
  instruction: 'Choose a reason before confirming cancellation.',
  policy: 'The existing before-start cancellation fee applies. Your reason is recorded for support.',
  review: 'Review cancellation',
  confirm: 'Confirm cancellation',
};
const ending = {
  heading: 'Need to finish before the destination?',
  start: 'End ride early',
  instruction:
    'Stop somewhere safe before ending the ride. Choose the reason so Vuro can determine the fare.',
  policy:
    'Voluntary rider endings use recorded travel, the normal minimum and booking fee. The booked surge and Priority surcharge stay locked. Driver endings, safety concerns and incomplete journey data go to fare review.',
  review: 'Review early-ending fare',
  confirm: 'Confirm early ending',
};

/** How a rider cancels a ride, or ends it before the destination. */
export function RiderTermination(view: TerminationView) {
  const { early, open, preview, expired, blocked, ready } = view;
  const say = early ? ending : cancelling;
  return (
    <Card>
      <Heading>{say.heading}</Heading>
      {open ? (
        <>
          <Copy>{say.instruction}</Copy>
          <ReasonForm {...view} />
          <Copy muted>{say.policy}</Copy>
          <Button
            title={say.review}
            secondary={Boolean(preview) && !expired}
            disabled={blocked || !ready}
            onPress={view.onReview}
          />
          {early ? (
            <Button
              title="Request fare review instead"
              secondary
              disabled={blocked || !ready}
              onPress={view.onReviewOnly}
            />
          ) : null}
          {preview ? (
            <View aria-live="polite" style={styles.preview}>
              {preview.ending ? (
                <EndingReview job={view.job} ending={preview.ending} expired={expired} />
              ) : (
                <>
                  <Copy>{`Cancellation fee: ${money(preview.cancellation.cancellation_fee_cents)}`}</Copy>
                  <Copy muted>
                    Vuro checks this fee again when you confirm. A changed fee requires a new confirmation.
                  </Copy>
                </>
              )}
              <Button
                title={say.confirm}
                danger
                disabled={blocked || !view.canConfirm}
                onPress={view.onConfirm}
              />
            </View>
          ) : null}
          <Button title="Keep this ride" secondary disabled={blocked} onPress={view.onKeep} />
        </>
      ) : (
        <Button title={say.start} danger disabled={blocked} onPress={view.onOpen} />
      )}
    </Card>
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
            : `Confirming ends the ride and records the fare. It does not confirm payment collection. ${collectionInstructions(job.payment_method, false)}`}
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

const styles = StyleSheet.create({
  preview: { gap: 12, paddingTop: 12, borderTopWidth: 1, borderTopColor: colors.line },
});
