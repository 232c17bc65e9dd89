import { useEffect, useState } from 'react';
import { View } from 'react-native';
import type { Looks } from '../look/Stage';
import { Box } from './Box';
import { Field } from './Field';
import { type ButtonLook, KitButton, outlined } from './KitButton';
import { Notice } from './Notice';
import { Row } from './Row';
import { Segments } from './Segments';
import { Txt } from './Txt';
import { shared, space, tones, type } from './tokens';

const look: ButtonLook<'secondary' | 'danger'> = {
  radius: 14,
  flags: {
    secondary: outlined(shared.edge),
    danger: { fill: shared.danger },
  },
};
const press = () => undefined;
const tabs = [
  { id: 'next', title: 'Upcoming' },
  { id: 'past', title: 'Past' },
];

/** Its new word needs as many lines as the old ones, and more room in each. */
function ChangingLabel() {
  const [title, setTitle] = useState('Find my ride');
  useEffect(() => {
    const change = setTimeout(() => setTitle('Reconnecting'), 50);
    return () => clearTimeout(change);
  }, []);
  return (
    <View style={{ width: 170 }}>
      <Txt as="title">{title}</Txt>
    </View>
  );
}

const pad = { padding: space.l, gap: space.m };
export default {
  text: (
    <View style={pad}>
      {Object.keys(type).map((name) => (
        <Txt key={name} as={name as keyof typeof type} header={name === 'display'}>
          {name}: Your driver arrives in 4 minutes
        </Txt>
      ))}
      <Txt muted>muted: Thabo M., white Toyota Corolla</Txt>
    </View>
  ),
  buttons: (
    <View style={pad}>
      <KitButton look={look} title="Confirm ride for R58.40" onPress={press} />
      <KitButton look={look} title="Change pickup" secondary onPress={press} />
      <KitButton look={look} title="Cancel ride" danger onPress={press} />
      <KitButton look={look} title="Off" disabled onPress={press} />
      <KitButton look={look} title="Booking…" busy onPress={press} />
    </View>
  ),
  'a label that changed': <ChangingLabel />,
  notices: (
    <View style={pad}>
      <Notice text="These choices do not affect essential booking, payment or security messages." />
      <Notice mood="good" text="Preferences updated" />
      <Notice mood="warn" text="Trip updates interrupted" />
      <Notice mood="bad" text="We couldn’t refresh your wallet. Any loaded information is kept." />
    </View>
  ),
  rows: (
    <View style={pad}>
      <Box border={tones.rider.line} gap={0}>
        <Row title="Personal" detail="Your original rider profile" />
        <Row title="Auto-refill" value="Off" onPress={press} />
        <Row title="Delete account" danger last onPress={press} />
      </Box>
    </View>
  ),
  fields: (
    <View style={pad}>
      <Field label="Email" placeholder="name@example.com" helper="We'll email you a code" />
      <Field label="Mobile Number" value="082" before={<Txt>+27</Txt>} error="Enter a valid mobile number." />
    </View>
  ),
  segments: (
    <View style={pad}>
      <Segments options={tabs} value="next" onChange={press} />
      <Segments options={tabs} value="next" onChange={press} look="underline" />
      <Segments options={tabs} value="next" onChange={press} look="pill" role="radio" />
    </View>
  ),
} satisfies Looks;
