/**
 * One press of Escape closes one layer: the one that opened last.
 *
 * A popup takes the key before anything else sees it, because it may hang inside a dialog whose own handler would close
 * the dialog as well. A dialog takes it last, so that a field inside can keep Escape for itself by cancelling or
 * stopping it. The two listeners are set when this module loads, before any screen adds its own.
 */
export interface EscapeLayer {
  readonly kind: 'popup' | 'dialog';
  readonly close: () => void;
  /** Whether an element belongs to this layer; pressing it is no press outside the layers below. */
  readonly contains?: (target: Node) => boolean;
}

const layers: EscapeLayer[] = [];

/** Puts a layer on top; the answer takes it away again. */
export function openLayer(layer: EscapeLayer): () => void {
  layers.push(layer);
  return () => {
    const place = layers.indexOf(layer);
    if (place >= 0) layers.splice(place, 1);
  };
}

/** A press counts for a popup only when no dialog covers it and no popup opened from it was pressed. */
export const pressReaches = (layer: EscapeLayer, target: Node): boolean =>
  layers.slice(layers.indexOf(layer) + 1).every((above) => above.kind === 'popup' && !above.contains?.(target));

/** For the phone's back button; says whether a popup was on top. */
export function closeTopPopup(): boolean {
  const top = layers.at(-1);
  if (top?.kind === 'popup') top.close();
  return top?.kind === 'popup';
}

function takeEscape(kind: EscapeLayer['kind'], event: KeyboardEvent): void {
  const top = layers.at(-1);
  if (top?.kind !== kind || event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
  event.preventDefault();
  event.stopImmediatePropagation();
  if (!event.repeat) top.close();
}

/** For a dialog that lets no key out: its own key handler asks here first. */
export const escapeFromDialog = (event: KeyboardEvent): void => takeEscape('dialog', event);

window.addEventListener('keydown', (event) => takeEscape('popup', event), true);
window.addEventListener('keydown', escapeFromDialog);
