import { type ReactNode, useRef } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Txt } from './base/Txt';
import { radius, shared, space } from './base/tokens';
import { Scroll, type ScrollHandle } from './page/Scroll';

type Entry = { id: string; own: boolean };
type Props = {
  /** What is drawn of the conversation, in its order. */
  entries: readonly Entry[];
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** A conversation with its newest message at the foot. It follows what comes while its reader is at the end. */
export function Talk({ entries, style, children }: Props) {
  const list = useRef<ScrollHandle>(null);
  const drawn = useRef<readonly Entry[]>([]);
  const follows = useRef(true);

  const follow = () => {
    if (follows.current) list.current?.toEnd();
  };
  const onGrown = () => {
    const before = drawn.current;
    const newest = entries.at(-1);
    // Earlier ones have come in front.
    if (entries.findIndex(({ id }) => id === before[0]?.id) > 0) follows.current = false;
    else if (newest?.own && newest.id !== before.at(-1)?.id) follows.current = true;
    drawn.current = entries;
    follow();
  };
  return (
    <Scroll
      ref={list}
      // A keyboard scrolls it, too: there may be nothing in it to press.
      tabIndex={0}
      scrollEventThrottle={100}
      onLayout={follow}
      onContentSizeChange={onGrown}
      onScroll={({ nativeEvent: { contentOffset, contentSize, layoutMeasurement } }) => {
        follows.current = contentSize.height - contentOffset.y - layoutMeasurement.height < 80;
      }}
      style={styles.list}
      contentContainerStyle={[styles.content, style]}
    >
      {children}
    </Scroll>
  );
}

type BubbleProps = { own: boolean; author: string; body: string; time?: string };

/** One message to or from the support team. */
export const Bubble = ({ own, author, body, time }: BubbleProps) => (
  <View style={[styles.bubble, own ? styles.own : styles.other]}>
    <Txt as="caption" color={own ? shared.deepAccent : undefined}>
      {author}
    </Txt>
    <Txt selectable>{body}</Txt>
    {time ? <Txt as="small">{time}</Txt> : null}
  </View>
);

const styles = StyleSheet.create({
  list: { flex: 1 },
  content: { flexGrow: 1, gap: space.m, padding: space.l },
  bubble: {
    maxWidth: '88%',
    gap: 2,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: radius.l,
  },
  own: { alignSelf: 'flex-end', backgroundColor: shared.info.fill, borderBottomRightRadius: 4 },
  other: { alignSelf: 'flex-start', backgroundColor: '#EEF1F5', borderBottomLeftRadius: 4 },
});
