import { type ReactNode, type Ref, use, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTone } from '../base/Txt';
import { shared, space } from '../base/tokens';
import { KeyboardRoom } from './keyboard';
import { PageTopContext } from './SafeArea';
import { Scroll, type ScrollHandle } from './Scroll';

type Props = {
  /** Stays above what scrolls: a top bar. */
  top?: ReactNode;
  /** Stays below it, above the keyboard: the page's button. If it would take half the screen, it scrolls with the rest. */
  footer?: ReactNode;
  scroll?: Ref<ScrollHandle>;
  fill?: string;
  /** Nothing in it can be pressed, so that a keyboard has to reach the page itself to scroll it. */
  readOnly?: boolean;
  /** It is one of the shell's own pages, and no layer. */
  inShell?: boolean;
  /** Of what scrolls. */
  testID?: string;
  children: ReactNode;
};

/** A page whose head and foot stay in sight while the rest scrolls. */
export function FootedPage({ top, footer, scroll, fill = shared.white, children, ...page }: Props) {
  const { readOnly, inShell, testID } = page;
  const { line } = useTone();
  const window = useWindowDimensions();
  const pageTop = use(PageTopContext);
  const [footHeight, setFootHeight] = useState(0);
  const stays = footHeight < window.height * 0.45;
  const foot = footer ? (
    <View style={styles.foot} onLayout={({ nativeEvent }) => setFootHeight(nativeEvent.layout.height)}>
      {footer}
    </View>
  ) : null;
  return (
    <KeyboardRoom below={inShell ? pageTop : 0}>
      <View style={[styles.page, { backgroundColor: fill }]}>
        {top}
        <Scroll
          ref={scroll}
          testID={testID}
          tabIndex={readOnly ? 0 : undefined}
          keyboardDismissMode="on-drag"
          style={styles.page}
          contentContainerStyle={styles.content}
        >
          {children}
          {stays ? null : foot}
        </Scroll>
        {foot && stays ? <View style={[styles.footer, { borderTopColor: line }]}>{foot}</View> : null}
      </View>
    </KeyboardRoom>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { flexGrow: 1, padding: space.l, gap: space.l },
  foot: { gap: space.s },
  footer: {
    paddingHorizontal: space.l,
    paddingVertical: space.m,
    borderTopWidth: 1,
    backgroundColor: shared.white,
  },
});
