import { useState } from 'react';
import { Box } from '../base/Box';
import { Field } from '../base/Field';
import { Txt } from '../base/Txt';
import { Button } from '../kits/riderKit';
import type { Looks } from '../look/Stage';
import { Scroll } from '../page/Scroll';
import { Layer } from './Layer';
import { type Question, QuestionBox, useAsk } from './useAsk';

const shell = <Txt style={{ padding: 16 }}>The screen behind</Txt>;
const close = () => undefined;
const ask = <T extends string>(question: Question<T>) => (
  <>
    {shell}
    <Layer kind="dialog" label={question.title} onClose={close}>
      <QuestionBox {...question} onAnswer={close} />
    </Layer>
  </>
);

function Card() {
  const ask = useAsk();
  const [answer, setAnswer] = useState<string | null>('');
  const answers = [
    { id: 'removed', title: 'Remove card', danger: true },
    { id: 'kept', title: 'Keep it' },
  ] as const;
  return (
    <Box>
      <Txt>Visa ending in 4242 {answer}</Txt>
      <Button
        title="Remove…"
        danger
        onPress={async () => setAnswer(await ask({ title: 'Remove this card?', answers }))}
      />
      <Button title="Use this card" onPress={close} />
    </Box>
  );
}

export default {
  'a page that asks': <Card />,
  'ask two': ask({
    title: 'Remove this card?',
    text: 'You can add it again at any time. Rides that are already booked keep their payment.',
    answers: [
      { id: 'remove', title: 'Remove card', danger: true },
      { id: 'keep', title: 'Keep it' },
    ],
  }),
  'ask three': ask({
    title: 'Save this address?',
    answers: [
      { id: 'home', title: 'Save as Home' },
      { id: 'work', title: 'Save as Work' },
      { id: 'delete', title: 'Delete it', danger: true },
    ],
  }),
  sheet: (
    <>
      {shell}
      <Layer kind="sheet" label="Promo code" onClose={close}>
        <Scroll>
          <Box>
            <Txt as="title" header>
              Promo code
            </Txt>
            <Field label="Code" autoFocus />
          </Box>
        </Scroll>
      </Layer>
    </>
  ),
} satisfies Looks;
