import { StyleSheet, View } from 'react-native';
import { Press } from '../../../ui/base/Press';
import { Txt } from '../../../ui/base/Txt';
import { radius, shared, space, tones } from '../../../ui/base/tokens';
import { RadioMark } from '../../../ui/Check';
import { Loading } from '../../../ui/Loading';
import { useBack } from '../../../ui/layers/useBack';
import { InfoBox, PrimaryButton, SecondaryButton } from '../kit';
import { ScreenShell } from '../ScreenShell';
import { type Letter, type Question, questionCount } from './safety';
import { type AssessmentProps, useAssessment } from './useAssessment';

/** Six questions about the safety cards, all of which have to be answered correctly. */
export function AssessmentScreen(props: AssessmentProps) {
  const { asked, start, submit, goBack, ...assessment } = useAssessment(props);
  useBack(goBack);
  return (
    <AssessmentView
      {...assessment}
      question={asked?.question}
      chosen={asked?.chosen ?? ''}
      onStart={() => void start()}
      onSubmit={() => void submit()}
      onBack={goBack}
    />
  );
}

type ViewProps = {
  question: Question | undefined;
  chosen: Letter | '';
  message: string;
  busy: boolean;
  error: string;
  choose: (letter: Letter) => void;
  onStart: () => void;
  onSubmit: () => void;
  onBack: () => void;
};

export function AssessmentView({ question, chosen, message, busy, error, choose, ...press }: ViewProps) {
  const page = {
    title: 'Safety Screening Assessment',
    eyebrow: 'Step 5 of 5 · Assessment',
    onBack: press.onBack,
    error,
  };
  if (!question)
    return (
      <ScreenShell
        {...page}
        footer={error ? <SecondaryButton title="Try again" onPress={press.onStart} /> : null}
      >
        {error ? null : <Loading text="Preparing your assessment…" />}
      </ScreenShell>
    );
  const number = question.question;
  return (
    <ScreenShell
      {...page}
      key={number}
      footer={
        <PrimaryButton
          title={busy ? 'Checking…' : 'Submit Answer'}
          busy={busy}
          disabled={!chosen && !message}
          final
          onPress={press.onSubmit}
        />
      }
    >
      <View style={styles.segments} aria-hidden>
        {Array.from({ length: questionCount }, (_, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the segments are all alike
          <View key={at} style={[styles.segment, at < number && styles.reached]} />
        ))}
      </View>
      <Txt as="small" muted>{`Question ${number} of ${questionCount}`}</Txt>
      <Txt as="heading" header>
        {question.text}
      </Txt>
      <View role="radiogroup" aria-label={question.text} style={styles.answers}>
        {(['A', 'B', 'C'] as const).map((letter) => (
          <Press
            key={letter}
            role="radio"
            label={`${letter}) ${question.answers[letter]}`}
            checked={letter === chosen}
            onPress={() => choose(letter)}
            style={[styles.answer, letter === chosen && styles.chosen]}
          >
            <RadioMark on={letter === chosen} />
            <Txt style={styles.text}>{`${letter}) ${question.answers[letter]}`}</Txt>
          </Press>
        ))}
      </View>
      {number > 1 ? (
        <Txt as="small" muted>
          Use Back to review or change an earlier answer. Later answers will be cleared so the assessment
          remains in order.
        </Txt>
      ) : null}
      {message ? <InfoBox>{message}</InfoBox> : null}
    </ScreenShell>
  );
}

const styles = StyleSheet.create({
  segments: { flexDirection: 'row', gap: space.xs },
  segment: { flex: 1, height: 6, borderRadius: 3, backgroundColor: shared.disabledFill },
  reached: { backgroundColor: tones.rider.accent },
  answers: { gap: space.m },
  answer: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
    padding: space.m,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: shared.edge,
  },
  chosen: { borderColor: tones.rider.accent, backgroundColor: shared.info.fill },
  text: { flex: 1 },
});
