import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Point } from '../core/records/trip';
import { Field } from '../ui/base/Field';
import { Icon } from '../ui/Icon';
import { Button, Copy, ErrorNotice } from '../ui/kits/riderKit';
import { Layer } from '../ui/layers/Layer';
import { HelpTitle } from '../ui/page/HelpTitle';
import { Scroll } from '../ui/page/Scroll';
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
  const what = label.toLowerCase();
  const { place, center, name, busy } = choice;
  return (
    <Scroll contentContainerStyle={mapPage.page} alwaysBounceVertical={false}>
      <HelpTitle text={`Choose ${what}`} />
      <Copy muted>Move the map until the blue pin marks the right place.</Copy>
      <View
        style={mapPage.map}
        onLayout={({ nativeEvent }) => setHeight(Math.max(140, nativeEvent.layout.height))}
      >
        <View style={StyleSheet.absoluteFill}>
          <RideMap
            picker
            homeStyle
            center={center ?? undefined}
            onPin={choice.pin}
            onReady={(now) => {
              setReady(now);
              if (!now) choice.hold();
            }}
            height={height}
          />
        </View>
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
        label="Location name"
        aria-label={`${label} map location name`}
        value={name}
        onChangeText={choice.rename}
        placeholder={busy ? 'Finding the address…' : 'Name this place or add a landmark'}
      />
      <ErrorNotice message={choice.error} />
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
    </Scroll>
  );
}

/** A screen whose map takes the room that the rest leaves; with the keyboard up it scrolls. */
const mapPage = StyleSheet.create({
  page: { flexGrow: 1, gap: 12, padding: 16 },
  map: { flexGrow: 1, minHeight: 140 },
});
