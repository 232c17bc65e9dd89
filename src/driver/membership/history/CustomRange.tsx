import { useState } from 'react';
import { Field, type FieldProps } from '../../../ui/base/Field';
import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { space } from '../../../ui/base/tokens';
import { DriverAction } from '../../../ui/kits/driverKit';
import { Layer } from '../../../ui/layers/Layer';
import { Scroll } from '../../../ui/page/Scroll';
import { isRange } from './paymentHistory';

const field: Partial<FieldProps> = {
  placeholder: 'YYYY-MM-DD',
  maxLength: 10,
  autoCapitalize: 'none',
  autoCorrect: false,
  keyboardType: 'numbers-and-punctuation',
};

type Days = { from: string; to: string };
type Props = {
  /** As they are being typed. */
  days: Days;
  onType: (days: Days) => void;
  onApply: (days: Days) => void;
  onClose: () => void;
};

export function CustomRange({ days, onType, onApply, onClose }: Props) {
  const [refused, setRefused] = useState(false);
  const title = 'Custom Date Range';
  return (
    <Layer kind="sheet" label={title} onClose={onClose}>
      <Scroll style={{ flexGrow: 0 }} contentContainerStyle={{ padding: space.l, gap: space.m }}>
        <Txt as="heading" header>
          {title}
        </Txt>
        <Txt as="small" muted>
          Enter dates in YYYY-MM-DD format. Both dates are included.
        </Txt>
        <Field
          {...field}
          label="Start date"
          value={days.from}
          onChangeText={(from) => onType({ ...days, from })}
        />
        <Field {...field} label="End date" value={days.to} onChangeText={(to) => onType({ ...days, to })} />
        <Notice
          mood="bad"
          icon="alert"
          text={refused ? 'Choose a valid start and end date, no later than today.' : ''}
        />
        <DriverAction
          title="Apply Date Range"
          onPress={() => (isRange(days.from, days.to) ? onApply(days) : setRefused(true))}
        />
        <DriverAction secondary title="Cancel" onPress={onClose} />
      </Scroll>
    </Layer>
  );
}
