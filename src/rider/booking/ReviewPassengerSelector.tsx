import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { IconButton } from '../../ui/IconButton';
import { PlanButton, PlanCard } from '../../ui/kits/planKit';
import { snapItem, useSnapScroll } from '../../ui/useSnapScroll';
import { people } from '../payments/ReviewSummaries';

export type ReviewPassengerSelectorProps = {
  /** Null until the rider has chosen. */
  value?: number | null;
  /** As many as the vehicle takes. */
  max: number;
  disabled: boolean;
  /** Also called with the number that stands already: the rider then confirms it. */
  onChange: (count: number) => void;
  onChangeVehicle: () => void;
};

export function ReviewPassengerSelector({
  value = null,
  max,
  disabled,
  onChange,
  onChangeVehicle,
}: ReviewPassengerSelectorProps) {
  const limit = Math.max(1, Math.min(8, Math.trunc(max)));
  return (
    <PlanCard>
      <View style={styles.head}>
        <View>
          <Txt as="heading" header>
            Passengers
          </Txt>
          <Txt as="small" muted>
            Including you
          </Txt>
        </View>
        <Txt as="small" muted>{`Up to ${people(limit)}`}</Txt>
      </View>
      {value !== null && value > limit ? (
        <>
          <Txt alert color={shared.danger}>
            Your saved passenger count does not fit this vehicle.
          </Txt>
          <PlanButton secondary title="Change vehicle" disabled={disabled} onPress={onChangeVehicle} />
        </>
      ) : (
        <>
          <Strip value={value} limit={limit} disabled={disabled} onChange={onChange} />
          <Txt as="small" muted center>
            {value === null ? 'Choose how many people are riding.' : 'Swipe to select'}
          </Txt>
        </>
      )}
    </PlanCard>
  );
}

const step = 58;

type StripProps = {
  value: number | null;
  limit: number;
  disabled: boolean;
  onChange: (count: number) => void;
};

/** The numbers lie side by side, with the chosen one in the middle. */
function Strip({ value, limit, disabled, onChange }: StripProps) {
  const [width, setWidth] = useState(4 * step);
  const { scrollProps, goTo } = useSnapScroll({
    along: 'x',
    step,
    count: limit,
    room: width,
    at: (value ?? 0) - 1,
    disabled,
    onRest: (at) => onChange(at + 1),
  });
  const choose = (count: number) => {
    goTo(count - 1);
    onChange(count);
  };
  const arrow = (by: 1 | -1) => {
    const next = value === null ? 0 : value + by;
    const possible = next >= 1 && next <= limit;
    return {
      disabled: disabled || !possible,
      color: possible ? tones.plan.accent : tones.plan.muted,
      onPress: () => choose(next),
    };
  };
  return (
    <View style={styles.row}>
      <IconButton label="Previous passenger count" icon="back" {...arrow(-1)} />
      <View style={styles.window} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
        <ScrollView
          {...scrollProps}
          scrollEnabled={!disabled}
          disableIntervalMomentum
          role="radiogroup"
          aria-label="Passengers"
          contentContainerStyle={{ paddingHorizontal: (width - step) / 2 }}
        >
          {Array.from({ length: limit }, (_, at) => {
            const count = at + 1;
            const on = count === value;
            return (
              <View key={count} style={[styles.item, snapItem]}>
                <Press
                  role="radio"
                  label={people(count)}
                  checked={on}
                  disabled={disabled}
                  onPress={() => choose(count)}
                  style={[styles.number, on && styles.chosen]}
                >
                  <Txt as={on ? 'value' : 'body'} grow={1.6} color={on ? shared.white : undefined}>
                    {count}
                  </Txt>
                </Press>
              </View>
            );
          })}
        </ScrollView>
      </View>
      <IconButton label="Next passenger count" icon="chevron" {...arrow(1)} />
    </View>
  );
}

const styles = StyleSheet.create({
  head: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: space.m,
  },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  window: { flexShrink: 1, width: 4 * step },
  item: { width: step, alignItems: 'center' },
  number: { width: 48, height: 48, alignItems: 'center', borderRadius: radius.pill },
  chosen: { backgroundColor: tones.plan.accent },
});
