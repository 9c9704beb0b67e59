/** Where popups stand. All figures are pixels of the page's viewport, as `getBoundingClientRect` gives them. */

export interface Box {
  readonly top: number;
  readonly left: number;
  readonly right: number;
  readonly bottom: number;
}

export interface PopupPlacement {
  readonly left: number;
  readonly top: number;
  readonly maxWidth: number;
  readonly maxHeight: number;
}

/** Popups keep this far from every edge of what a person sees. */
const edge = 8;

/** The popovers of the competition and difficulty fields, which may stand in a box that clips them. */
export const popoverEdgePx = Object.freeze({ gap: 4, margin: 8, minWidth: 260, maxWidth: 480 });
/** A small box keeps more of itself for the popover. */
export const popoverMargin = (boxSize: number): number => Math.min(popoverEdgePx.margin, boxSize / 4);

/** The popup of the scramble source select. */
export const sourceSelectMarginPx = 8;
export const sourceSelectGapPx = 6;

/** Holds a value between two bounds; when they cross, the lower one wins. */
export const clampBetween = (value: number, min: number, max: number): number => Math.max(min, Math.min(value, max));

/** The part of the page that can be seen: without an open keyboard, and moved where the page is zoomed. */
export function viewportRect(): Box {
  const { visualViewport, innerWidth, innerHeight } = window;
  const { clientWidth, clientHeight } = document.documentElement;
  const left = visualViewport?.offsetLeft ?? 0;
  const top = visualViewport?.offsetTop ?? 0;
  const width = visualViewport?.width || clientWidth || innerWidth;
  const height = visualViewport?.height || clientHeight || innerHeight;
  return { top, left, right: left + width, bottom: top + height };
}

export interface PopupRequest {
  readonly view: Box;
  readonly anchor: Box;
  /** What the popup would take if there were room. */
  readonly width: number;
  readonly height: number;
  readonly gap: number;
  /** From every edge of the view. */
  readonly margin?: number;
  /** Which of its edges meets the same edge of the anchor. */
  readonly align: 'start' | 'end';
  /** How far the popup's content stands inside its left edge, so that text lines up with text. */
  readonly shift?: number;
  /** What a bar at the bottom of the screen covers. */
  readonly bottomInset?: number;
}

/** Below the anchor when it fits there or there is more room than above, and never larger than that room. */
export function placePopup(request: PopupRequest): PopupPlacement {
  const { view, anchor, height, gap, margin = edge, align, shift = 0, bottomInset = 0 } = request;
  const left = view.left + margin;
  const right = view.right - margin;
  const top = view.top + margin;
  const bottom = Math.max(top, view.bottom - margin - Math.max(0, bottomInset));

  const maxWidth = Math.max(0, right - left);
  const width = Math.min(request.width, maxWidth);
  const wished = align === 'start' ? anchor.left - shift : anchor.right - width;

  const roomBelow = Math.max(0, bottom - anchor.bottom - gap);
  const roomAbove = Math.max(0, anchor.top - gap - top);
  const isBelow = roomBelow >= Math.min(height, roomAbove);
  const maxHeight = Math.min(height, isBelow ? roomBelow : roomAbove);
  return {
    left: clampBetween(wished, left, right - width),
    top: Math.max(top, isBelow ? anchor.bottom + gap : anchor.top - gap - maxHeight),
    maxWidth,
    maxHeight,
  };
}

export interface PopupWishes extends Omit<PopupRequest, 'view' | 'anchor' | 'width' | 'height'> {
  /** In place of the width of its content. */
  readonly width?: number;
}

/** The same for a popup on the page, as large as its content. */
export function placeBeside(popup: HTMLElement, anchor: HTMLElement | null, wishes: PopupWishes): PopupPlacement {
  const box = (anchor ?? popup).getBoundingClientRect();
  return placePopup({
    view: viewportRect(),
    anchor: box,
    width: popup.scrollWidth || popup.offsetWidth || box.width,
    height: popup.scrollHeight + popup.offsetHeight - popup.clientHeight,
    ...wishes,
  });
}

/** A list that hangs under a search field, and is as wide as that where the bounds allow it. */
export function placeUnderField(list: HTMLElement, field: HTMLElement | null): PopupPlacement {
  const { gap, minWidth, maxWidth } = popoverEdgePx;
  const width = clampBetween(field?.offsetWidth ?? 0, minWidth, maxWidth);
  list.style.width = `${width}px`;
  return placeBeside(list, field, { gap, width, align: 'start' });
}
