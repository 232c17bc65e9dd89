import { type Ref, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { FieldTexts } from '../ui/base/Field';
import { Press } from '../ui/base/Press';
import { Row } from '../ui/base/Row';
import { Txt } from '../ui/base/Txt';
import { radius, shared, space, tones } from '../ui/base/tokens';
import { Icon } from '../ui/Icon';
import { Layer } from '../ui/layers/Layer';
import { Scroll } from '../ui/Scroll';
import { AuthField } from './AuthField';
import { AuthLink } from './authKit';
import { authColors } from './authStyles';
import type { Input } from './inputs';
import { DRIVER_OPERATING_CITIES } from './operatingCities';
import { RevealBox } from './RevealBox';
import { AUTH_BLUE } from './rules';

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

export function CityPicker({ visible, selected, onClose, onSelect }: PickerProps) {
  const [search, setSearch] = useState('');
  const wanted = search.trim().toLowerCase();
  const found = DRIVER_OPERATING_CITIES.filter(({ label }) => label.toLowerCase().includes(wanted));
  const choose = (code: string) => {
    setSearch('');
    onSelect(code);
  };
  return (
    <Layer kind="sheet" label="Primary Operating City" open={visible} onClose={onClose}>
      <View style={styles.sheet}>
        <View style={styles.header}>
          <Txt as="heading" header style={styles.value}>
            Primary Operating City
          </Txt>
          <AuthLink onPress={onClose}>Close</AuthLink>
        </View>
        <AuthField
          label="Search supported cities"
          placeholder="Search supported cities"
          icon="search"
          value={search}
          onChangeText={setSearch}
          autoFocus
        />
      </View>
      <Scroll contentContainerStyle={styles.list}>
        {found.map(({ code, label }, index) => (
          <Row
            key={code}
            title={label}
            selected={code === selected}
            end={code === selected ? <Icon name="check" color={AUTH_BLUE} /> : undefined}
            last={index === found.length - 1}
            onPress={() => choose(code)}
          />
        ))}
      </Scroll>
    </Layer>
  );
}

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
  sheet: { padding: 20, paddingTop: space.m, paddingBottom: space.s, gap: space.s },
  header: { flexDirection: 'row', alignItems: 'center' },
  list: { paddingHorizontal: 20, paddingBottom: space.l },
});
