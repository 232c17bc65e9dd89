import { createContext, type ReactNode, use, useEffect, useRef } from 'react';
import { AccessibilityInfo, Platform, type StyleProp, Text, type TextStyle } from 'react-native';
import { type Tone, type TypeName, tones, type } from './tokens';

const ToneContext = createContext<Tone>(tones.rider);
export const ToneProvider = ToneContext.Provider;
export const useTone = () => use(ToneContext);

/** How wide a word may become. On a control, large text grows only until its longest word would break in two. */
export const WordRoom = createContext(Infinity);
/** How wide a letter is on average in the widest of the system fonts, for its size. */
const letter = 0.58;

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
  const room = use(WordRoom);
  const fits = room === Infinity ? room : room / (longestWord(rest.children) * fontSize * letter);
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
      maxFontSizeMultiplier={Math.max(1, Math.min(grow, fits))}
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

/** Addresses have no better place to break, and may. An amount may not: people would read R1361. and miss the 50. */
const longestWord = (children: ReactNode) =>
  Math.max(
    1,
    ...spoken(children)
      .split(/[\s@/-]|\.(?!\d)/)
      .map(({ length }) => length),
  );

const spoken = (children: ReactNode): string =>
  [children]
    .flat()
    .filter((part) => typeof part === 'string' || typeof part === 'number')
    .join('');
