import {
  createContext,
  type Dispatch,
  type ReactNode,
  type SetStateAction,
  use,
  useLayoutEffect,
  useState,
} from 'react';
import { type LayoutChangeEvent, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Locked, useLocked } from '../base/Locked';
import { ToneProvider, useTone } from '../base/Txt';
import { shared, space } from '../base/tokens';
import { Scroll, type ScrollProps } from './Scroll';

/** Where a page takes what belongs at its foot; null where it stays at its place. */
export const FootContext = createContext<Dispatch<SetStateAction<ReactNode>> | null>(null);

/**
 * Puts the button that leads on at the foot of the page, from wherever on it: there it is in sight as the page opens. Of
 * its place it keeps the tone, and whether that is locked, but no other context.
 */
export function Foot({ children }: { children: ReactNode }) {
  const put = use(FootContext);
  const tone = useTone();
  const locked = useLocked();
  useLayoutEffect(
    () =>
      put?.(
        <ToneProvider value={tone}>
          <Locked on={locked}>{children}</Locked>
        </ToneProvider>,
      ),
    [put, tone, locked, children],
  );
  useLayoutEffect(() => () => put?.(null), [put]);
  return put ? null : children;
}

type Props = ScrollProps & {
  /** Stands above what the page itself puts there. If the foot would take half the screen, it scrolls with the rest. */
  footer?: ReactNode;
};

/** What scrolls, and below it the foot of the page. */
export function FootedScroll({ footer, children, ...scroll }: Props) {
  const { line } = useTone();
  const window = useWindowDimensions();
  const [own, setOwn] = useState<ReactNode>(null);
  const [footHeight, setFootHeight] = useState(0);
  // Large texts become smaller a moment after they come, and would take a foot that was too tall back to where they
  // begin anew. So it scrolls until the window or its text size changes.
  const [tallIn, setTallIn] = useState<object>();
  const most = window.height * 0.45;
  const stays = footHeight < most && tallIn !== window;
  const measure = ({ nativeEvent }: LayoutChangeEvent) => {
    setFootHeight(nativeEvent.layout.height);
    if (nativeEvent.layout.height >= most) setTallIn(window);
  };
  const foot =
    footer || own ? (
      <View style={styles.foot} onLayout={measure}>
        {footer}
        {own}
      </View>
    ) : null;
  return (
    <>
      {/* With its buttons in the foot, the rest may hold nothing by which a keyboard reaches and scrolls it. */}
      <Scroll tabIndex={own ? 0 : undefined} {...scroll} style={styles.fill}>
        <FootContext value={setOwn}>{children}</FootContext>
        {stays ? null : foot}
      </Scroll>
      {foot && stays ? <View style={[styles.footer, { borderTopColor: line }]}>{foot}</View> : null}
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  foot: { gap: space.s },
  footer: {
    paddingHorizontal: space.l,
    paddingVertical: space.m,
    borderTopWidth: 1,
    backgroundColor: shared.white,
  },
});
