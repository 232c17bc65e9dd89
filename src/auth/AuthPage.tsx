import { type ReactNode, useEffect, useRef } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { shared, space } from '../ui/base/tokens';
import { useKeyboardUp } from '../ui/page/keyboard';
import { RoundButton } from '../ui/page/layout';
import { Scroll, type ScrollHandle } from '../ui/page/Scroll';
import { useShort } from '../ui/useShort';
import { authStyles } from './authStyles';

const map = require('../../assets/auth-map.png');

type Props = {
  /** Tests find the page by it, and a new one begins at the top. */
  name: string;
  /** A picture across the page's head, and its height. It gives way to the keyboard and to large text. */
  hero?: { picture: ReactNode; height: number };
  /** Lies over the picture, or stands above the rest where there is none. */
  back?: ReactNode;
  centred?: boolean;
  children: ReactNode;
};

/** The frame of every page of the sign-in. */
export function AuthPage({ name, hero, back, centred = false, children }: Props) {
  const { top, bottom } = useSafeAreaInsets();
  const keyboardUp = useKeyboardUp();
  const short = useShort();
  const page = useRef<ScrollHandle>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: every new step begins at the top
  useEffect(() => page.current?.toTop(), [name]);

  return (
    <Scroll
      ref={page}
      testID={name}
      role="main"
      style={authStyles.modalPage}
      contentContainerStyle={styles.content}
      keyboardDismissMode="on-drag"
    >
      {hero ? (
        <View style={{ height: keyboardUp || short ? 92 + top : hero.height }}>
          {hero.picture}
          <View style={[styles.overHero, { top: top + space.m }]}>{back}</View>
        </View>
      ) : null}
      <View
        style={[
          styles.panel,
          hero ? styles.overlap : { paddingTop: top + (back ? space.m : space.xxl) },
          centred && styles.centred,
          { paddingBottom: bottom + space.xl },
        ]}
      >
        <View style={styles.column}>
          {hero || !back ? null : <View style={styles.backRow}>{back}</View>}
          {children}
        </View>
      </View>
    </Scroll>
  );
}

export const SignInMap = () => (
  <Image source={map} alt="" aria-hidden resizeMode="cover" style={styles.map} />
);

type BackProps = { label?: string; onPress: () => void; disabled?: boolean };
export const BackButton = ({ label = 'Back', ...press }: BackProps) => (
  <RoundButton {...press} label={label} icon="back" />
);

const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  map: { width: '100%', height: '100%' },
  overHero: { position: 'absolute', left: space.l },
  backRow: { flexDirection: 'row' },
  panel: { flexGrow: 1, backgroundColor: shared.white, paddingHorizontal: 20 },
  overlap: {
    boxShadow: '0 -4px 24px rgba(20, 36, 58, 0.1)',
    marginTop: -28,
    borderTopLeftRadius: 28,
    borderTopRightRadius: 28,
    paddingTop: 28,
  },
  centred: { justifyContent: 'center' },
  column: { width: '100%', maxWidth: 480, alignSelf: 'center', gap: space.l },
});
