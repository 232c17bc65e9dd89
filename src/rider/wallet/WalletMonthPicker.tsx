import { useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { monthNames } from '../../ui/formats/days';
import { IconButton } from '../../ui/IconButton';
import { walletColours } from '../../ui/kits/walletKit';
import { walletMonthLabel } from './walletSnapshot';

type Props = { month: string; currentMonth: string; onChoose: (month: string) => void };

/** Opens at the year of the month on show. No month that is still to come can be chosen. */
export function WalletMonthPicker({ month, currentMonth, onChoose }: Props) {
  const [year, setYear] = useState(() => Number(month.slice(0, 4)));
  const { fontScale } = useWindowDimensions();
  return (
    <>
      <View style={{ flexDirection: 'row', alignItems: 'center' }}>
        <IconButton label="Previous year" icon="back" onPress={() => setYear(year - 1)} />
        <Txt as="heading" center live style={{ flex: 1 }}>
          {year}
        </Txt>
        <IconButton
          label="Next year"
          icon="chevron"
          disabled={year >= Number(currentMonth.slice(0, 4))}
          onPress={() => setYear(year + 1)}
        />
      </View>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: space.s }}>
        {monthNames.map((name, at) => {
          const key = `${year}-${`${at + 1}`.padStart(2, '0')}`;
          const chosen = key === month;
          return (
            <Press
              key={name}
              label={walletMonthLabel(key)}
              selected={chosen}
              disabled={key > currentMonth}
              onPress={() => onChoose(key)}
              style={{
                flexGrow: 1,
                // Three side by side, or two with large text.
                flexBasis: fontScale > 1.3 ? '45%' : '30%',
                alignItems: 'center',
                borderRadius: radius.m,
                borderWidth: 1,
                borderColor: chosen ? walletColours.blue : walletColours.line,
                backgroundColor: chosen ? walletColours.blue : undefined,
              }}
            >
              <Txt center grow={1.6} color={chosen ? shared.white : undefined}>
                {name}
              </Txt>
            </Press>
          );
        })}
      </View>
    </>
  );
}
