import { useState } from 'react';
import { View } from 'react-native';
import type { Point } from '../core/records/trip';
import { Button, Copy } from '../ui/kits/riderKit';
import { Layer } from '../ui/layers/Layer';
import { HelpTitle } from '../ui/page/HelpTitle';
import { RideMap } from './RideMap';

type Props = { label: string; point: Point; onClose: () => void };

/** A full screen that shows one place on the map. */
export function LocationViewer({ label, point, onClose }: Props) {
  const [height, setHeight] = useState(300);
  const { lat, lng, address } = point;
  return (
    <Layer label={label} onClose={onClose}>
      <View style={{ flex: 1, gap: 12, padding: 16 }}>
        <HelpTitle text={label} />
        <Copy muted>{address}</Copy>
        <View style={{ flex: 1 }} onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
          <RideMap markers={[{ lat, lng, label: address, kind: 'destination' }]} height={height} />
        </View>
        <Button secondary title="Back" label="Close location map" onPress={onClose} />
      </View>
    </Layer>
  );
}
