import { useState } from 'react';
import { View } from 'react-native';
import { Press } from '../base/Press';
import { Txt } from '../base/Txt';
import { radius, shared, space } from '../base/tokens';
import {
  type DriverRange,
  daysIn,
  johannesburgDay,
  monthAfter,
  monthCells,
  monthLabel,
  parseDate,
  validDriverRange,
} from '../formats/days';
import { IconButton } from '../IconButton';
import { Layer } from '../layers/Layer';
import { Scroll } from '../page/Scroll';
import { SheetHead } from '../SheetHead';
import { TextLink } from '../TextLink';
import { DriverAction, VURO_BLUE, VURO_LINE, VURO_MUTED, VURO_NAVY, VURO_PALE } from './driverKit';

type CalendarProps = {
  value?: DriverRange | null;
  onApply: (range: DriverRange) => void;
  onClose: () => void;
  title?: string;
  maxDays?: number;
};

export function DriverCalendarSheet({ visible, ...calendar }: CalendarProps & { visible: boolean }) {
  const { value, title = 'Custom date range', onClose } = calendar;
  return (
    <Layer kind="sheet" open={visible} label={title} onClose={onClose}>
      <DriverCalendar key={`${value?.from} ${value?.to}`} {...calendar} />
    </Layer>
  );
}

// Days are shown as midnight UTC, so that no phone's zone moves them.
const dayName = new Intl.DateTimeFormat('en-ZA', {
  timeZone: 'UTC',
  day: 'numeric',
  month: 'short',
  year: 'numeric',
});
const shown = (day: string) =>
  Number.isFinite(parseDate(day)) ? dayName.format(parseDate(day)) : 'Select date';

const hint = (start: string, end: string) => {
  if (!start) return 'Choose a start date';
  return end ? 'Date range selected' : 'Choose an end date';
};

/** Chooses a span of South African days. It starts from `value` once; another value needs another key. */
export function DriverCalendar({
  value,
  onApply,
  onClose,
  title = 'Custom date range',
  maxDays = 31,
}: CalendarProps) {
  const [{ start, end, month, today }, setState] = useState(() => {
    const now = johannesburgDay();
    const from = value?.from ?? '';
    const opening = Number.isFinite(parseDate(from)) ? from : now;
    return { start: from, end: value?.to ?? '', month: opening.slice(0, 7), today: now };
  });
  // A day may begin while the sheet is open.
  const change = (next: { start?: string; end?: string; month?: string }) =>
    setState((state) => ({ ...state, ...next, today: johannesburgDay() }));

  const choose = (day: string) =>
    change(start && !end && day >= start ? { end: day } : { start: day, end: '' });
  const complete = Boolean(start && end);
  const valid = validDriverRange(start, end, today, maxDays);

  return (
    <View style={{ flexShrink: 1, paddingBottom: space.l, gap: space.s }}>
      <SheetHead title={title} closeLabel="Close date picker" onClose={onClose} />

      <Scroll style={{ flexGrow: 0 }} contentContainerStyle={{ gap: space.s, paddingHorizontal: space.l }}>
        <View style={{ flexDirection: 'row', gap: space.s }}>
          <Chosen title="Start date" day={start} />
          <Chosen title="End date" day={end} />
        </View>
        <Txt as="small" live color={VURO_MUTED}>
          {hint(start, end)}
        </Txt>

        <View style={{ flexDirection: 'row', alignItems: 'center' }}>
          <IconButton
            label="Previous month"
            icon="back"
            color={VURO_NAVY}
            onPress={() => change({ month: monthAfter(month, -1) })}
          />
          <Txt as="heading" center color={VURO_NAVY} style={{ flex: 1 }}>
            {monthLabel(month)}
          </Txt>
          <IconButton
            label="Next month"
            icon="chevron"
            color={VURO_NAVY}
            disabled={month >= today.slice(0, 7)}
            onPress={() => change({ month: monthAfter(month, 1) })}
          />
        </View>

        <View style={{ flexDirection: 'row', flexWrap: 'wrap', rowGap: 2 }}>
          {['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'].map((name) => (
            <Txt key={name} as="caption" center color={VURO_MUTED} style={{ width: column }}>
              {name.slice(0, 1)}
            </Txt>
          ))}
          {monthCells(month).map((day, cell) => (
            <Day
              // biome-ignore lint/suspicious/noArrayIndexKey: a cell is its place in the month
              key={`${month} ${cell}`}
              day={day}
              disabled={!day || day > today}
              chosen={Boolean(day) && (day === start || day === end)}
              between={Boolean(day) && complete && day > start && day < end}
              onPress={() => choose(day)}
            />
          ))}
        </View>

        <Txt as="small" color={VURO_MUTED}>
          {`Dates use South African time. Choose up to ${maxDays} days.`}
        </Txt>
        {complete ? (
          <Txt as="value" color={VURO_NAVY}>
            {`${shown(start)} – ${shown(end)} · ${daysIn(start, end)} days`}
          </Txt>
        ) : null}
        {complete && !valid ? (
          <Txt as="small" alert color={shared.bad.ink}>
            {`Choose a valid range of up to ${maxDays} days without future dates.`}
          </Txt>
        ) : null}
      </Scroll>

      <View style={{ gap: space.xs, paddingHorizontal: space.l }}>
        <DriverAction
          title="Apply dates"
          disabled={!valid}
          onPress={() => onApply({ from: start, to: end })}
        />
        <TextLink title="Cancel" label="Cancel date selection" onPress={onClose} />
      </View>
    </View>
  );
}

export const column = `${100 / 7}%` as const;

const Chosen = ({ title, day }: { title: string; day: string }) => (
  <View style={{ flex: 1, padding: space.m, borderRadius: radius.m, borderWidth: 1, borderColor: VURO_LINE }}>
    <Txt as="caption" color={VURO_MUTED}>
      {title}
    </Txt>
    <Txt as="value" color={VURO_NAVY}>
      {shown(day)}
    </Txt>
  </View>
);

type DayProps = {
  day: string;
  label?: string;
  disabled: boolean;
  chosen: boolean;
  between?: boolean;
  onPress: () => void;
};
export function Day({ day, label = day, disabled, chosen, between = false, onPress }: DayProps) {
  const ink = disabled ? '#98A3BC' : VURO_NAVY;
  return (
    <Press
      label={label || 'Empty calendar cell'}
      disabled={disabled}
      selected={chosen || undefined}
      dim={[1, 0.6]}
      onPress={onPress}
      style={{
        width: column,
        minWidth: 0,
        alignItems: 'center',
        backgroundColor: between ? VURO_PALE : undefined,
      }}
    >
      <View
        style={{
          minWidth: 40,
          minHeight: 40,
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: radius.pill,
          backgroundColor: chosen ? VURO_BLUE : undefined,
        }}
      >
        <Txt as={chosen ? 'value' : 'body'} color={chosen ? shared.white : ink}>
          {day && Number(day.slice(8))}
        </Txt>
      </View>
    </Press>
  );
}
