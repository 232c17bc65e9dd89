import { View } from 'react-native';
import { Txt } from '../../../ui/base/Txt';
import { space } from '../../../ui/base/tokens';

type Props = { title: string; amount: string; strong?: boolean };

/** With large text the amount takes a line of its own. */
export const AmountLine = ({ title, amount, strong }: Props) => (
  <View
    style={{
      flexDirection: 'row',
      flexWrap: 'wrap',
      justifyContent: 'space-between',
      columnGap: space.m,
      paddingVertical: space.xs,
    }}
  >
    <Txt as={strong ? 'value' : 'body'} style={{ flexShrink: 1 }}>
      {title}
    </Txt>
    <Txt as="value">{amount}</Txt>
  </View>
);

export const plural = (count: number, what: string) => `${count} ${what}${count === 1 ? '' : 's'}`;
