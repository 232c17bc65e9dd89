import {
  createContext,
  type ReactNode,
  type Ref,
  use,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import {
  type HostInstance,
  Platform,
  ScrollView,
  type ScrollViewInstance,
  type ScrollViewProps,
  View,
} from 'react-native';
import { useKeyboardTop } from './keyboard';

type Span = { top: number; bottom: number };
const margin = 12;

/** How far to scroll for a field to be seen whole; its top comes first where there is no room for all of it. */
export function scrollFor(field: Span, seen: Span): number {
  const below = field.bottom + margin - seen.bottom;
  const above = field.top - margin - seen.top;
  return above < 0 ? above : Math.max(0, Math.min(below, above));
}

const RevealContext = createContext<(field: HostInstance | null) => void>(() => undefined);
/** Brings a field and what stands with it above the keyboard, and keeps it there while it has the focus. */
export const useReveal = () => use(RevealContext);

export type ScrollHandle = { toTop(): void; toEnd(): void };
export type ScrollProps = Omit<ScrollViewProps, 'ref'> & { ref?: Ref<ScrollHandle>; children: ReactNode };

/** The app's scrolling page: a tap beside a control closes the keyboard, and the focused field stays in sight. */
export function Scroll({ ref, children, onScroll, keyboardDismissMode, ...props }: ScrollProps) {
  const { onLayout, onContentSizeChange } = props;
  const scroll = useRef<ScrollViewInstance>(null);
  const offset = useRef(0);
  const focused = useRef<HostInstance>(null);
  /** The focused field was seen whole a moment ago: then it stays so, whatever comes above it or takes room away. */
  const inSight = useRef(false);
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  const keyboard = useKeyboardTop();
  const [covered, setCovered] = useState(0);

  useImperativeHandle(ref, () => ({
    toTop() {
      // Most pages are told so as they open, and stand there already.
      if (offset.current === 0) return;
      offset.current = 0;
      scroll.current?.scrollTo({ y: 0, animated: false });
    },
    toEnd: () => scroll.current?.scrollToEnd({ animated: false }),
  }));

  /** Tells how far to scroll for the focused field, and how much of the page the keyboard hides. */
  const measure = (top: number, tell: (by: number, hidden: number) => void) =>
    scroll.current?.measureInWindow((_left, y, _width, height) => {
      const seen = { top: y, bottom: Math.min(y + height, top) };
      const hidden = Math.max(0, Math.min(height, y + height - top));
      if (!focused.current) return tell(0, hidden);
      focused.current.measureInWindow((_x, from, _wide, high) =>
        tell(scrollFor({ top: from, bottom: from + high }, seen), hidden),
      );
    });
  const bringUp = (top: number) =>
    measure(top, (by, hidden) => {
      setCovered(hidden);
      inSight.current = true;
      if (by !== 0) scroll.current?.scrollTo({ y: offset.current + by });
    });
  const follow = useEffectEvent(bringUp);
  useEffect(() => follow(keyboard), [keyboard]);
  useEffect(() => () => clearTimeout(rest.current), []);

  const stay = () => {
    if (focused.current && inSight.current) bringUp(keyboard);
  };
  const scrolled = () => {
    clearTimeout(rest.current);
    if (!focused.current) return;
    rest.current = setTimeout(() => measure(keyboard, (by) => (inSight.current = by === 0)), 150);
  };

  const reveal = (field: HostInstance | null) => {
    focused.current = field;
    if (field) bringUp(keyboard);
  };
  return (
    <ScrollView
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      scrollEventThrottle={16}
      {...props}
      // In the browser every scroll counts as a drag, also the one that brings a focused field into view.
      keyboardDismissMode={Platform.OS === 'web' ? 'none' : keyboardDismissMode}
      ref={scroll}
      onScroll={(event) => {
        offset.current = event.nativeEvent.contentOffset.y;
        scrolled();
        onScroll?.(event);
      }}
      onLayout={(event) => {
        stay();
        onLayout?.(event);
      }}
      onContentSizeChange={(width, height) => {
        stay();
        onContentSizeChange?.(width, height);
      }}
    >
      <RevealContext value={reveal}>{children}</RevealContext>
      {/* Only once this has grown can the last field come up. */}
      {covered > 0 ? <View style={{ height: covered }} onLayout={() => bringUp(keyboard)} /> : null}
    </ScrollView>
  );
}
