import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { monthAfter, monthCells, monthLabel, phoneDay } from '../../ui/formats/days';
import { column, Day } from '../../ui/kits/DriverCalendarSheet';
import { DriverAction } from '../../ui/kits/driverKit';
import { canStart } from './planSteps';

type Props = { value: string; onChange: (day: string) => void };

/** Chooses the day on which a membership begins. */
export function StartCalendar({ value, onChange }: Props) {
  const [month, setMonth] = useState(() => (value || phoneDay()).slice(0, 7));
  const step = (by: number) => () => setMonth(monthAfter(month, by));
  return (
    <View style={styles.page}>
      <View style={styles.head}>
        <Txt as="value" center live style={styles.month}>
          {monthLabel(month)}
        </Txt>
        <DriverAction secondary title="Previous" onPress={step(-1)} />
        <DriverAction secondary title="Next" onPress={step(1)} />
      </View>
      <View style={styles.days}>
        {['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'].map((name) => (
          <Txt key={name} as="caption" muted center style={styles.cell}>
            {name.slice(0, 1)}
          </Txt>
        ))}
        {monthCells(month, 'Sunday').map((day, cell) =>
          day ? (
            <Day
              key={day}
              day={day}
              label={`Select ${day}`}
              disabled={!canStart(day)}
              chosen={day === value}
              onPress={() => onChange(day)}
            />
          ) : (
            // biome-ignore lint/suspicious/noArrayIndexKey: an empty cell is its place in the month
            <View key={`${month} ${cell}`} style={styles.cell} />
          ),
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: space.m },
  head: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', gap: space.s },
  // A line of its own: between the buttons, a long name would push one of them from under the thumb.
  month: { width: '100%' },
  days: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 2 },
  cell: { width: column },
});
