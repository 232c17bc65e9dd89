import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { feedbackOptions } from '../../trip/journey';
import { Field } from '../../ui/base/Field';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { CheckBox } from '../../ui/Check';
import { Icon } from '../../ui/Icon';
import { PickupButton } from '../../ui/kits/pickupKit';
import { PlanProblem } from '../../ui/kits/planKit';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { Layer } from '../../ui/layers/Layer';
import type { ScrollHandle } from '../../ui/page/Scroll';
import { TextLink } from '../../ui/TextLink';
import { feedbackTitle, savedText, withScore, withTag } from './feedback';
import { journeyColours as colours, JourneyPage } from './journeyKit';
import { feedbackPage, type RideFeedback, type RideFeedbackProps, useRideFeedback } from './useRideFeedback';

type Props = RideFeedbackProps & { onClose: () => void; driverName?: string | null };

/** Where a rider rates the driver after a ride. Closed, it keeps what was entered. */
export function RiderFeedback({ onClose, driverName, ...props }: Props) {
  const feedback = useRideFeedback(props);
  return (
    <Layer open={props.visible} label={feedbackPage} onClose={onClose}>
      {feedback.rating ? (
        <ThanksPage rating={feedback.rating} busy={feedback.busy} error={feedback.error} onClose={onClose} />
      ) : (
        <FeedbackPage {...feedback} driverName={driverName} onClose={onClose} />
      )}
    </Layer>
  );
}

type ThanksProps = Pick<RideFeedback, 'busy' | 'error'> & {
  rating: NonNullable<RideFeedback['rating']>;
  onClose: () => void;
};
export function ThanksPage({ rating, busy, error, onClose }: ThanksProps) {
  return (
    <JourneyPage
      title="Thanks for your feedback"
      backLabel="Back to trip summary"
      onBack={onClose}
      footer={<PickupButton primary title="Back to trip summary" disabled={busy} final onPress={onClose} />}
    >
      <Txt as="heading" live color={colours.ink}>
        {savedText(rating)}
      </Txt>
      <Txt color={colours.muted}>
        This trip already has your feedback. Submitted ratings are recorded once and cannot be edited here.
      </Txt>
      {rating.tags.length > 0 ? <Txt color={colours.ink}>{rating.tags.join(' · ')}</Txt> : null}
      {rating.private_feedback ? <Txt color={colours.ink}>{rating.private_feedback}</Txt> : null}
      <ErrorNotice message={error} />
    </JourneyPage>
  );
}

type FormProps = Omit<RideFeedback, 'rating'> & { driverName?: string | null; onClose: () => void };
export function FeedbackPage({ feedback, uncertain, fresh, busy, onChange, onCheck, ...props }: FormProps) {
  const scroll = useRef<ScrollHandle>(null);
  const { prompt, tags } = feedbackOptions(feedback.score);
  const locked = busy || uncertain;
  return (
    <JourneyPage
      title={feedbackTitle(props.driverName)}
      backLabel="Back to trip summary"
      onBack={props.onClose}
      scroll={scroll}
      footer={
        uncertain ? (
          <PickupButton primary title="Check feedback status" disabled={busy} onPress={onCheck} />
        ) : (
          <PickupButton
            primary
            title={busy ? 'Submitting feedback…' : 'Submit feedback'}
            disabled={!props.canSubmit}
            final
            onPress={props.onSubmit}
          />
        )
      }
    >
      <Txt as="heading" header center color={colours.ink}>
        How was your ride?
      </Txt>
      <View role="radiogroup" aria-label="Your trip rating" style={styles.stars}>
        {[1, 2, 3, 4, 5].map((score) => (
          <Press
            key={score}
            role="radio"
            label={score === 1 ? '1 star' : `${score} stars`}
            checked={score === feedback.score}
            disabled={locked}
            onPress={() => onChange(withScore(feedback, score))}
            style={styles.star}
          >
            <Icon
              name="star"
              size={36}
              color={score <= feedback.score ? colours.blue : colours.muted}
              filled={score <= feedback.score}
            />
          </Press>
        ))}
      </View>
      <View>
        <Txt as="value" color={colours.ink}>
          {prompt}
        </Txt>
        {tags.map((tag) => (
          <CheckBox
            key={tag}
            label={tag}
            value={feedback.tags.includes(tag)}
            disabled={locked}
            onChange={(chosen) => onChange(withTag(feedback, tag, chosen))}
          />
        ))}
      </View>
      <View style={styles.comment}>
        <Field
          label="Add a comment (optional)"
          placeholder="Add a comment (optional)"
          multiline
          maxLength={500}
          editable={!locked}
          value={feedback.comment}
          onChangeText={(comment) => onChange({ ...feedback, comment })}
          style={styles.input}
        />
        <Txt as="small" color={colours.muted} style={styles.count}>
          {`${feedback.comment.length}/500`}
        </Txt>
      </View>
      <View>
        <Txt as="small" center color={colours.muted}>
          Ratings and comments are taken seriously.
        </Txt>
        <View style={styles.link}>
          <TextLink
            as="small"
            title="Want to change your rating/comment before submitting?"
            label="Change rating or comment"
            disabled={locked}
            onPress={() => scroll.current?.toTop()}
          />
        </View>
      </View>
      {uncertain ? (
        <Notice text="Check whether your feedback was saved before another submission." />
      ) : !fresh ? (
        <Notice text="Refresh the receipt to check feedback availability.">
          <PickupButton title="Refresh feedback status" disabled={busy} onPress={onCheck} />
        </Notice>
      ) : props.canRate ? null : (
        <Notice text="Feedback is not available for this trip." />
      )}
      <PlanProblem error={props.error} />
    </JourneyPage>
  );
}

const styles = StyleSheet.create({
  stars: { flexDirection: 'row', justifyContent: 'center', gap: space.s },
  star: { alignItems: 'center' },
  comment: { gap: space.xs },
  input: { minHeight: 96, paddingVertical: 12, textAlignVertical: 'top' },
  count: { alignSelf: 'flex-end' },
  link: { flexDirection: 'row', justifyContent: 'center' },
});
