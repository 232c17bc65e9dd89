import { type AccessibilityActionEvent, Platform, type ViewProps } from 'react-native';

type Adjusts = {
  /** What is chosen now, in words, and which of how many that is. */
  text: string;
  at: number;
  of: number;
  /** What a screen reader calls the two ways to go. */
  more: string;
  less: string;
  onMore: () => void;
  onLess: () => void;
};

/** For what is dragged: a screen reader's up and down, and the arrow keys in the browser, do the same. */
export function adjustable({ text, at, of, more, less, onMore, onLess }: Adjusts): ViewProps {
  if (Platform.OS === 'web')
    return {
      role: 'slider',
      tabIndex: 0,
      'aria-valuemin': 1,
      'aria-valuemax': of,
      'aria-valuenow': at + 1,
      'aria-valuetext': text,
      onKeyDown: ({ nativeEvent: { key } }) => {
        if (key === 'ArrowUp' || key === 'ArrowRight') onMore();
        if (key === 'ArrowDown' || key === 'ArrowLeft') onLess();
      },
    };
  return {
    accessible: true,
    role: 'slider',
    'aria-valuetext': text,
    accessibilityActions: [
      { name: 'increment', label: more },
      { name: 'decrement', label: less },
    ],
    onAccessibilityAction: ({ nativeEvent }: AccessibilityActionEvent) => {
      if (nativeEvent.actionName === 'increment') onMore();
      if (nativeEvent.actionName === 'decrement') onLess();
    },
  };
}
