import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { Animated, Easing, Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { radius, shared, space } from '../base/tokens';
import { useNativeDriver } from '../motion';
import { Awaited } from '../onDemand';
import { KeyboardRoom } from '../page/keyboard';
import type { LayerKind } from './stack';

type Props = {
  kind: LayerKind;
  leaving?: boolean;
  still: boolean;
  onClose?: () => void;
  onGone: () => void;
  children: ReactNode;
};

/** How each kind of layer stands on the screen, comes in and moves out. */
export function Frame({ kind, leaving = false, still, onClose, onGone, children }: Props) {
  const [shown] = useState(() => new Animated.Value(0));
  const { height } = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const gone = useEffectEvent(onGone);

  useEffect(() => {
    const motion = Animated.timing(shown, {
      toValue: leaving ? 0 : 1,
      duration: still || kind === 'plain' ? 0 : leaving ? 180 : 240,
      easing: leaving ? Easing.in(Easing.cubic) : Easing.out(Easing.cubic),
      useNativeDriver,
    });
    motion.start(({ finished }) => {
      if (finished && leaving) gone();
    });
    return () => motion.stop();
  }, [shown, leaving, still, kind]);

  const content = <Awaited>{children}</Awaited>;
  const rise = (from: number) => ({
    transform: [{ translateY: shown.interpolate({ inputRange: [0, 1], outputRange: [from, 0] }) }],
  });

  if (kind === 'plain') return content;
  if (kind === 'page' || kind === 'bleed')
    return (
      <Animated.View
        style={[
          styles.page,
          kind === 'page' && { paddingTop: insets.top, paddingBottom: insets.bottom },
          { opacity: shown },
          rise(32),
        ]}
      >
        {content}
      </Animated.View>
    );
  return (
    <>
      <Animated.View style={[styles.scrim, { opacity: shown }]}>
        {/* A tap beside it closes it; for everyone else there are its own buttons and the back button. */}
        <Pressable style={styles.fill} onPress={onClose} accessible={false} tabIndex={-1} aria-hidden />
      </Animated.View>
      <KeyboardRoom>
        {kind === 'sheet' ? (
          <View style={[styles.sheetRoom, { paddingTop: insets.top + space.xl }]}>
            <Animated.View style={[styles.sheet, { paddingBottom: insets.bottom }, rise(height)]}>
              {content}
            </Animated.View>
          </View>
        ) : (
          <View style={[styles.dialogRoom, { paddingTop: insets.top + space.l }]}>
            <Animated.View style={[styles.dialog, { opacity: shown }]}>{content}</Animated.View>
          </View>
        )}
      </KeyboardRoom>
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  page: { ...StyleSheet.absoluteFill, backgroundColor: shared.white },
  scrim: { ...StyleSheet.absoluteFill, backgroundColor: shared.scrim },
  sheetRoom: { flex: 1, justifyContent: 'flex-end', alignItems: 'center', pointerEvents: 'box-none' },
  sheet: {
    flexShrink: 1,
    width: '100%',
    maxWidth: 640,
    backgroundColor: shared.white,
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
    overflow: 'hidden',
  },
  dialogRoom: {
    flex: 1,
    justifyContent: 'center',
    alignItems: 'center',
    padding: space.l,
    pointerEvents: 'box-none',
  },
  dialog: {
    flexShrink: 1,
    width: '100%',
    maxWidth: 400,
    backgroundColor: shared.white,
    borderRadius: radius.l,
    overflow: 'hidden',
  },
});
