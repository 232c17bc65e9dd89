import { useState } from 'react';
import type { DriverRange } from '../../ui/formats/days';
import { DriverCalendarSheet } from '../../ui/kits/DriverCalendarSheet';
import { DriverPanel, DriverRow, DriverSegment } from '../../ui/kits/driverKit';
import { rangeText } from '../earnings/earningsRecords';

/** The days that a driver looks at, on one page as on the next. */
export type DashboardPeriod =
  { period: 'today' | 'yesterday' | 'week'; range?: undefined } | { period: 'custom'; range: DriverRange };

export const periodQuery = ({ period, range }: DashboardPeriod) =>
  `period=${period}${range ? `&from=${range.from}&to=${range.to}` : ''}`;

type Props = {
  options: readonly { id: DashboardPeriod['period']; title: string }[];
  value: DashboardPeriod;
  onChange: (value: DashboardPeriod) => void;
};

export function PeriodChips({ options, value, onChange }: Props) {
  const [choosing, setChoosing] = useState(false);
  const { period, range } = value;
  return (
    <>
      <DriverSegment
        options={options}
        value={period}
        onChange={(id) => (id === 'custom' ? setChoosing(true) : onChange({ period: id }))}
      />
      {range ? (
        <DriverPanel>
          <DriverRow
            last
            icon="calendar"
            label="Edit custom dates"
            detail={rangeText(range)}
            onPress={() => setChoosing(true)}
          />
        </DriverPanel>
      ) : null}
      <DriverCalendarSheet
        visible={choosing}
        value={range}
        onClose={() => setChoosing(false)}
        onApply={(next) => {
          onChange({ period: 'custom', range: next });
          setChoosing(false);
        }}
      />
    </>
  );
}
