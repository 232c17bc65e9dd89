import { type ReactNode, use, useEffect, useState, useSyncExternalStore } from 'react';
import { Dimensions, Keyboard, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  initialWindowMetrics,
  type Metrics,
  SafeAreaInsetsContext,
  SafeAreaProvider,
  useSafeAreaInsets,
} from 'react-native-safe-area-context';
import { RestingContext } from '../../core/resting';
import { WindowContext } from '../base/Txt';
import { useStill } from '../motion';
import { BarredContext, hideKeyboard } from '../page/keyboard';
import { HelpContext, PageBoundary } from '../page/PageBoundary';
import { onBackPress } from './backPress';
import { FaultExit } from './FaultExit';
import { Frame } from './Frame';
import { Reach } from './Reach';
import { createLayerStack, type Entry, LayerStackContext, shell, topEntry } from './stack';

// Known at once, so that the first picture of the app needn't wait for it.
const { width, height } = Dimensions.get('window');
const metrics: Metrics = initialWindowMetrics ?? {
  frame: { x: 0, y: 0, width, height },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};

/** The root of everything that is seen: the shell, and above it the layers that screens open. */
export function LayerHost({ children }: { children: ReactNode }) {
  const [stack] = useState(() => createLayerStack(() => Keyboard.dismiss()));
  const entries = useSyncExternalStore(stack.watch, stack.entries);
  const top = topEntry(entries);
  const still = useStill();

  useEffect(() => onBackPress(() => hideKeyboard() || stack.back()), [stack]);

  return (
    <SafeAreaProvider initialMetrics={metrics}>
      <LayerStackContext value={stack}>
        <WindowContext value={useWindowDimensions()}>
          <Beneath bars={entries.filter(({ kind }) => kind === 'bar')}>
            <Reach id={shell} top={!top}>
              {children}
            </Reach>
            {entries
              .filter(({ kind }) => kind !== 'bar')
              .map((entry) => (
                <Reach
                  key={entry.opening}
                  id={entry.id}
                  level={entry.level}
                  label={entry.label}
                  top={entry === top}
                  resting={entry.resting}
                >
                  <RestingContext value={Boolean(entry.resting)}>
                    <Frame
                      kind={entry.kind}
                      leaving={entry.leaving}
                      still={still}
                      onClose={entry.onClose}
                      onGone={() => stack.remove(entry.id)}
                    >
                      <PageBoundary
                        part={entry.kind === 'sheet' || entry.kind === 'dialog'}
                        exit={<FaultExit {...entry} onGone={() => stack.remove(entry.id)} />}
                      >
                        {entry.content}
                      </PageBoundary>
                    </Frame>
                  </RestingContext>
                </Reach>
              ))}
          </Beneath>
        </WindowContext>
      </LayerStackContext>
    </SafeAreaProvider>
  );
}

/** The screen and its layers, which give way to the bars and nothing else. */
function Beneath({ bars, children }: { bars: readonly Entry[]; children: ReactNode }) {
  const insets = useSafeAreaInsets();
  const help = use(HelpContext);
  const [height, setHeight] = useState(0);
  /** The first bar keeps clear of the notch for all. */
  const below = { ...insets, top: 0 };
  return (
    <View style={StyleSheet.absoluteFill}>
      {bars.map(({ id, content }, index) => (
        <SafeAreaInsetsContext key={id} value={index > 0 ? below : insets}>
          <PageBoundary instead={null}>{content}</PageBoundary>
        </SafeAreaInsetsContext>
      ))}
      <SafeAreaInsetsContext value={bars.length > 0 ? below : insets}>
        <View style={styles.room} onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.y)}>
          <HelpContext value={bars.some(({ helps }) => helps) ? null : help}>
            <BarredContext value={height}>{children}</BarredContext>
          </HelpContext>
        </View>
      </SafeAreaInsetsContext>
    </View>
  );
}

const styles = StyleSheet.create({ room: { flex: 1 } });
