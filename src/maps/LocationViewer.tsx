import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { Point } from '../core/trip';
import { Txt } from '../ui/base/Txt';
import { shared, space } from '../ui/base/tokens';
import { Layer } from '../ui/layers/Layer';
import { Button } from '../ui/riderKit';
import { RideMap } from './RideMap';

type Props = { label: string; point: Point; onClose: () => void };

/** A full screen that shows one place on the map. */
export function LocationViewer({ label, point, onClose }: Props) {
  return (
    <Layer label={label} onClose={onClose}>
      <ViewerPage label={label} point={point} onClose={onClose} />
    </Layer>
  );
}

function ViewerPage({ label, point, onClose }: Props) {
  const [height, setHeight] = useState(300);
  const insets = useSafeAreaInsets();
  return (
    <View style={[styles.page, { paddingTop: insets.top + space.l, paddingBottom: insets.bottom + space.l }]}>
      <Txt as="title" header>
        {label}
      </Txt>
      <Txt muted>{point.address}</Txt>
      <View style={styles.map} onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
        <RideMap
          markers={[{ lat: point.lat, lng: point.lng, label: point.address, kind: 'destination' }]}
          height={height}
        />
      </View>
      <Button secondary title="Back" label="Close location map" onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, gap: space.m, paddingHorizontal: space.l, backgroundColor: shared.white },
  map: { flex: 1 },
});
