import { type ComponentRef, type ReactNode, use, useEffect, useRef, useState } from 'react';
import { Image, Keyboard, Platform, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { Press } from '../ui/base/Press';
import { shared, space } from '../ui/base/tokens';
import { Icon } from '../ui/Icon';
import { authStyles } from './authStyles';

const authMap = require('../../assets/auth-map.png');

/** The page of every sign-in step. Its name decides whether the map picture stands at the top. */
export function AuthShell({
  screen,
  back,
  children,
}: {
  screen: string;
  back?: () => void;
  children: ReactNode;
}) {
  const insets = use(SafeAreaInsetsContext);
  const { height } = useWindowDimensions();
  const keyboardShown = useKeyboardShown();
  const page = useRef<ComponentRef<typeof ScrollView>>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: every new step begins at the top
  useEffect(() => page.current?.scrollTo({ y: 0, animated: false }), [screen]);

  const hero = screen !== 'registration' && screen !== 'opening';
  return (
    <ScrollView
      ref={page}
      testID={`auth-${screen}`}
      role="main"
      style={authStyles.modalPage}
      contentContainerStyle={styles.content}
      keyboardShouldPersistTaps="handled"
      // In the browser every scroll counts as a drag, also the one that brings a focused field into view.
      keyboardDismissMode={Platform.OS === 'web' ? 'none' : 'on-drag'}
    >
      {hero ? (
        <View style={{ height: heroHeight(height, keyboardShown) }}>
          <Image source={authMap} alt="" aria-hidden resizeMode="cover" style={styles.map} />
          {back ? (
            <Press label="Back" onPress={back} style={[styles.back, { top: (insets?.top ?? 0) + space.m }]}>
              <Icon name="back" />
            </Press>
          ) : null}
        </View>
      ) : null}
      <View
        style={[
          styles.panel,
          hero ? styles.overlap : { paddingTop: (insets?.top ?? 0) + space.xxl },
          screen === 'opening' && styles.opening,
          { paddingBottom: (insets?.bottom ?? 0) + space.xl },
        ]}
      >
        <View style={styles.column}>{children}</View>
      </View>
    </ScrollView>
  );
}

export const heroHeight = (windowHeight: number, keyboardShown: boolean) =>
  keyboardShown ? 92 : Math.min(280, Math.max(180, Math.round(windowHeight * 0.34)));

export function useKeyboardShown(): boolean {
  const [shown, setShown] = useState(() => Keyboard.isVisible());
  useEffect(() => {
    const listeners = [
      Keyboard.addListener('keyboardDidShow', () => setShown(true)),
      Keyboard.addListener('keyboardDidHide', () => setShown(false)),
    ];
    return () => {
      for (const listener of listeners) listener.remove();
    };
  }, []);
  return shown;
}

const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  map: { width: '100%', height: '100%' },
  back: {
    position: 'absolute',
    left: space.l,
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    backgroundColor: shared.white,
    boxShadow: '0 2px 8px rgba(20, 36, 58, 0.18)',
  },
  panel: { flexGrow: 1, backgroundColor: shared.white, paddingHorizontal: 20 },
  overlap: {
    boxShadow: '0 -4px 24px rgba(20, 36, 58, 0.1)',
    marginTop: -28,
    borderTopLeftRadius: 28,
    borderTopRightRadius: 28,
    paddingTop: 28,
  },
  opening: { justifyContent: 'center' },
  column: { width: '100%', maxWidth: 480, alignSelf: 'center', gap: space.l },
});
