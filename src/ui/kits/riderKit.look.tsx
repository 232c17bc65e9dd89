import { View } from 'react-native';
import { Field } from '../base/Field';
import type { Looks } from '../look/Stage';
import { Button, Card, Choices, Copy, ErrorNotice, Heading, styles } from './riderKit';

const press = () => undefined;
const pad = [styles.stack, { padding: 16 }];
export default {
  buttons: (
    <View style={pad}>
      <Button title="Request ride" onPress={press} />
      <Button title="Back to profile setup" secondary onPress={press} />
      <Button title="Confirm sign out" danger onPress={press} />
      <Button title="Retry connection" disabled onPress={press} />
      <Button title="I have arrived" large onPress={press} />
    </View>
  ),
  card: (
    <View style={pad}>
      <Card>
        <Heading>Reconnect your account</Heading>
        <Copy>We couldn’t reach VURO. Your booked rides are kept.</Copy>
        <Copy muted>Last tried at 14:05</Copy>
        <ErrorNotice message="Check your connection and try again." />
      </Card>
    </View>
  ),
  inputs: (
    <View style={pad}>
      <Field label="First name" value="Naledi" />
      <Field label="Street" placeholder="12 Vilakazi Street" />
    </View>
  ),
  choices: (
    <View style={pad}>
      <Choices value="QUIET" onChange={press} />
    </View>
  ),
  'choices disabled': (
    <View style={pad}>
      <Choices value="" disabled onChange={press} />
    </View>
  ),
} satisfies Looks;
