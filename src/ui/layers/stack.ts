import { createContext, type ReactNode } from 'react';
import type { HostInstance } from 'react-native';

/** From the bottom up; the shell lies below them all. Within a level, what opened later lies above. */
export const levels = [
  'menu',
  'page',
  'offer',
  'logOut',
  'intro',
  'offline',
  'checkIn',
  'emergency',
] as const;
export type Level = (typeof levels)[number];

export type LayerKind = 'page' | 'bleed' | 'sheet' | 'dialog' | 'plain' | 'bar';

export type Entry = {
  id: string;
  /** Differs from opening to opening, so that a layer opened again starts afresh. */
  opening?: number;
  /** The layer in whose content this one was opened: when that one closes, so does this. */
  within: string;
  level: Level;
  kind: LayerKind;
  label: string;
  onClose?: () => void;
  content: ReactNode;
  /** The bar has the way to help, for all that lies beneath. */
  helps?: boolean;
  /** It hides with the page that opened it, and is as it was when that shows again. */
  resting?: boolean;
  /** Closed, and drawn only until it has moved out. */
  leaving?: boolean;
};

export type BackStep = { place: string; order: number; run: () => unknown };

/** The layers that are open, and who answers the phone's back button; `covers` is called before one covers all others. */
export function createLayerStack(covers: () => void = () => undefined) {
  let entries: readonly Entry[] = [];
  let openings = 0;
  const steps = new Set<BackStep>();
  const watchers = new Set<() => void>();
  const change = (next: readonly Entry[]) => {
    entries = next;
    for (const watcher of watchers) watcher();
  };

  /** Asks a place's own steps, the inner ones first; false where none of them answered. */
  const stepBack = (place: string) =>
    [...steps]
      .filter((step) => step.place === place)
      .sort((a, b) => b.order - a.order)
      .some((step) => step.run() !== false);

  return {
    watch(watcher: () => void) {
      watchers.add(watcher);
      return () => watchers.delete(watcher);
    },
    entries: () => entries,

    put(entry: Entry) {
      const at = entries.findIndex(({ id, leaving }) => id === entry.id && !leaving);
      if (at >= 0) return change(entries.with(at, { ...entry, opening: entries[at]?.opening }));
      const others = entries.filter(({ id }) => id !== entry.id);
      const isAbove = ({ level }: Entry) => levels.indexOf(level) > levels.indexOf(entry.level);
      const above = others.filter(isAbove);
      if (above.length === 0 && entry.kind !== 'bar') covers();
      const beneath = others.filter((other) => !isAbove(other));
      change([...beneath, { ...entry, opening: ++openings }, ...above]);
    },
    leave(id: string) {
      if (entries.some((entry) => entry.id === id && !entry.leaving))
        change(entries.map((entry) => (entry.id === id ? { ...entry, leaving: true } : entry)));
    },
    remove(id: string) {
      if (entries.some((entry) => entry.id === id)) change(entries.filter((entry) => entry.id !== id));
    },

    addBackStep(step: BackStep) {
      steps.add(step);
      return () => {
        steps.delete(step);
      };
    },
    stepBack,
    /** The top layer's inner steps first, then the layer itself. What lies behind a layer is never reached. */
    back(): boolean {
      const top = topEntry(entries);
      if (stepBack(top?.id ?? shell)) return true;
      top?.onClose?.();
      return Boolean(top);
    },
  };
}
export type LayerStack = ReturnType<typeof createLayerStack>;

export const shell = 'shell';

/** The one layer that can be reached: the highest that neither closes or rests nor stands in one that does. A bar covers none. */
export function topEntry(entries: readonly Entry[]): Entry | undefined {
  const closed = new Set<string>();
  for (const { id, within, leaving, resting } of entries)
    if (leaving || resting || closed.has(within)) closed.add(id);
  return entries.findLast(({ id, kind }) => kind !== 'bar' && !closed.has(id));
}

export const LayerStackContext = createContext<LayerStack | null>(null);

/** Where a component stands, the shell or a layer, with the control there that was used last. */
export function createPlace(id: string, level?: Level) {
  let last: HostInstance | null = null;
  return {
    id,
    level,
    remember(control: HostInstance | null) {
      last = control;
    },
    recall: () => (last?.isConnected ? last : null),
  };
}
export const PlaceContext = createContext(createPlace(shell));
