import { View } from 'react-native';
import { Box } from './base/Box';
import { CheckBox, Radio, Switch } from './Check';
import type { Looks } from './look/Stage';

const change = () => undefined;

export default {
  all: (
    <Box gap={0}>
      <Switch label="Share my trip" detail="Trusted contacts see where you are." value onChange={change} />
      <Switch label="Quiet ride" value={false} onChange={change} />
      <Switch
        label="Women drivers only"
        detail="Needs an approved ID."
        value={false}
        disabled
        onChange={change}
      />
      <CheckBox label="I agree to the terms of service" value onChange={change} />
      <CheckBox label="Remember this choice" value={false} onChange={change} />
      <View role="radiogroup" aria-label="Payment">
        <Radio label="Cash" value onChange={change} />
        <Radio label="Wallet" detail="R120.00 available" value={false} onChange={change} />
      </View>
    </Box>
  ),
} satisfies Looks;
