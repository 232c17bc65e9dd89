import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { FieldTexts } from '../ui/base/Field';
import { Press } from '../ui/base/Press';
import { Txt } from '../ui/base/Txt';
import { radius, shared, space, tones } from '../ui/base/tokens';
import { Icon } from '../ui/Icon';
import { SearchPicker } from '../ui/SearchPicker';
import { authColors } from './authStyles';
import type { Input } from './inputs';
import { DRIVER_OPERATING_CITIES } from './operatingCities';
import { RevealBox } from './RevealBox';

const title = 'Choose Primary Operating City';

type BoxProps = { boxRef: Ref<Input>; city: string; error?: string; disabled: boolean; onPress: () => void };

export function CityBox({ boxRef, city, error, disabled, onPress }: BoxProps) {
  const chosen = DRIVER_OPERATING_CITIES.find(({ code }) => code === city);
  return (
    <RevealBox ref={boxRef} style={styles.field}>
      <Txt as="caption">{title}</Txt>
      <Press
        label={chosen ? `${title}: ${chosen.label}` : title}
        hint={error}
        onPress={onPress}
        disabled={disabled}
        style={[styles.box, error ? styles.wrong : null]}
      >
        <Txt color={chosen ? undefined : tones.rider.muted} style={styles.value}>
          {chosen?.label ?? title}
        </Txt>
        <View style={styles.down}>
          <Icon name="chevron" size={16} />
        </View>
      </Press>
      <FieldTexts error={error} red={authColors.error} />
    </RevealBox>
  );
}

type PickerProps = {
  visible: boolean;
  selected: string;
  onClose: () => void;
  onSelect: (code: string) => void;
};

export const CityPicker = ({ visible, selected, onClose, onSelect }: PickerProps) => (
  <SearchPicker
    open={visible}
    title="Primary Operating City"
    search="Search supported cities"
    options={DRIVER_OPERATING_CITIES.map(({ code, label }) => ({ id: code, title: label }))}
    value={selected}
    onSelect={onSelect}
    onClose={onClose}
  />
);

const styles = StyleSheet.create({
  field: { gap: 6 },
  box: {
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: 14,
    paddingVertical: space.s,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: shared.edge,
    backgroundColor: shared.white,
  },
  wrong: { borderColor: authColors.error },
  value: { flex: 1 },
  down: { transform: [{ rotate: '90deg' }] },
});
