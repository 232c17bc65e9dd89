import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Field } from '../../ui/base/Field';
import { Row } from '../../ui/base/Row';
import { Txt, useTone } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { DriverAction } from '../../ui/kits/driverKit';
import { Scroll } from '../../ui/page/Scroll';
import type { ChosenField } from './vehicleForm';

const otherModel = 'Other model…';
const short: ChosenField[] = ['colour', 'passenger_capacity'];

type Props = {
  of: ChosenField;
  entries: readonly string[];
  value: string;
  onChoose: (value: string) => void;
};

/** The list of one field. A model that it lacks is typed. */
export function VehicleChoices({ of, entries, value, onChoose }: Props) {
  const { accent, muted } = useTone();
  const [typed, setTyped] = useState('');
  const [typing, setTyping] = useState(false);
  const fits = (entry: string) => entry.toLowerCase().includes(typed.toLowerCase());
  const list = of === 'model' ? [...entries, otherModel] : entries;
  const found = typing ? [] : list.filter(fits);
  const unknownModel = of === 'model' && (typing || !entries.some(fits));

  const choose = (entry: string) => {
    if (of !== 'model' || entry !== otherModel) return onChoose(entry);
    setTyping(true);
    setTyped('');
  };
  return (
    <Scroll contentContainerStyle={styles.list}>
      {typing || short.includes(of) ? null : (
        <Field
          label="Search choices"
          placeholder="Search…"
          value={typed}
          onChangeText={setTyped}
          before={<Icon name="search" color={muted} />}
          autoCorrect={false}
        />
      )}
      <View>
        {found.map((entry, at) => (
          <Row
            key={entry}
            title={entry}
            selected={entry === value}
            end={entry === value ? <Icon name="check" color={accent} /> : undefined}
            last={at === found.length - 1}
            onPress={() => choose(entry)}
          />
        ))}
        {found.length === 0 && !unknownModel ? (
          <Txt muted live center style={styles.none}>
            {`Nothing found for “${typed.trim()}”`}
          </Txt>
        ) : null}
      </View>
      {unknownModel ? (
        <View style={styles.own}>
          <Txt muted>No catalogue entries found for this selection.</Txt>
          <Field
            label="Enter vehicle model"
            placeholder="Enter your model"
            value={typed}
            onChangeText={setTyped}
            autoCorrect={false}
            autoFocus={typing}
          />
          <DriverAction
            title="Use this model"
            disabled={typed.trim() === ''}
            onPress={() => onChoose(typed.trim())}
          />
        </View>
      ) : null}
    </Scroll>
  );
}

const styles = StyleSheet.create({
  list: { gap: space.m, paddingHorizontal: space.l, paddingBottom: space.l },
  none: { paddingVertical: space.xl },
  own: { gap: space.m },
});
