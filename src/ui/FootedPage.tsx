import type { ReactNode, Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTone } from './base/Txt';
import { shared, space } from './base/tokens';
import { KeyboardRoom } from './keyboard';
import { Scroll, type ScrollHandle } from './Scroll';

type Props = {
  /** Stays above what scrolls: a top bar. */
  top?: ReactNode;
  /** Stays below it, above the keyboard: the page's button. */
  footer?: ReactNode;
  scroll?: Ref<ScrollHandle>;
  fill?: string;
  /** Nothing in it can be pressed, so that a keyboard has to reach the page itself to scroll it. */
  readOnly?: boolean;
  children: ReactNode;
};

/** A page whose head and foot stay in sight while the rest scrolls. */
export function FootedPage({ top, footer, scroll, fill = shared.white, readOnly, children }: Props) {
  const { line } = useTone();
  return (
    <KeyboardRoom>
      <View style={[styles.page, { backgroundColor: fill }]}>
        {top}
        <Scroll
          ref={scroll}
          tabIndex={readOnly ? 0 : undefined}
          keyboardDismissMode="on-drag"
          style={styles.page}
          contentContainerStyle={styles.content}
        >
          {children}
        </Scroll>
        {footer ? <View style={[styles.footer, { borderTopColor: line }]}>{footer}</View> : null}
      </View>
    </KeyboardRoom>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { flexGrow: 1, padding: space.l, gap: space.l },
  footer: {
    gap: space.s,
    paddingHorizontal: space.l,
    paddingVertical: space.m,
    borderTopWidth: 1,
    backgroundColor: shared.white,
  },
});
