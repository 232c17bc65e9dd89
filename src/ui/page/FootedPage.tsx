import { type ReactNode, type Ref, use } from 'react';
import { StyleSheet, View } from 'react-native';
import { shared, space } from '../base/tokens';
import { FootedScroll } from './Foot';
import { KeyboardRoom } from './keyboard';
import { PageTopContext } from './SafeArea';
import type { ScrollHandle } from './Scroll';

type Props = {
  /** Stays above what scrolls: a top bar. */
  top?: ReactNode;
  /** Stays below it, above the keyboard: the page's button. */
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
  const pageTop = use(PageTopContext);
  return (
    <KeyboardRoom below={inShell ? pageTop : 0}>
      <View style={[styles.page, { backgroundColor: fill }]}>
        {top}
        <FootedScroll
          ref={scroll}
          footer={footer}
          testID={testID}
          {...(readOnly && { tabIndex: 0 })}
          keyboardDismissMode="on-drag"
          contentContainerStyle={styles.content}
        >
          {children}
        </FootedScroll>
      </View>
    </KeyboardRoom>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { flexGrow: 1, padding: space.l, gap: space.l },
});
