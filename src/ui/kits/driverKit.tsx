import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { Box } from '../base/Box';
import { type ButtonLook, KitButton, outlined } from '../base/KitButton';
import { Press } from '../base/Press';
import { Row, type RowLook, type RowProps } from '../base/Row';
import { Segments } from '../base/Segments';
import { ToneProvider, Txt } from '../base/Txt';
import { radius, shared, space, tones } from '../base/tokens';
import { RadioMark } from '../Check';
import { FoldArrow } from '../FoldArrow';
import { Icon, type IconName } from '../Icon';
import { IconTile } from '../IconTile';

export const VURO_BLUE = tones.driver.accent;
export const VURO_NAVY = tones.driver.ink;
export const VURO_MUTED = tones.driver.muted;
export const VURO_LINE = tones.driver.line;
export const VURO_PALE = '#E6F0FF';

export function DriverPanel({ blue = false, children }: { blue?: boolean; children?: ReactNode }) {
  return (
    <ToneProvider value={tones.driver}>
      <Box gap={space.s} fill={blue ? VURO_PALE : shared.white} border={blue ? undefined : VURO_LINE}>
        {children}
      </Box>
    </ToneProvider>
  );
}

const actionLook: ButtonLook<'secondary' | 'danger'> = {
  radius: 14,
  plain: { height: 49 },
  flags: {
    secondary: outlined(VURO_BLUE),
    danger: { fill: shared.white, ink: shared.danger, border: shared.danger },
  },
};

type DriverActionProps = {
  title: string;
  onPress: () => void;
  secondary?: boolean;
  danger?: boolean;
  disabled?: boolean;
  busy?: boolean;
  final?: boolean;
  label?: string;
  icon?: IconName;
};
export function DriverAction({ icon, ...button }: DriverActionProps) {
  return (
    <KitButton
      {...button}
      look={actionLook}
      icon={icon && ((color) => <Icon name={icon} size={20} color={color} />)}
    />
  );
}

const rowLook: RowLook = {
  // The panel's gap above a row counts as its padding.
  row: { minHeight: 52, paddingTop: 0 },
  title: { fontWeight: '700' },
};
const lastRowLook: RowLook = { ...rowLook, row: { ...rowLook.row, paddingBottom: 0 } };

type DriverRowProps = Pick<RowProps, 'value' | 'detail' | 'last' | 'onPress'> & {
  label: string;
  icon?: IconName;
  /** Of rows among which one is chosen; they stand in a view with the role `radiogroup`. */
  chosen?: boolean;
};
export const DriverRow = ({ label, icon, chosen, ...row }: DriverRowProps) => (
  <ToneProvider value={tones.driver}>
    <Row
      {...row}
      look={row.last ? lastRowLook : rowLook}
      title={label}
      lead={icon && <Icon name={icon} color={VURO_BLUE} />}
      {...(chosen === undefined
        ? { end: row.onPress && <Icon name="chevron" size={17} color={VURO_BLUE} /> }
        : { role: 'radio', checked: chosen, end: <RadioMark on={chosen} /> })}
    />
  </ToneProvider>
);

type DriverSegmentProps<T extends string> = {
  options: readonly { id: T; title: string }[];
  value: T;
  onChange: (id: T) => void;
};
export function DriverSegment<T extends string>(props: DriverSegmentProps<T>) {
  return (
    <ToneProvider value={tones.driver}>
      <Segments {...props} look="pill" role="button" edge={VURO_LINE} />
    </ToneProvider>
  );
}

type DriverEmptyProps = { icon: IconName; title: string; description: string };
export function DriverEmpty({ icon, title, description }: DriverEmptyProps) {
  return (
    <View style={{ alignItems: 'center', gap: space.m, padding: space.xl }}>
      <IconTile icon={icon} size={88} color={VURO_BLUE} fill={VURO_PALE} />
      <Txt as="title" center color={VURO_NAVY} style={{ fontWeight: '800' }}>
        {title}
      </Txt>
      <Txt center color={VURO_MUTED}>
        {description}
      </Txt>
    </View>
  );
}

type DriverDropdownProps<T extends string> = {
  label: string;
  icon?: IconName;
  value: T | null | undefined;
  options: readonly { id: T; title: string; description?: string }[];
  onChange: (id: T) => void;
};
export function DriverDropdown<T extends string>({
  label,
  icon = 'calendar',
  value,
  options,
  onChange,
}: DriverDropdownProps<T>) {
  const [expanded, setExpanded] = useState(false);
  const chosen = options.find((option) => option.id === value);
  return (
    <View style={{ gap: space.xs }}>
      <Press
        label={`${label}: ${chosen?.title ?? 'Choose'}`}
        expanded={expanded}
        onPress={() => setExpanded(!expanded)}
        style={{
          minHeight: 51,
          flexDirection: 'row',
          alignItems: 'center',
          gap: space.m,
          paddingHorizontal: 14,
          paddingVertical: space.s,
          borderRadius: radius.m,
          borderWidth: 1,
          borderColor: VURO_LINE,
          backgroundColor: expanded ? VURO_PALE : shared.white,
        }}
      >
        <Icon name={icon} color={VURO_BLUE} />
        <Txt as="value" color={VURO_NAVY} style={{ flex: 1 }}>
          {chosen?.title ?? label}
        </Txt>
        <FoldArrow open={expanded} size={17} color={VURO_BLUE} />
      </Press>
      {expanded ? (
        <Box pad={0} gap={0} round={radius.m} border={VURO_LINE} style={{ overflow: 'hidden' }}>
          {options.map((option) => {
            const on = option === chosen;
            return (
              <Press
                key={option.id}
                label={option.title}
                selected={on}
                onPress={() => {
                  setExpanded(false);
                  onChange(option.id);
                }}
                style={{
                  minHeight: 46,
                  paddingHorizontal: 14,
                  paddingVertical: space.s,
                  backgroundColor: on ? '#EAF3FF' : shared.white,
                }}
              >
                <Txt color={on ? VURO_BLUE : VURO_NAVY} style={{ fontWeight: on ? '800' : '600' }}>
                  {option.title}
                </Txt>
                {option.description ? (
                  <Txt as="small" color={VURO_MUTED}>
                    {option.description}
                  </Txt>
                ) : null}
              </Press>
            );
          })}
        </Box>
      ) : null}
    </View>
  );
}
