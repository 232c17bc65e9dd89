import type { ReactNode } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { adjustable } from './base/adjustable';
import { snapItem, useSnapScroll } from './useSnapScroll';

export const wheelRow = 48;
export const wheelHeight = 272;
const edge = (wheelHeight - wheelRow) / 2;

type Props<T> = {
  items: readonly T[];
  /** −1 where none of them is chosen */
  selectedIndex: number;
  disabled: boolean;
  accessibilityLabel: string;
  /** How an item is spoken. */
  say: (item: T) => string;
  render: (item: T, selected: boolean) => ReactNode;
  onSelect: (item: T) => void;
};

/** A column that turns until one of its items stands in the middle. */
export function WheelColumn<T extends string>({
  items,
  selectedIndex,
  disabled,
  accessibilityLabel,
  say,
  render,
  onSelect,
}: Props<T>) {
  const select = (at: number) => {
    const item = items[at];
    if (item !== undefined && !disabled) onSelect(item);
  };
  const { scrollProps } = useSnapScroll({
    along: 'y',
    step: wheelRow,
    count: items.length,
    at: selectedIndex,
    disabled,
    onRest: select,
  });
  const chosen = items[selectedIndex];
  return (
    <View
      {...adjustable({
        text: chosen === undefined ? '' : say(chosen),
        at: Math.max(0, selectedIndex),
        of: Math.max(1, items.length),
        more: 'Later',
        less: 'Earlier',
        onMore: () => select(selectedIndex + 1),
        onLess: () => select(selectedIndex - 1),
      })}
      aria-label={accessibilityLabel}
      aria-disabled={disabled}
      style={styles.wheel}
    >
      <ScrollView {...scrollProps} nestedScrollEnabled contentContainerStyle={styles.items}>
        {items.map((item, at) => (
          <Pressable
            key={item}
            accessible={false}
            tabIndex={-1}
            aria-hidden
            onPress={() => select(at)}
            style={[styles.item, snapItem]}
          >
            {render(item, at === selectedIndex)}
          </Pressable>
        ))}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  wheel: { height: wheelHeight },
  items: { paddingVertical: edge },
  item: { height: wheelRow, alignItems: 'center', justifyContent: 'center' },
});
