/**
 * Presses on the timing surface, and the drags that turn into a quick action instead.
 *
 * Each press is reported at once, so the timer never waits to learn whether it will be a drag:
 * a drag takes the arming back. Only a finger on a puzzle in 3D waits: taps and drags there are the puzzle's, but it
 * lies where thumbs rest, so a finger that stays still becomes a press after all, from the moment it came down.
 */
import { gestureDirection, gesturePastThreshold, gestureThresholdsFor } from '../../records/settings/gesture-pad.ts';

export interface GestureHandlers {
  /** Whether a press now may become a gesture. */
  canGesture: () => boolean;
  /** Whether a slide that begins now is a finger that slips: it takes the arming back and does no more. */
  slideOnlyCancels?: (() => boolean) | undefined;
  /** By direction. */
  enabledFor: () => readonly boolean[];
  fireAction: (direction: number) => void;
  /** Both receive the moment of the press or release itself. */
  onPressDown: (atMs: number) => void;
  onPressUp: (atMs: number) => void;
  onPressCancel: () => void;
  onArmCancel: () => void;
  ignoreTarget?: ((target: EventTarget | null) => boolean) | undefined;
}

/** The wheel drawn around the finger. */
export interface GestureWheelHandle {
  show(point: { x: number; y: number }, enabled: readonly boolean[]): void;
  update(direction: number, opacity: number): void;
  hide(): void;
}

interface Press {
  pointerId: number;
  atMs: number;
  thresholds: ReturnType<typeof gestureThresholdsFor>;
  /** Where a gesture would begin; none when this press can't become one. */
  origin: { x: number; y: number } | null;
  enabled: readonly boolean[];
  isGesture: boolean;
  isOnPuzzle: boolean;
  direction: number;
}

const startsNoGesture = '.timer-display, .scramble-strip';
const puzzleIn3D = '[data-no-timer="until-held"]';
const rest = { ms: 300, px: 10 };

/** Listens until the function it returns is called, which also cancels a press under way. */
export function listenForGestures(
  surface: HTMLElement,
  wheel: () => GestureWheelHandle | null,
  handlers: () => GestureHandlers,
): () => void {
  const listening = new AbortController();
  let press: Press | null = null;
  /** The browser makes a click out of a press; it must not reach what lies under the finger. */
  let swallowsClick = false;
  /** The finger on the puzzle, until it is known what it wants. */
  let resting: { event: PointerEvent; timer: ReturnType<typeof setTimeout> } | null = null;

  function endRest(): void {
    clearTimeout(resting?.timer);
    resting = null;
  }

  /** Ends the press under way and returns it. */
  function letGo(): Press | null {
    const ended = press;
    press = null;
    if (!ended) return null;
    if (surface.hasPointerCapture(ended.pointerId)) surface.releasePointerCapture(ended.pointerId);
    if (ended.origin) wheel()?.hide();
    return ended;
  }

  function cancel(): void {
    swallowsClick = false;
    endRest();
    const ended = letGo();
    if (ended && !ended.isGesture) handlers().onPressCancel();
  }

  function down(event: PointerEvent): void {
    const isMouse = event.pointerType === 'mouse';
    if (press || (isMouse && event.button !== 0)) return;
    if (!isMouse && event.target instanceof Element && event.target.closest(puzzleIn3D)) {
      // Once an attempt is under way, the puzzle is surface like the rest.
      if (handlers().canGesture()) resting ??= { event, timer: setTimeout(begin, rest.ms, event, true) };
      else begin(event, false);
    } else if (!handlers().ignoreTarget?.(event.target)) {
      begin(event, false);
    }
  }

  function begin(event: PointerEvent, isOnPuzzle: boolean): void {
    const { canGesture, enabledFor, onPressDown } = handlers();
    endRest();
    // While the finger lay on the puzzle, something else began an attempt: it is neither its start nor its stop.
    if (isOnPuzzle && !canGesture()) return;
    event.preventDefault();
    swallowsClick = true;
    const inside = event.target instanceof Element && event.target.closest(startsNoGesture);
    const origin = isOnPuzzle || (!inside && canGesture()) ? { x: event.clientX, y: event.clientY } : null;
    press = {
      pointerId: event.pointerId,
      atMs: event.timeStamp,
      thresholds: gestureThresholdsFor(event.pointerType),
      origin,
      enabled: origin ? enabledFor() : [],
      isGesture: false,
      isOnPuzzle,
      direction: -1,
    };
    try {
      if (!isOnPuzzle) surface.setPointerCapture(event.pointerId);
    } catch {
      // The pointer is gone already; its release is heard without a capture too.
    }
    if (origin && !isOnPuzzle) wheel()?.show(origin, press.enabled);
    // The default that was stopped would have done this: a button that keeps the focus keeps the keys.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    onPressDown(event.timeStamp);
  }

  function move(event: PointerEvent): void {
    const from = resting?.event;
    if (from?.pointerId === event.pointerId && Math.hypot(event.x - from.x, event.y - from.y) > rest.px) endRest();
    if (!press?.origin || event.pointerId !== press.pointerId) return;
    const { thresholds, origin } = press;
    const [dx, dy] = [event.clientX - origin.x, event.clientY - origin.y];
    const distance = Math.hypot(dx, dy);
    if (!press.isGesture) {
      // However late it comes, a slide on the puzzle turns it.
      if (!gesturePastThreshold(distance, press.isOnPuzzle ? 0 : event.timeStamp - press.atMs, thresholds)) return;
      press.isGesture = true;
      const isSlip = press.isOnPuzzle || handlers().slideOnlyCancels?.();
      handlers().onArmCancel();
      if (isSlip) {
        press.origin = null;
        wheel()?.hide();
        return;
      }
    }
    press.direction = gestureDirection(dx, dy, thresholds.deadZonePx);
    wheel()?.update(press.direction, Math.min(1, distance / thresholds.deadZonePx));
  }

  function up(event: PointerEvent): void {
    // On a busy page the rest's delay may run out early or late for this release: the events' own moments decide.
    if (event.pointerId === resting?.event.pointerId) {
      if (event.timeStamp - resting.event.timeStamp >= rest.ms) begin(resting.event, true);
      else endRest();
    }
    if (event.pointerId !== press?.pointerId) return;
    if (press.isOnPuzzle && event.timeStamp - press.atMs < rest.ms) cancel();
    const ended = letGo();
    if (!ended) return;
    if (!ended.isGesture) {
      event.preventDefault();
      handlers().onPressUp(event.timeStamp);
    } else if (ended.enabled[ended.direction]) {
      handlers().fireAction(ended.direction);
    }
  }

  function cancelled(event: PointerEvent): void {
    if (event.pointerId === resting?.event.pointerId) endRest();
    if (event.pointerId === press?.pointerId) cancel();
  }

  /** Or a finger that creeps up or down while it holds would scroll the page and lose the press. */
  function touchStart(event: TouchEvent): void {
    if (press) event.preventDefault();
  }

  function click(event: MouseEvent): void {
    const isByPointer = event.detail > 0;
    if (!swallowsClick || !isByPointer) return;
    swallowsClick = false;
    event.preventDefault();
    event.stopImmediatePropagation();
  }

  const { signal } = listening;
  const first = { signal, capture: true };
  const anyPress = () => {
    swallowsClick = false;
  };
  window.addEventListener('pointerdown', anyPress, first);
  window.addEventListener('click', click, first);
  window.addEventListener('pointermove', move, first);
  window.addEventListener('pointerup', up, first);
  window.addEventListener('pointercancel', cancelled, first);
  window.addEventListener('blur', cancel, { signal });
  surface.addEventListener('lostpointercapture', cancelled, { signal });
  surface.addEventListener('pointerdown', down, { signal });
  surface.addEventListener('touchstart', touchStart, { signal, passive: false });
  return () => {
    listening.abort();
    cancel();
  };
}
