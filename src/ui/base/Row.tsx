import type { ReactNode } from 'react';
import { type TextStyle, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { Press, type PressProps, type PressState } from './Press';
import { Txt, useTone } from './Txt';
import { shared, space } from './tokens';

/** What a kit's rows have of their own. */
export type RowLook = {
  row?: ViewStyle;
  title?: TextStyle;
  detail?: TextStyle;
  detailLines?: number;
  value?: TextStyle;
};
export type RowProps = PressState & {
  title: string;
  detail?: string | null;
  value?: string | null;
  lead?: ReactNode;
  end?: ReactNode;
  onPress?: () => void;
  label?: string;
  final?: boolean;
  role?: PressProps['role'];
  last?: boolean;
  danger?: boolean;
  testID?: string;
};
export function Row({
  look = {},
  title,
  detail,
  value,
  lead,
  end,
  label = title,
  last,
  danger,
  ...press
}: RowProps & { look?: RowLook }) {
  const tone = useTone();
  const { fontScale } = useWindowDimensions();
  return (
    <Press
      {...press}
      label={label}
      value={[detail, value].filter(Boolean).join(', ')}
      dim={[0.65, 0.65]}
      style={{
        minHeight: 57,
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'flex-start',
        gap: space.m,
        paddingVertical: space.s,
        borderBottomWidth: last ? 0 : 1,
        borderBottomColor: tone.line,
        ...look.row,
      }}
    >
      {lead}
      {/* Where the two don't fit side by side, as with large text, the value goes below. */}
      <View
        style={{ flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space.m }}
      >
        <View style={{ flexGrow: 1, flexShrink: 1, flexBasis: 130 * fontScale }}>
          <Txt color={danger ? shared.danger : undefined} style={look.title}>
            {title}
          </Txt>
          {detail ? (
            <Txt as="small" muted lines={look.detailLines} style={look.detail}>
              {detail}
            </Txt>
          ) : null}
        </View>
        {value ? (
          <Txt as="value" style={[{ flexShrink: 1 }, look.value]}>
            {value}
          </Txt>
        ) : null}
      </View>
      {end}
    </Press>
  );
}
