import { type ReactNode, useState } from 'react';
import { Dimensions, StyleSheet, Text, TextInput, type TextStyle, View } from 'react-native';
import { shared } from '../base/tokens';
import { LayerHost } from '../layers/LayerHost';
import { HelpContext } from '../page/PageBoundary';

/** What a `*.look.tsx` file exports by default: a view in each of its states, from plain properties. */
export type Looks = Readonly<Record<string, ReactNode>>;

type Shown = { file: string; state: string; turn: number };
declare global {
  interface Window {
    looks: {
      all: readonly { file: string; state: string }[];
      show: (file: string, state: string, textSize: number) => void;
    };
  }
}

type Props = {
  files: Readonly<Record<string, Looks>>;
  help: (file: string) => ReactNode;
};

/** Where `npm run look` has one state after another drawn, and takes its picture. */
export function Stage({ files, help }: Props) {
  const [shown, setShown] = useState<Shown>();
  window.looks = {
    all: Object.entries(files).flatMap(([file, looks]) =>
      Object.keys(looks).map((state) => ({ file, state })),
    ),
    show: (file, state, size) => {
      textSize = size;
      setShown((before) => ({ file, state, turn: (before?.turn ?? 0) + 1 }));
    },
  };
  if (!shown) return null;
  return (
    <HelpContext value={help(shown.file)}>
      <LayerHost key={shown.turn}>
        <View role="main" testID="look" style={styles.stage}>
          {files[shown.file]?.[shown.state]}
        </View>
      </LayerHost>
    </HelpContext>
  );
}

const styles = StyleSheet.create({ stage: { flex: 1, backgroundColor: shared.page } });

/**
 * A phone set to large text draws every size in every text larger. The browser's library knows no such setting,
 * so its two text components are given larger styles here, whoever uses them.
 */
let textSize = 1;
type Drawn = { style?: TextStyle; allowFontScaling?: boolean; maxFontSizeMultiplier?: number };
type Draws = { render: (props: Drawn, ref: unknown) => ReactNode };
for (const component of [Text, TextInput] as unknown as Draws[]) {
  const draw = component.render;
  component.render = (props, ref) => draw({ ...props, style: enlarged(props) }, ref);
}

// Screens ask for that setting, too, to make room.
const { get, addEventListener } = Dimensions;
Dimensions.get = (of) => ({ ...get.call(Dimensions, of), fontScale: textSize });
Dimensions.addEventListener = (type, tell) =>
  addEventListener.call(Dimensions, type, () =>
    tell({ window: Dimensions.get('window'), screen: Dimensions.get('screen') }),
  );

function enlarged({ style, allowFontScaling = true, maxFontSizeMultiplier = Infinity }: Drawn) {
  if (!allowFontScaling || textSize === 1) return style;
  const by = Math.min(textSize, maxFontSizeMultiplier || Infinity);
  const flat = { ...StyleSheet.flatten(style) };
  for (const size of ['fontSize', 'lineHeight', 'letterSpacing'] as const) if (flat[size]) flat[size] *= by;
  return flat;
}
