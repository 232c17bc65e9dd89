import {
  createContext,
  type ReactNode,
  use,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import {
  AccessibilityInfo,
  type LayoutChangeEvent,
  Platform,
  type StyleProp,
  StyleSheet,
  Text,
  type TextInstance,
  type TextStyle,
} from 'react-native';
import { type Tone, type TypeName, tones, type } from './tokens';

const ToneContext = createContext<Tone>(tones.rider);
export const ToneProvider = ToneContext.Provider;
export const useTone = () => use(ToneContext);

/** The phone's window; `fontScale` is how many times the usual size its text is set to. */
export const WindowContext = createContext({ width: 0, fontScale: 1 });

export type TxtProps = {
  as?: TypeName;
  muted?: boolean;
  color?: string;
  center?: boolean;
  lines?: number;
  header?: boolean;
  alert?: boolean;
  live?: boolean;
  selectable?: boolean;
  /** How many times its size it may reach on a phone set to large text; 1 for letters in a drawing. */
  grow?: number;
  testID?: string;
  style?: StyleProp<TextStyle>;
  children?: ReactNode;
};
export function Txt({
  as = 'body',
  muted,
  color,
  center,
  lines,
  header,
  alert,
  live,
  // Larger texts leave no room for a page's buttons, and iPhones go up to 3.6 times the size.
  grow = 2,
  style,
  ...rest
}: TxtProps) {
  const tone = useTone(),
    [fontSize, lineHeight, fontWeight] = type[as];
  const wholeWords = useWholeWords(rest.children, grow, [{ fontSize, fontWeight }, style]);
  const news = Platform.OS === 'ios' && (alert || live) ? spoken(rest.children) : '';
  const known = useRef(alert ? '' : news);
  useEffect(() => {
    // An iPhone's screen reader doesn't notice by itself that an alert comes or a text changes.
    if (news && news !== known.current)
      AccessibilityInfo.announceForAccessibilityWithOptions(news, { queue: true });
    known.current = news;
  }, [news]);
  return (
    <Text
      {...rest}
      numberOfLines={lines}
      {...wholeWords}
      // A page has one main heading, its largest text.
      aria-level={header && Platform.OS === 'web' ? (as === 'display' || as === 'title' ? 1 : 2) : undefined}
      role={header ? 'heading' : alert ? 'alert' : undefined}
      aria-live={alert ? 'assertive' : live ? 'polite' : undefined}
      style={[
        {
          fontSize,
          lineHeight,
          fontWeight,
          color: color ?? (muted ? tone.muted : tone.ink),
          textAlign: center ? 'center' : undefined,
        },
        style,
      ]}
    />
  );
}

/**
 * No word of a title or a label breaks in two, and no amount: where large text leaves one too little room, the text
 * becomes smaller. A paragraph may break a long word, and stays as large as its neighbours.
 */
function useWholeWords(children: ReactNode, grow: number, style: StyleProp<TextStyle>) {
  const { width: windowWidth, fontScale } = use(WindowContext);
  const times = Math.min(fontScale, grow);
  const need = times > 1 ? Math.round(widthNeeded(spoken(children), style) * times) : 0;
  const box = useRef<TextInstance>(null);
  const [tight, setTight] = useState({ need: 0, windowWidth, room: 0 });
  const smaller = tight.need === need && tight.windowWidth === windowWidth;
  const fitInto = (width: number) => {
    // A smaller text may be only as wide as its word: that it has less room than before, its width can't tell.
    if (smaller ? width > tight.room + 1 : width > 0 && width < need * 0.99)
      setTight({ need, windowWidth, room: width });
  };
  const measure = useEffectEvent(() => fitInto(box.current?.offsetWidth ?? 0));
  // Phones tell nothing of a new text that takes as much room as the one before.
  // biome-ignore lint/correctness/useExhaustiveDependencies: on a phone that was turned, there may be more room.
  useLayoutEffect(() => {
    if (need > 0) measure();
  }, [need, windowWidth]);
  if (need === 0) return { maxFontSizeMultiplier: grow };
  return {
    ref: box,
    maxFontSizeMultiplier: smaller ? Math.min(grow, Math.max(1, (times * tight.room * 0.98) / need)) : grow,
    onLayout: ({ nativeEvent }: LayoutChangeEvent) => fitInto(nativeEvent.layout.width),
  };
}

/** How wide the widest word is at the usual text size; 0 for a paragraph. */
function widthNeeded(text: string, style: StyleProp<TextStyle>) {
  if (text.trim().split(gap).length > 6) return 0;
  const { fontSize = 0, fontWeight } = StyleSheet.flatten(style) ?? {};
  return widestWord(text) * (Number(fontWeight) < 600 ? 0.94 : 1) * fontSize;
}

/** Where a line may end: not within an amount or a number plate. */
export const gap = /[^\S\u00A0]+/;

/** For a size of 1. Addresses have no better place to break than their points, and may; an amount has none at all. */
const widestWord = (text: string) =>
  Math.max(
    0,
    ...text
      .split(gap)
      .flatMap((word) => word.split(/(?<=[@/-])|\.(?!\d)/))
      .map(wordWidth),
  );

/** Letters that aren't as wide as most, about as in the bold system fonts. */
const widths = [
  [/[iljI.,:;'’!]/, 0.29],
  [/[tfr()]/, 0.37],
  [/[mwMW]/, 0.88],
  [/[A-Z]/, 0.71],
] as const;
const widthOf = (letter: string) => widths.find((kind) => kind[0].test(letter))?.[1] ?? 0.59;
export const wordWidth = (word: string) => [...word].reduce((sum, letter) => sum + widthOf(letter), 0);

const spoken = (children: ReactNode): string =>
  [children]
    .flat()
    .filter((part) => typeof part === 'string' || typeof part === 'number')
    .join('');
