import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { Point } from '../core/trip';
import { Field } from '../ui/base/Field';
import { Notice } from '../ui/base/Notice';
import { Txt } from '../ui/base/Txt';
import { shared, space } from '../ui/base/tokens';
import { Icon } from '../ui/Icon';
import { Layer } from '../ui/layers/Layer';
import { Button } from '../ui/riderKit';
import { RideMap } from './RideMap';
import { usePlaceChoice } from './usePlaceChoice';

type Props = {
  /** "Pickup", "Destination" or "Stop 1" */
  label: string;
  value: Point | null;
  onConfirm: (point: Point) => void;
  onClose: () => void;
};

/** A full screen on which the user moves the map under a pin to choose a place, and names it. */
export function LocationPicker(props: Props) {
  return (
    <Layer label={`Choose ${props.label.toLowerCase()}`} onClose={props.onClose}>
      <PickerPage {...props} />
    </Layer>
  );
}

function PickerPage({ label, value, onConfirm, onClose }: Props) {
  const choice = usePlaceChoice(value);
  const [height, setHeight] = useState(240);
  const [ready, setReady] = useState(false);
  const insets = useSafeAreaInsets();
  const what = label.toLowerCase();
  const { place, center, name, busy } = choice;
  return (
    <View style={[styles.page, { paddingTop: insets.top + space.l, paddingBottom: insets.bottom + space.l }]}>
      <Txt as="title" header>
        Choose {what}
      </Txt>
      <Txt muted>Move the map until the blue pin marks the right place.</Txt>
      <View
        style={styles.map}
        onLayout={({ nativeEvent }) => setHeight(Math.max(140, nativeEvent.layout.height))}
      >
        <RideMap
          picker
          center={center ?? undefined}
          onPin={choice.pin}
          onReady={(now) => {
            setReady(now);
            if (!now) choice.hold();
          }}
          height={height}
        />
      </View>
      <Button
        secondary
        title="Use my location"
        label="Use my location on map"
        icon={(color) => <Icon name="locate" size={20} color={color} />}
        disabled={busy}
        onPress={choice.locate}
      />
      <Field
        label={`${label} map location name`}
        value={name}
        onChangeText={choice.rename}
        placeholder={busy ? 'Finding the address…' : 'Name this place or add a landmark'}
      />
      <Notice mood="bad" text={choice.error} />
      <Button
        title="Confirm this place"
        label={`Confirm ${what} pin`}
        disabled={!ready || !place || !name.trim() || busy}
        onPress={() => {
          if (!place) return;
          onConfirm({ ...place, address: name.trim() });
          onClose();
        }}
      />
      <Button secondary title="Back" onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, gap: space.m, paddingHorizontal: space.l, backgroundColor: shared.white },
  map: { flex: 1, minHeight: 140 },
});
