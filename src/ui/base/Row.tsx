import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Press, type PressProps, type PressState } from './Press';
import { Txt, useTone } from './Txt';
import { shared, space } from './tokens';

export type RowProps = PressState & {
  title: string;
  detail?: string;
  value?: string;
  lead?: ReactNode;
  end?: ReactNode;
  onPress?: () => void;
  label?: string;
  role?: PressProps['role'];
  last?: boolean;
  danger?: boolean;
  height?: number;
  testID?: string;
};
export function Row({
  title,
  detail,
  value,
  lead,
  end,
  label,
  last,
  danger,
  height = 57,
  ...press
}: RowProps) {
  const tone = useTone();
  return (
    <Press
      {...press}
      label={label ?? [title, detail, value].filter(Boolean).join(', ')}
      dim={[0.6, 0.6]}
      style={{
        minHeight: height,
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'flex-start',
        gap: space.m,
        paddingVertical: space.s,
        borderBottomWidth: last ? 0 : 1,
        borderBottomColor: tone.line,
      }}
    >
      {lead}
      {/* Where the two don't fit side by side, as with large text, the value goes below. */}
      <View
        style={{ flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space.m }}
      >
        <View style={{ flexGrow: 1, flexShrink: 1, flexBasis: 130 }}>
          <Txt color={danger ? shared.danger : undefined}>{title}</Txt>
          {detail ? (
            <Txt as="small" muted>
              {detail}
            </Txt>
          ) : null}
        </View>
        {value ? (
          <Txt as="value" style={{ flexShrink: 1 }}>
            {value}
          </Txt>
        ) : null}
      </View>
      {end}
    </Press>
  );
}
