import { useRef, useState } from 'react';
import { Image, Platform, ScrollView, StyleSheet, View } from 'react-native';
import { GestureDetector, GestureHandlerRootView, usePinchGesture } from 'react-native-gesture-handler';
import { Press } from '../base/Press';

const most = 5;
type Props = { uri: string; label: string; onError: () => void };

/** A picture that fills its frame, and grows up to five times under two fingers, or twice at a press. */
export function Zoom({ uri, label, onError }: Props) {
  const [frame, setFrame] = useState({ width: 0, height: 0 });
  const [scale, setScale] = useState(1);
  const begun = useRef(1);
  const pinch = usePinchGesture({
    onBegin: () => {
      begun.current = scale;
    },
    onUpdate: (event) => setScale(Math.min(most, Math.max(1, begun.current * event.scale))),
  });
  const own = Platform.OS === 'ios' ? 1 : scale;
  const picture = (
    <Press
      label={label}
      hint="Makes the picture larger or smaller"
      dim={[1, 1]}
      onPress={() => setScale(scale > 1 ? 1 : 2)}
    >
      <Image
        source={{ uri }}
        aria-label={label}
        resizeMode="contain"
        onError={onError}
        style={{ width: frame.width * own, height: frame.height * own }}
      />
    </Press>
  );
  return (
    <View style={styles.fill} onLayout={({ nativeEvent }) => setFrame(nativeEvent.layout)}>
      {Platform.OS === 'ios' ? (
        // The phone's own zoom also follows the fingers.
        <ScrollView minimumZoomScale={1} maximumZoomScale={most} zoomScale={scale} centerContent>
          {picture}
        </ScrollView>
      ) : (
        <GestureHandlerRootView>
          <GestureDetector gesture={pinch}>
            <ScrollView scrollEnabled={scale > 1}>
              <ScrollView horizontal scrollEnabled={scale > 1}>
                {picture}
              </ScrollView>
            </ScrollView>
          </GestureDetector>
        </GestureHandlerRootView>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
