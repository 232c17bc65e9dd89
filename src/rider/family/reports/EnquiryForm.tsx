import { View } from 'react-native';
import { Box } from '../../../ui/base/Box';
import { Field } from '../../../ui/base/Field';
import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { space, tones } from '../../../ui/base/tokens';
import { PickupButton } from '../../../ui/kits/pickupKit';
import { Scroll } from '../../../ui/page/Scroll';
import { timeOf } from '../timeOf';
import { type FamilyReviewEntry, familyReviewMessageLimit } from './paymentEnquiry';
import { AmountLine } from './recordKit';

type Props = {
  entry: FamilyReviewEntry;
  question: string;
  reviewing: boolean;
  busy: boolean;
  unavailable: boolean;
  refreshing: boolean;
  running: boolean;
  onQuestion: (text: string) => void;
  onRefresh: () => void;
  onCases: () => void;
  onGeneralHelp: () => void;
};

/** The record that the question is about, and the question: written first, then read once more. */
export function EnquiryForm({ entry, question, reviewing, busy, ...props }: Props) {
  const most = familyReviewMessageLimit(entry);
  return (
    <Scroll
      testID="family-review-scroll"
      keyboardDismissMode="on-drag"
      style={{ flex: 1 }}
      contentContainerStyle={{ gap: space.l, padding: space.l }}
    >
      <Txt as="heading" header>
        {reviewing ? 'Review before sending' : 'What needs checking?'}
      </Txt>
      <Box border={tones.journey.line}>
        <Txt as="small" muted>
          Record when this enquiry opened
        </Txt>
        <Txt as="value">{entry.title}</Txt>
        <Txt>{entry.detail}</Txt>
        <Txt as="small" selectable muted>
          {`Trip reference: ${entry.jobId}`}
        </Txt>
        <View>
          <AmountLine title="Reserved estimate" amount={entry.reserved} />
          <AmountLine title="Recorded fare" amount={entry.fare} />
          <AmountLine title="Recorded wallet return" amount={entry.returned} />
        </View>
        <Txt as="small" muted>
          {`Record checked ${timeOf(entry.checkedAt)}. Support will check the latest record.`}
        </Txt>
      </Box>
      {reviewing ? (
        <View style={{ gap: space.s }}>
          <Txt as="heading" header>
            {entry.topic === 'FARE_REVIEW' ? 'Fare review' : 'Payment enquiry'}
          </Txt>
          <Txt selectable>{question.trim()}</Txt>
          <Txt as="small" muted>
            Your message will include the payment snapshot above and its checked time.
          </Txt>
        </View>
      ) : (
        <View style={{ gap: space.s }}>
          <Txt as="heading" header>
            Tell support what happened
          </Txt>
          <Field
            label="Family payment question"
            placeholder="Describe what you would like checked…"
            multiline
            maxLength={most}
            editable={!busy}
            value={question}
            onChangeText={props.onQuestion}
            helper={`${question.length}/${most}`}
            style={{ minHeight: 120, paddingVertical: 13, textAlignVertical: 'top' }}
          />
          <Txt as="small" muted>
            Do not include passwords, identity documents or full card details.
          </Txt>
        </View>
      )}
      <Notice text="Submitting a case asks support to investigate. It does not approve an extra fare or release reserved funds. No live agent is connected, and no response time is promised." />
      {props.unavailable ? (
        <Notice
          mood="warn"
          text="Case submission is unavailable or still needs checking. Your question is kept."
        />
      ) : null}
      <PickupButton
        title="Refresh support availability"
        disabled={props.refreshing || props.running}
        onPress={props.onRefresh}
      />
      <PickupButton title="View my support cases" disabled={props.running} onPress={props.onCases} />
      <PickupButton title="General help and safety" disabled={props.running} onPress={props.onGeneralHelp} />
    </Scroll>
  );
}
