import { StyleSheet, View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { money } from '../../ui/formats/money';
import { IconTile } from '../../ui/IconTile';
import {
  inkOnTint,
  palest,
  SectionHeading,
  TRIP_MUTED,
  TripButton,
  TripSection,
  tripLabel,
} from '../../ui/kits/driverTripKit';
import { InSight } from '../../ui/page/InSight';
import { collectionInstructions } from '../payment';
import { ReasonForm } from './ReasonForm';
import { calculatedFare, type EndingPreview } from './termination';
import type { TerminationView } from './useTermination';

const cancelling = {
  title: 'Cancel your assignment?',
  subtitle: 'A reason is required before releasing the assignment.',
  start: 'Cancel assignment',
  instruction: 'Choose the reason for this change.',
  policy:
    'You receive no cancellation compensation and the rider pays no fee for your cancellation. Vuro may assign another driver.',
  review: 'Review cancellation',
  confirm: 'Confirm cancellation',
};
const ending = {
  title: 'Need to finish before the destination?',
  subtitle: 'Ending early requires a reason and server fare review.',
  start: 'End ride early',
  instruction:
    'Stop safely before ending the ride. Vuro will determine whether the fare can be confirmed or needs review.',
  policy:
    'Driver endings, safety concerns and incomplete route data can require a fare review. No payment is automatically confirmed by this screen.',
  review: 'Review early-ending fare',
  confirm: 'Confirm early ending',
};

/** How a driver gives an assignment up, or ends a ride before the destination: first the reason, then the outcome. */
export function DriverTripTerminationView(view: TerminationView) {
  const { early, open, preview, expired, blocked, ready } = view;
  const say = early ? ending : cancelling;
  return (
    <TripSection>
      <View style={styles.head}>
        <IconTile icon="alert" size={42} round={12} color={shared.danger} fill={shared.bad.fill} />
        <View style={styles.titles}>
          <Txt as="value" header>
            {say.title}
          </Txt>
          <Txt as="small" color={TRIP_MUTED}>
            {say.subtitle}
          </Txt>
        </View>
      </View>
      {open ? (
        <>
          {preview ? (
            <InSight>
              <View style={styles.step}>
                <SectionHeading title="Step 2 of 2 · Review outcome" />
                <View aria-live="polite" style={styles.outcome}>
                  {preview.ending ? (
                    <EndingOutcome job={view.job} ending={preview.ending} />
                  ) : (
                    <>
                      <Txt style={tripLabel}>CANCELLATION FEE</Txt>
                      <Txt as="display">{money(preview.cancellation.cancellation_fee_cents)}</Txt>
                      <Txt as="small">Vuro will verify the outcome when you confirm.</Txt>
                    </>
                  )}
                </View>
                {early ? (
                  <Txt as="small" color={TRIP_MUTED} live>
                    {expired
                      ? 'This preview expired. Review the fare again.'
                      : 'Confirm within 30 seconds while safely stopped. Opening this preview does not end the ride.'}
                  </Txt>
                ) : null}
                <TripButton
                  title={say.confirm}
                  danger
                  disabled={blocked || !view.canConfirm}
                  final
                  onPress={view.onConfirm}
                />
                <TripButton
                  title="Change reason / review again"
                  disabled={blocked}
                  onPress={view.onBackToReasons}
                />
              </View>
            </InSight>
          ) : (
            <>
              <SectionHeading title="Step 1 of 2 · Choose reason" />
              <Txt>{say.instruction}</Txt>
              <ReasonForm {...view} />
              <Txt as="small" color={TRIP_MUTED}>
                {say.policy}
              </Txt>
              <TripButton
                title={say.review}
                primary
                busy={view.reviewing}
                disabled={blocked || !ready}
                onPress={view.onReview}
              />
              {early ? (
                <TripButton
                  title="Request fare review instead"
                  disabled={blocked || !ready}
                  onPress={view.onReviewOnly}
                />
              ) : null}
            </>
          )}
          <TripButton title="Keep this ride" disabled={blocked} onPress={view.onKeep} />
        </>
      ) : (
        <TripButton
          title={say.start}
          plainDanger
          icon="closeCircle"
          disabled={blocked}
          onPress={view.onOpen}
        />
      )}
    </TripSection>
  );
}

function EndingOutcome({ job, ending }: { job: TerminationView['job']; ending: EndingPreview }) {
  const { fare } = ending;
  const review = ending.disposition === 'REVIEW_PENDING';
  const total = fare ? money(fare.final_total_cents) : 'Fare unavailable';
  return (
    <>
      <Txt style={tripLabel}>{review ? 'FARE REQUIRES REVIEW' : 'SERVER-CALCULATED FARE'}</Txt>
      <Txt as="display">{review ? 'Fare under review' : total}</Txt>
      {fare ? <Txt color={inkOnTint}>{calculatedFare(fare)}</Txt> : null}
      <Txt as="small">
        {review
          ? 'Confirming ends the ride and sends the fare for review. No new payment or wallet charge is posted during review.'
          : job.payment_method === 'CASH'
            ? 'Confirming ends the ride and records this cash fare; cash receipt is not independently verified.'
            : `Confirming ends the ride and records the fare. ${collectionInstructions(job.payment_method, 'driver')}`}
      </Txt>
    </>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  titles: { flex: 1 },
  step: { gap: 10 },
  outcome: { gap: 6, padding: 14, borderRadius: 14, backgroundColor: palest },
});
