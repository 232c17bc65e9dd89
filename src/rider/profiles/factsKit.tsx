/*
 * Lays out short facts: a muted name beside its value, and texts with a tick before them. Ticked
 * uses the text itself as React key, so the texts of one list must differ.
 */
import { View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { walletColours } from '../../ui/kits/walletKit';

/**
 * Wraps and lets the value shrink, so a long value moves below its name.
 */
export const Fact = ({ name, value }: { name: string; value: string }) => (
  <View
    style={{ flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: space.m }}
  >
    <Txt muted>{name}</Txt>
    <Txt as="value" style={{ flexShrink: 1 }}>
      {value}
    </Txt>
  </View>
);

/** What is allowed, each on its line. */
export const Ticked = ({ texts }: { texts: readonly string[] }) =>
  texts.map((text) => (
    <View key={text} style={{ flexDirection: 'row', alignItems: 'center', gap: space.s }}>
      <Icon name="check" size={18} color={walletColours.blue} />
      <Txt style={{ flex: 1 }}>{text}</Txt>
    </View>
  ));
