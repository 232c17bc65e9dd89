import { View } from 'react-native';
import { Box } from '../../../ui/base/Box';
import { Txt } from '../../../ui/base/Txt';
import { shared, space } from '../../../ui/base/tokens';
import type { IconName } from '../../../ui/Icon';
import { IconTile } from '../../../ui/IconTile';

type HeadProps = {
  icon: IconName;
  /** Whose record it is. */
  about: string;
  title: string;
  amount: string;
  /** What the amount is. */
  caption: string;
  testID: string;
};

export const RecordHead = ({ icon, about, title, amount, caption, testID }: HeadProps) => (
  <Box fill={shared.info.fill}>
    <IconTile icon={icon} size={48} fill={shared.white} />
    <Txt as="small">{about}</Txt>
    <Txt as="heading" header>
      {title}
    </Txt>
    <Txt as="display" testID={testID}>
      {amount}
    </Txt>
    <Txt as="small">{caption}</Txt>
  </Box>
);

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
