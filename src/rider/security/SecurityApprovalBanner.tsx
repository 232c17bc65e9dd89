import { useEffect, useEffectEvent, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { approvalBody, approvalTitle } from '../../core/records/approval';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { useNativeDriver, useStill } from '../../ui/motion';

type Props = { onOpen: () => void; onDismiss: () => void; onShown: () => void };

export function SecurityApprovalBanner({ onOpen, onDismiss, onShown }: Props) {
  const still = useStill();
  const [place] = useState(() => new Animated.Value(0));
  const shown = useEffectEvent(onShown);
  useEffect(() => shown(), []);
  useEffect(() => {
    const motion = Animated.timing(place, { toValue: 1, duration: still ? 0 : 220, useNativeDriver });
    motion.start();
    return () => motion.stop();
  }, [place, still]);
  const translateY = place.interpolate({ inputRange: [0, 1], outputRange: [-12, 0] });
  return (
    <Animated.View
      testID="security-approval-banner"
      style={[styles.banner, { opacity: place, transform: [{ translateY }] }]}
    >
      <Press label="Open your Security Check approval message" onPress={onOpen} style={styles.message}>
        <Icon name="shield" size={24} color={shared.good.ink} />
        <View style={styles.words}>
          <Txt as="value" color={shared.good.ink}>
            {approvalTitle}
          </Txt>
          <Txt as="small">{approvalBody}</Txt>
        </View>
      </Press>
      <IconButton
        label="Dismiss approval banner"
        icon="close"
        size={18}
        color={shared.good.ink}
        onPress={onDismiss}
        testID="dismiss-approval-banner"
      />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    borderRadius: radius.l,
    backgroundColor: shared.good.fill,
  },
  message: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'flex-start',
    justifyContent: 'flex-start',
    gap: space.m,
    paddingVertical: space.m,
    paddingLeft: space.m,
  },
  words: { flex: 1, gap: 2 },
});
