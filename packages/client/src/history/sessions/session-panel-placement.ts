/**
 * Where the session panel stands.
 *
 * Unlike a menu it never shrinks below two rows: names are typed in it, while a keyboard takes most of the screen.
 */
import { type Box, clampBetween, type PopupPlacement } from '../../ui/popups/popup-placement.ts';

const EDGE = 8;
const GAP = 6;
const LEAST_HEIGHT = 96;
/** A row holds a name and three buttons, however short the name on the trigger is. */
const LEAST_WIDTH = 320;

export function placeSessionPanel(view: Box, trigger: Box, contentHeight: number, bottomInset: number): PopupPlacement {
  const [left, right, top] = [view.left + EDGE, view.right - EDGE, view.top + EDGE];
  const bottom = Math.max(top + LEAST_HEIGHT, view.bottom - EDGE - Math.max(0, bottomInset));
  const maxWidth = clampBetween(Math.max(LEAST_WIDTH, trigger.right - trigger.left), 0, right - left);

  const roomBelow = bottom - trigger.bottom - GAP;
  const roomAbove = trigger.top - GAP - top;
  const isBelow = roomBelow >= Math.min(LEAST_HEIGHT, roomAbove);
  const maxHeight = clampBetween(contentHeight, LEAST_HEIGHT, isBelow ? roomBelow : roomAbove);
  return {
    left: clampBetween(trigger.left, left, right - maxWidth),
    top: Math.max(top, isBelow ? trigger.bottom + GAP : trigger.top - GAP - maxHeight),
    maxWidth,
    maxHeight,
  };
}
