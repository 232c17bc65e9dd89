import { StyleSheet, View } from 'react-native';
import type { Job } from '../../core/records/trip';
import { Field } from '../../ui/base/Field';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { PickupButton } from '../../ui/kits/pickupKit';
import { TextLink } from '../../ui/TextLink';
import { otherTopics, topicLabel } from './supportModel';
import { mostText } from './supportOutbox';
import { TopicTiles } from './TopicTiles';

export type CaseDraft = { topic: string; subtopic: string | null; text: string; trip: Job | null };

type FormProps = CaseDraft & {
  busy: boolean;
  onSubtopic: (code: string) => void;
  onText: (text: string) => void;
  onSafety: () => void;
  onAttach: () => void;
  onRemoveTrip: () => void;
};

/** What happened, in the rider's own words. */
export const CaseForm = ({ topic, subtopic, text, trip, busy, ...on }: FormProps) => (
  <>
    <View>
      <Txt as="heading" header>
        How can we help you?
      </Txt>
      <Txt muted>Tell us a bit more so we can assist you.</Txt>
    </View>
    {topic === 'OTHER' ? <TopicTiles topics={otherTopics} chosen={subtopic} onPress={on.onSubtopic} /> : null}
    {topic === 'SAFETY_CONCERN' ? (
      <Notice text="A support case is not an emergency response.">
        <PickupButton title="Emergency and safety options" icon="shield" onPress={on.onSafety} />
      </Notice>
    ) : null}
    <Field
      label="Tell us what happened"
      placeholder="Share the details of your issue…"
      multiline
      maxLength={mostText}
      editable={!busy}
      value={text}
      onChangeText={on.onText}
      helper={`${text.length}/${mostText}`}
      style={styles.input}
    />
    <View style={styles.links}>
      <TextLink title="Attach screenshot (optional)" icon="paperclip" onPress={on.onAttach} />
      <Txt as="small" muted>
        Do not include passwords or full card details.
      </Txt>
    </View>
    {trip ? (
      <View style={styles.links}>
        <Txt>{`Trip selected: ${trip.dropoff_address || trip.id}`}</Txt>
        <TextLink title="Remove trip" onPress={on.onRemoveTrip} />
      </View>
    ) : null}
  </>
);

type ReviewProps = CaseDraft & { ready: boolean; loading: boolean; onRefresh: () => void };

export function CaseReview({ topic, subtopic, text, trip, ready, loading, onRefresh }: ReviewProps) {
  const about = topic === 'OTHER' ? otherTopics.find(([code]) => code === subtopic) : undefined;
  return (
    <>
      <Txt as="heading" header>
        Review before sending
      </Txt>
      <Txt as="value">{[topicLabel(topic), about?.[1]].filter(Boolean).join(' · ')}</Txt>
      {trip ? <Txt selectable>{`Trip reference: ${trip.id}`}</Txt> : null}
      <Txt selectable>{text}</Txt>
      <Notice
        text={
          ready
            ? 'Available channel: support case. No live agent is connected. Your case will await a response; no response time is promised.'
            : 'Case submission is not available right now. Your draft is kept.'
        }
      />
      <PickupButton title="Refresh support availability" disabled={loading} onPress={onRefresh} />
    </>
  );
}

const styles = StyleSheet.create({
  input: { minHeight: 140, paddingVertical: 13, textAlignVertical: 'top' },
  links: { alignItems: 'flex-start' },
});
