import { useState } from 'react';
import { AppState, StyleSheet, View } from 'react-native';
import { useForeground } from '../../core/useForeground';
import { shared } from '../base/tokens';
import { Icon } from '../Icon';
import { Layer } from '../layers/Layer';

/**
 * Covers the page that draws it, and whatever that opened, while the app is not in front: phones keep a picture of
 * each app for their list of open ones.
 */
export function Curtain() {
  const [drawn, setDrawn] = useState(() => AppState.currentState === 'background');
  useForeground(
    () => setDrawn(false),
    () => setDrawn(true),
  );
  return drawn ? (
    <Layer kind="plain" level="offer" label="VURO">
      <View style={styles.curtain} testID="curtain">
        <Icon name="shield" size={48} color={shared.info.ink} />
      </View>
    </Layer>
  ) : null;
}

const styles = StyleSheet.create({
  curtain: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: shared.white,
  },
});
