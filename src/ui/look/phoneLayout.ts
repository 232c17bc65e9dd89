import { StyleSheet, type TextStyle, type ViewStyle } from 'react-native';
import type { TestInstance } from 'test-renderer';
import {
  Align,
  Display,
  Edge,
  Errata,
  FlexDirection,
  Gutter,
  Justify,
  loadYoga,
  MeasureMode,
  type Node,
  Overflow,
  PositionType,
  Wrap,
} from 'yoga-layout/load';
import { gap, wordWidth } from '../base/Txt';

export type Phone = { width: number; height: number; fontScale: number };

/** Where a phone puts one part of a page, measured from the part around it. */
export type Box = {
  of: TestInstance;
  style: ViewStyle;
  x: number;
  y: number;
  width: number;
  height: number;
  /** How high its text is when nothing cuts it. */
  textHeight: number;
  inside: readonly Box[];
};

/** Lays rendered pages out with the code that React Native has on phones. */
export async function phoneLayout(phone: Phone): Promise<(page: TestInstance) => Box> {
  const yoga = await loadYoga();
  const config = yoga.Config.create();
  // As React Native sets it (YogaLayoutableShadowNode.cpp), on a screen with three pixels to a point.
  config.setErrata(Errata.All);
  config.setPointScaleFactor(3);

  function build(of: TestInstance, given?: ViewStyle): { node: Node; read: () => Box } {
    const node = yoga.Node.create(config);
    const style: TextStyle = { ...native(of), ...StyleSheet.flatten(of.props.style), ...given };
    for (const name of Object.keys(style) as (keyof TextStyle)[])
      if (style[name] !== undefined && style[name] !== null) rules[name]?.(node, style[name] as never);

    const measure = /^Text(Input)?$/.test(of.type) ? textMeasure(of, style, phone.fontScale) : undefined;
    if (measure)
      node.setMeasureFunc((width, widthMode, height, heightMode) => {
        const text = measure(widthMode === MeasureMode.Undefined ? Infinity : width);
        return {
          width: within(text.width, width, widthMode),
          height: within(text.height, height, heightMode),
        };
      });

    const inside = measure ? [] : partsOf(of).map((part) => build(part, contentStyle(of)));
    inside.forEach((part, index) => void node.insertChild(part.node, index));

    const read = (): Box => {
      const { left: x, top: y, width, height } = node.getComputedLayout();
      const edge = (side: Edge) => node.getComputedPadding(side) + node.getComputedBorder(side);
      // Half a point more: widths are rounded to pixels.
      const text = measure?.(width - edge(Edge.Left) - edge(Edge.Right) + 0.5);
      const textHeight = text ? text.height + edge(Edge.Top) + edge(Edge.Bottom) : 0;
      return { of, style, x, y, width, height, textHeight, inside: inside.map((part) => part.read()) };
    };
    return { node, read };
  }

  return (page) => {
    const { node, read } = build(page, { width: phone.width, height: phone.height });
    node.calculateLayout(phone.width, phone.height);
    const box = read();
    node.freeRecursive();
    return box;
  };
}

/** What React Native's own components bring along. */
function native({ type, props }: TestInstance): ViewStyle {
  if (type === 'ActivityIndicator') return { width: 20, height: 20 };
  if (type !== 'RCTScrollView') return {};
  return {
    flexGrow: 1,
    flexShrink: 1,
    flexDirection: props.horizontal ? 'row' : 'column',
    overflow: 'scroll',
  };
}

/** For the one part of a `ScrollView`, which holds all that scrolls. */
const contentStyle = ({ type, props }: TestInstance): ViewStyle | undefined =>
  type === 'RCTScrollView'
    ? {
        flexDirection: props.horizontal ? 'row' : 'column',
        ...StyleSheet.flatten(props.contentContainerStyle),
      }
    : undefined;

/** Drawings place their parts themselves, and the wheel of a refresh lies over the page. */
const partsOf = ({ type, children }: TestInstance) =>
  type.startsWith('RNSVG')
    ? []
    : children.filter((part) => typeof part !== 'string').filter((part) => part.type !== 'RCTRefreshControl');

const within = (needed: number, given: number, mode: MeasureMode) =>
  mode === MeasureMode.Undefined ? needed : mode === MeasureMode.Exactly ? given : Math.min(needed, given);

export const textOf = ({ type, props, children }: TestInstance): string =>
  type === 'TextInput'
    ? props.value || props.placeholder || ' '
    : children.map((part) => (typeof part === 'string' ? part : textOf(part))).join('');

/** How large a text is where it may be so wide: an estimate by the widths of its letters. */
function textMeasure(of: TestInstance, style: TextStyle, fontScale: number) {
  const { allowFontScaling, maxFontSizeMultiplier, numberOfLines, multiline } = of.props;
  const scale = allowFontScaling === false ? 1 : Math.min(fontScale, maxFontSizeMultiplier || Infinity);
  const { fontSize = 14, lineHeight = fontSize * 1.2, fontWeight } = style;
  const size = fontSize * scale * (Number(fontWeight) >= 600 ? 1 : 0.94);
  const blank = 0.29 * size;
  const most = of.type === 'TextInput' && !multiline ? 1 : numberOfLines || Infinity;
  const paragraphs = textOf(of)
    .split('\n')
    .map((text) => text.split(gap).map((word) => wordWidth(word) * size));

  return (room: number) => {
    let lines = 0;
    let widest = 0;
    for (const words of paragraphs) {
      let line = 0;
      lines++;
      for (const word of words) {
        const longer = line > 0 ? line + blank + word : word;
        if (longer > room && line > 0) lines++;
        line = longer > room ? word : longer;
        widest = Math.max(widest, line);
        // A word that is wider than the room goes on in the next lines, also where there is none at all.
        for (; line > Math.max(room, 4); line -= Math.max(room, 4)) lines++;
      }
    }
    return { width: Math.ceil(Math.min(widest, room)), height: Math.min(lines, most) * lineHeight * scale };
  };
}

/** `space-between` is called `SpaceBetween` there. */
const choice = <Choices extends object>(choices: Choices, word: string) =>
  choices[word.replace(/(?:^|-)(\w)/g, (_, letter: string) => letter.toUpperCase()) as keyof Choices];

/** What each style that moves or resizes something says to the layout code. */
const rules: Record<string, (node: Node, value: never) => void> = {
  alignContent: (node, value) => node.setAlignContent(choice(Align, value)),
  alignItems: (node, value) => node.setAlignItems(choice(Align, value)),
  alignSelf: (node, value) => node.setAlignSelf(choice(Align, value)),
  aspectRatio: (node, value) => node.setAspectRatio(value),
  columnGap: (node, value) => node.setGap(Gutter.Column, value),
  display: (node, value) => node.setDisplay(choice(Display, value)),
  flex: (node, value) => node.setFlex(value),
  flexBasis: (node, value) => node.setFlexBasis(value),
  flexDirection: (node, value) => node.setFlexDirection(choice(FlexDirection, value)),
  flexGrow: (node, value) => node.setFlexGrow(value),
  flexShrink: (node, value) => node.setFlexShrink(value),
  flexWrap: (node, value) => node.setFlexWrap(choice(Wrap, value)),
  gap: (node, value) => node.setGap(Gutter.All, value),
  height: (node, value) => node.setHeight(value),
  justifyContent: (node, value) => node.setJustifyContent(choice(Justify, value)),
  maxHeight: (node, value) => node.setMaxHeight(value),
  maxWidth: (node, value) => node.setMaxWidth(value),
  minHeight: (node, value) => node.setMinHeight(value),
  minWidth: (node, value) => node.setMinWidth(value),
  overflow: (node, value) => node.setOverflow(choice(Overflow, value)),
  position: (node, value) => node.setPositionType(choice(PositionType, value)),
  width: (node, value) => node.setWidth(value),
};
for (const side of ['Left', 'Top', 'Right', 'Bottom', 'Horizontal', 'Vertical', 'All'] as const) {
  const name = side === 'All' ? '' : side;
  rules[`margin${name}`] = (node, value) => node.setMargin(Edge[side], value);
  rules[`padding${name}`] = (node, value) => node.setPadding(Edge[side], value);
  rules[`border${name}Width`] = (node, value) => node.setBorder(Edge[side], value);
  rules[name.toLowerCase() || 'inset'] = (node, value) => node.setPosition(Edge[side], value);
}
