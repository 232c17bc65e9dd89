import { ActivityIndicator, View } from 'react-native';
import { Txt } from './base/Txt';
import { space, tones } from './base/tokens';

export const Loading = ({ text = 'Loading…' }: { text?: string }) => (
  <View
    style={{ flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: space.m, padding: space.xl }}
  >
    <ActivityIndicator color={tones.rider.accent} aria-hidden />
    <Txt muted live>
      {text}
    </Txt>
  </View>
);
