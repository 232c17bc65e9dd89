import { useEffect, useEffectEvent, useRef } from 'react';
import {
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Platform,
  type ScrollViewInstance,
  type ScrollViewProps,
  type ViewStyle,
} from 'react-native';

type Scrolled = NativeSyntheticEvent<NativeScrollEvent>;
type Props = {
  along: 'x' | 'y';
  /** The length of an item. */
  step: number;
  count: number;
  /** The length of what shows of them. */
  room?: number;
  /** The chosen item, or −1. */
  at: number;
  /** Nothing else can be chosen: what was still moving goes back. */
  disabled: boolean;
  /** The items came to rest with another one in the middle. */
  onRest: (at: number) => void;
};

/** A scroll view that comes to rest on whole items: its properties, and the way to bring one into the middle. */
export function useSnapScroll({ along, step, count, room, at, disabled, onRest }: Props) {
  const scroll = useRef<ScrollViewInstance>(null);
  // The item at which the list stands, or to which the app scrolls it: when that scroll ends there, nobody has chosen
  // anything.
  const aim = useRef(-1);
  const pending = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Only a finger chooses: neither a scroll that the app began, nor a page that jumps back as it is put away.
  const dragged = useRef(false);

  const goTo = (to: number, { animated = true } = {}) => {
    if (animated) dragged.current = false;
    aim.current = to;
    scroll.current?.scrollTo({ [along]: to * step, animated });
  };
  const follow = useEffectEvent(() => {
    // A list that has only just come can't scroll yet.
    const frame = requestAnimationFrame(() => {
      if (at < 0) aim.current = at;
      else if (at < count) goTo(at, { animated: false });
    });
    return () => cancelAnimationFrame(frame);
  });
  const followIfMoved = useEffectEvent((to: number) => (to === aim.current ? undefined : follow()));
  useEffect(() => followIfMoved(at), [at]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: every item may have moved
  useEffect(() => follow(), [count, room]);
  useEffect(() => {
    const drag = () => {
      dragged.current = true;
    };
    // The browser's scroll view tells of no drags.
    const node = Platform.OS === 'web' ? (scroll.current as unknown as EventTarget) : null;
    const begins = ['wheel', 'touchmove'];
    for (const begin of begins) node?.addEventListener(begin, drag, { passive: true });
    return () => {
      for (const begin of begins) node?.removeEventListener(begin, drag);
      clearTimeout(pending.current);
      dragged.current = false;
    };
  }, []);

  const rest = (offset: number) => {
    const to = Math.max(0, Math.min(count - 1, Math.round(offset / step)));
    // A browser rests a moment before it snaps: the drag goes on until it has led somewhere.
    if (!dragged.current || count === 0 || to === aim.current) return;
    dragged.current = false;
    if (!disabled) {
      aim.current = to;
      onRest(to);
    } else if (at >= 0) goTo(at);
  };
  const ended = ({ nativeEvent }: Scrolled) => rest(nativeEvent.contentOffset[along]);

  const events: ScrollViewProps =
    Platform.OS === 'web'
      ? {
          // A browser doesn't say when a scroll has come to its end.
          onScroll: ({ nativeEvent }) => {
            const offset = nativeEvent.contentOffset[along];
            clearTimeout(pending.current);
            pending.current = setTimeout(() => rest(offset), 150);
          },
          style: { scrollSnapType: `${along} mandatory` } as ViewStyle,
        }
      : {
          onScrollBeginDrag: () => {
            dragged.current = true;
          },
          onMomentumScrollEnd: ended,
          onScrollEndDrag: (event) => {
            // Released without a fling, there may be no momentum to end.
            if (Math.abs(event.nativeEvent.velocity?.[along] ?? 0) < 0.05) ended(event);
          },
        };
  return {
    goTo,
    scrollProps: {
      ref: scroll,
      horizontal: along === 'x',
      snapToInterval: step,
      decelerationRate: 'fast',
      scrollEventThrottle: 16,
      showsHorizontalScrollIndicator: false,
      showsVerticalScrollIndicator: false,
      ...events,
    } satisfies ScrollViewProps & { ref: unknown },
  };
}

/** For each of the items: a browser snaps to them, not to distances. */
export const snapItem = (Platform.OS === 'web' ? { scrollSnapAlign: 'center' } : {}) as ViewStyle;
