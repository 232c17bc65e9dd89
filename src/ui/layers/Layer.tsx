import { type ReactNode, use, useEffectEvent, useId, useLayoutEffect } from 'react';
import { RestingContext, useRest } from '../../core/resting';
import { ToneProvider, useTone } from '../base/Txt';
import { type LayerKind, LayerStackContext, type Level, levels, PlaceContext } from './stack';

export type LayerProps = {
  /** Where it lies; a layer opened from another one never lies below that. */
  level?: Level;
  /**
   * `page` fills the screen, `sheet` stands at its foot, `dialog` in its middle: these keep their content clear of
   * notches and bars. `bleed` is a page up to the edges of the screen, whose content does so itself. `plain` is the
   * bare screen, for what also draws and moves itself. A `bar` covers nothing: the screen and all layers begin
   * beneath it, and go on as they were.
   */
  kind?: LayerKind;
  /** A bar with the way to help: no page beneath needs another. */
  helps?: boolean;
  /** With `open` turning false it moves out; taken off the page, it is gone at once. */
  open?: boolean;
  /** What a screen reader calls it. */
  label: string;
  /** The back button, Escape and a press beside a sheet or dialog. Without it, these do nothing. */
  onClose?: () => void;
  children: ReactNode;
};

/**
 * Puts its children above the screen. They are drawn by the LayerHost: of the contexts between it and this
 * place they keep the tone and no other, so contexts of the app's own belong around the host.
 */
export function Layer({ level = 'page', kind = 'page', open = true, ...props }: LayerProps) {
  const { helps = false, label, onClose, children } = props;
  const stack = use(LayerStackContext);
  const { id: within, level: around } = use(PlaceContext);
  const resting = use(RestingContext);
  const tone = useTone();
  const id = useId();
  const close = useEffectEvent(() => onClose?.());
  const closes = Boolean(onClose);
  if (!stack) throw new Error('A Layer needs a LayerHost around it.');
  // A question closes with its page: whoever came back to it later wouldn't know why it was asked.
  useRest(() => {
    if (open && kind === 'dialog') close();
  });

  useLayoutEffect(() => {
    if (!open) return stack.leave(id);
    stack.put({
      id,
      within,
      level: higher(level, around),
      kind,
      label,
      helps,
      resting,
      onClose: closes ? () => close() : undefined,
      content: <ToneProvider value={tone}>{children}</ToneProvider>,
    });
  }, [stack, id, within, around, level, kind, open, label, helps, resting, closes, tone, children]);
  useLayoutEffect(() => () => stack.remove(id), [stack, id]);
  return null;
}

export const higher = (a: Level, b: Level = a) => (levels.indexOf(a) < levels.indexOf(b) ? b : a);
