import { createElement, isValidElement, type ReactNode } from 'react';
import { AppState, type AppStateStatus, Keyboard } from 'react-native';
import { createRoot } from 'test-renderer';
import { createBus } from '../src/core/bus.ts';

// There is no browser here whose page could be left.
const moves = createBus<AppStateStatus>();
Object.assign(AppState, {
  addEventListener: (_: string, listener: (now: AppStateStatus) => void) => ({
    remove: moves.subscribe(listener),
  }),
});

Object.assign(Keyboard, { dismiss() {} });

/** The person looks at something else for a moment. */
export function lookAway() {
  moves.tell('background');
  moves.tell('active');
}

/** What a page hands on to be drawn at its foot. */
const partsOf = (foot: unknown): object[] =>
  Array.isArray(foot)
    ? foot.flatMap(partsOf)
    : isValidElement<{ children?: unknown }>(foot)
      ? [foot.props, ...partsOf(foot.props.children)]
      : [];

const open = new Set<() => void>();

/** Pages without their pictures: what stands behind them runs as it does on a phone, until they are closed. */
export function openPage(Page: () => ReactNode) {
  const root = createRoot({
    onUncaughtError(error) {
      throw error;
    },
  });
  root.render(createElement(Page));
  open.add(root.unmount);
  return {
    /** All that the page gives to its pictures, as one. */
    shown(): object | undefined {
      const given = root.container.queryAll(() => true).map(({ props }) => props);
      return given.length
        ? Object.assign({}, ...given.flatMap(({ footer }) => partsOf(footer)), ...given)
        : undefined;
    },
    close() {
      open.delete(root.unmount);
      root.unmount();
    },
  };
}

/** Closes what an earlier course left open. */
export function closePages() {
  for (const close of open) close();
  open.clear();
}
