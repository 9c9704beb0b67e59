import { type MouseEvent, type PointerEvent, useEffect, useEffectEvent, useRef } from 'react';
import { openLayer } from './escape-layers.ts';

export interface BackdropHandlers {
  onPointerDownCapture: (event: PointerEvent) => void;
  onPointerCancel: () => void;
  onClick: (event: MouseEvent) => void;
}

/** A click closes only when the press began on the backdrop too: a drag out of the dialog does not. */
export function useBackdropDismiss(onClose: () => void, disabled = false): BackdropHandlers {
  const pressedHere = useRef(false);
  return {
    onPointerDownCapture: (event) => {
      pressedHere.current = event.button === 0 && event.target === event.currentTarget;
    },
    onPointerCancel: () => {
      pressedHere.current = false;
    },
    onClick: (event) => {
      const began = pressedHere.current;
      pressedHere.current = false;
      if (disabled || !began || event.target !== event.currentTarget) return;
      event.stopPropagation();
      onClose();
    },
  };
}

let locks = 0;
let overflowBefore = '';

/** Counted, since dialogs over dialogs may close in any order and the page must scroll again after the last. */
function lockPageScroll(): () => void {
  if (locks++ === 0) {
    overflowBefore = document.body.style.overflow;
    document.body.style.overflow = 'hidden';
  }
  return () => {
    if (--locks === 0) document.body.style.overflow = overflowBefore;
  };
}

/** The page behind stands still while the caller is shown and `active`. */
export function usePageScrollLock(active = true): void {
  useEffect(() => (active ? lockPageScroll() : undefined), [active]);
}

/** What every dialog shares: Escape and the backdrop close it, and the page behind stands still. */
export function useModalDismiss(onClose: () => void, disabled = false, onEscape = onClose): BackdropHandlers {
  const dismiss = useEffectEvent(() => {
    if (!disabled) onEscape();
  });
  useEffect(() => openLayer({ kind: 'dialog', close: () => dismiss() }), []);
  usePageScrollLock();
  return useBackdropDismiss(onClose, disabled);
}
