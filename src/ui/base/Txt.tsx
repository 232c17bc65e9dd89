import { createContext, type ReactNode, use, useEffect, useRef, useState } from 'react';
import {
  AccessibilityInfo,
  type LayoutChangeEvent,
  Platform,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
} from 'react-native';
import { type Tone, type TypeName, tones, type } from './tokens';

const ToneContext = createContext<Tone>(tones.rider);
export const ToneProvider = ToneContext.Provider;
export const useTone = () => use(ToneContext);

/** How many times the usual size the phone is set to. */
export const TextSize = createContext(1);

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
  const [tight, setTight] = useState({ need: 0, room: 0 });
  const times = Math.min(use(TextSize), grow);
  const text = times > 1 ? spoken(children) : '';
  if (!text || text.trim().split(gap).length > 6) return { maxFontSizeMultiplier: grow };
  const { fontSize = 0, fontWeight } = StyleSheet.flatten(style) ?? {};
  const light = Number(fontWeight) < 600 ? 0.94 : 1;
  const need = Math.round(widestWord(text) * light * fontSize * times);
  return {
    maxFontSizeMultiplier: tight.need === need ? Math.max(1, (times * tight.room) / need) : grow,
    onLayout: ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
      // A text that is only as wide as its word has room enough. What has become smaller stays so.
      if (tight.need !== need && layout.width > 0 && layout.width < need * 0.99)
        setTight({ need, room: layout.width * 0.98 });
    },
  };
}

/** Where a line may end: not within an amount or a number plate. */
const gap = /[^\S\u00A0]+/;

/** For a size of 1. Addresses have no better place to break than their points, and may; an amount has none at all. */
const widestWord = (text: string) =>
  Math.max(
    0,
    ...text
      .split(gap)
      .flatMap((word) => word.split(/(?<=[@/-])|\.(?!\d)/))
      .map((word) => [...word].reduce((sum, letter) => sum + widthOf(letter), 0)),
  );

/** Letters that aren't as wide as most, about as in the bold system fonts. */
const widths = [
  [/[iljI.,:;'’!]/, 0.29],
  [/[tfr()]/, 0.37],
  [/[mwMW]/, 0.88],
  [/[A-Z]/, 0.71],
] as const;
const widthOf = (letter: string) => widths.find(([letters]) => letters.test(letter))?.[1] ?? 0.59;

const spoken = (children: ReactNode): string =>
  [children]
    .flat()
    .filter((part) => typeof part === 'string' || typeof part === 'number')
    .join('');
