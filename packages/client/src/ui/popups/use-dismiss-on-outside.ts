/*
 * Registers an escape layer and a press listener when a popup opens, and takes both away when it
 * closes or unmounts.
 */
import { type RefObject, useEffect, useEffectEvent } from 'react';
import { type EscapeLayer, openLayer, pressReaches } from '../dialogs/escape-layers.ts';

export type DismissReason = 'outside' | 'escape';
type Reference = RefObject<HTMLElement | null>;

/** While open, a press outside panel and anchor dismisses, and so does Escape, which also focuses the anchor. */
export function useDismissOnOutside(
  open: boolean,
  onDismiss: (reason: DismissReason) => void,
  panel: Reference,
  anchor?: Reference,
): void {
  // Calls the newest onDismiss, so a callback made anew on each render does not register the layer
  // again.
  const dismiss = useEffectEvent(onDismiss);
  useEffect(() => {
    if (!open) return;
    const layer: EscapeLayer = {
      kind: 'popup',
      close: () => {
        dismiss('escape');
        anchor?.current?.focus();
      },
      contains: (target) => panel.current?.contains(target) ?? false,
    };
    const press = (event: PointerEvent) => {
      const target = event.target as Node;
      // The anchor counts as inside: otherwise a press on an open trigger would close the popup
      // and the click after it open it again.
      const isInside = [panel.current, anchor?.current].some(
        (part) => part && (part.contains(target) || event.composedPath().includes(part)),
      );
      if (!isInside && pressReaches(layer, target)) dismiss('outside');
    };
    const leave = openLayer(layer);
    // Capturing lets the press be seen even if an element below stops it from bubbling.
    document.addEventListener('pointerdown', press, true);
    return () => {
      leave();
      document.removeEventListener('pointerdown', press, true);
    };
  }, [open, panel, anchor]);
}
