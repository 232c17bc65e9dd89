import { use, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { RestingContext } from '../../core/resting';
import { type ButtonLook, KitButton, outlined } from '../base/KitButton';
import { ToneProvider, Txt, useTone } from '../base/Txt';
import { radius, shared, space } from '../base/tokens';
import { Scroll } from '../page/Scroll';
import { higher } from './Layer';
import { LayerStackContext, PlaceContext } from './stack';

export type Question<T extends string> = {
  title: string;
  text?: string;
  /** The first is the one that stands out. */
  answers: readonly { id: T; title: string; danger?: boolean; final?: boolean }[];
  /** Waits for its answer also when the place that asked is gone. */
  stays?: boolean;
};

let asked = 0;

/**
 * Gives the function that asks a question: `await ask({ title, text, answers })`. It lies above the place that
 * asks. Null means no answer: closed with the back button or a tap beside it, or the place is gone or hidden.
 */
export function useAsk() {
  const stack = use(LayerStackContext);
  const { id: within, level } = use(PlaceContext);
  const tone = useTone();
  const [open] = useState(() => new Set<() => void>());
  const resting = use(RestingContext);
  useEffect(() => {
    const withdrawAll = () => {
      for (const withdraw of open) withdraw();
    };
    if (resting) withdrawAll();
    return withdrawAll;
  }, [open, resting]);

  return <const T extends string>(question: Question<T>) =>
    new Promise<T | null>((resolve) => {
      if (!stack) throw new Error('A question needs a LayerHost around the place that asks it.');
      const id = `question ${++asked}`;
      const end = (answer: T | null) => {
        open.delete(withdraw);
        stack.leave(id);
        resolve(answer);
      };
      const withdraw = () => end(null);
      if (!question.stays) open.add(withdraw);
      stack.put({
        id,
        within,
        level: higher('page', level),
        kind: 'dialog',
        label: question.title,
        onClose: withdraw,
        content: (
          <ToneProvider value={tone}>
            <QuestionBox {...question} onAnswer={end} />
          </ToneProvider>
        ),
      });
    });
}

export function QuestionBox<T extends string>({
  title,
  text,
  answers,
  onAnswer,
}: Question<T> & { onAnswer: (answer: T) => void }) {
  return (
    <Scroll contentContainerStyle={styles.box}>
      <Txt as="title" header>
        {title}
      </Txt>
      {text ? <Txt muted>{text}</Txt> : null}
      <View style={styles.answers}>
        {answers.map((answer, at) => (
          <KitButton
            key={answer.id}
            look={look}
            title={answer.title}
            second={at > 0}
            danger={Boolean(answer.danger)}
            dangerSecond={Boolean(answer.danger) && at > 0}
            final={answer.danger || answer.final}
            onPress={() => onAnswer(answer.id)}
          />
        ))}
      </View>
    </Scroll>
  );
}

const look: ButtonLook<'second' | 'danger' | 'dangerSecond'> = {
  radius: radius.m,
  flags: {
    second: outlined(shared.edge),
    danger: { fill: shared.danger },
    dangerSecond: { fill: shared.white, ink: shared.danger, border: shared.danger },
  },
};

const styles = StyleSheet.create({
  box: { padding: space.xl, gap: space.s },
  answers: { gap: space.s, paddingTop: space.s },
});
