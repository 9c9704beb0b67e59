/**
 * Solvers stop the clock with whole hands. From the start of a run until the hand is gone and a moment has passed,
 * a press anywhere does one thing only: the first ends the run, and the others do nothing. That holds for a finger
 * that bounces, which would begin an inspection, and for the keys beside Escape, which would hit the solve before.
 *
 * The page's controls are put out of reach by a style (`data-stop-guard`), set at the start and lifted after the rest,
 * so the stop itself costs no work, and the click that a browser makes of the tap finds nothing beneath it.
 *
 * On a busy page that style may go before a press made within the rest is heard, or stay for one made after it:
 * what a press means is decided by the moments of the events themselves.
 */
import { stopsOnOutsidePress } from '../base/timer-phase.ts';
import { isNoTimerTarget } from './surface/no-timer-target.ts';
import type { TimerDriver } from './timer-driver.ts';
import './stop-guard.css';

export const REST_MS = 300;

/** A key that is held repeats sooner than this; one that stays silent has gone up unheard. */
const KEY_SILENCE_MS = 2000;

/** The one kind of control that takes a press during a run. */
const splitControl = '[data-split-control]';

export class StopGuard {
  /** Whichever screen's timer was stopped. */
  static isAnyResting = false;

  readonly #driver: TimerDriver;
  /** What has gone down since the start and is not up again. A key that stays silent counts until the moment here. */
  readonly #keys = new Map<string, number>();
  readonly #pointers = new Set<number>();
  #state: 'off' | 'running' | 'resting' = 'off';
  #restEnds: ReturnType<typeof setTimeout> | undefined;
  /** For presses made with no pointer left down. */
  #restEndsAtMs = 0;
  /** The split pressed last: where that finger bounces, or another of the hand lands, nothing more is meant. */
  #splitPress: { readonly box: DOMRect; readonly atMs: number } | undefined;

  constructor(driver: TimerDriver) {
    this.#driver = driver;
  }

  /** Slides wait while this holds. */
  get isResting(): boolean {
    return this.#state === 'resting';
  }

  listen(): () => void {
    const listening = new AbortController();
    const first = { capture: true, signal: listening.signal };
    window.addEventListener('pointerdown', this.#pointerDown, first);
    window.addEventListener('mousedown', this.#mouseDown, first);
    window.addEventListener('keydown', this.#keyDown, first);
    window.addEventListener('keyup', this.#keyUp, first);
    window.addEventListener('pointerup', this.#pointerUp, first);
    window.addEventListener('pointercancel', this.#pointerUp, first);
    window.addEventListener('click', this.#click, first);
    window.addEventListener('contextmenu', (event) => this.#state !== 'off' && event.preventDefault(), first);
    window.addEventListener('blur', this.#forgetHands, { signal: listening.signal });
    const unsubscribe = this.#driver.subscribe(this.#followPhase);
    return () => {
      listening.abort();
      unsubscribe();
      this.#enter('off');
    };
  }

  #followPhase = (): void => {
    const { phase } = this.#driver.machine;
    if (phase === 'running') {
      if (this.#state !== 'running') this.#enter('running');
    } else if (this.#state === 'running') this.#enter('resting');
  };

  #enter(state: 'off' | 'running' | 'resting'): void {
    this.#state = state;
    StopGuard.isAnyResting = this.isResting;
    if (state !== 'resting') {
      this.#keys.clear();
      this.#pointers.clear();
    }
    document.documentElement.toggleAttribute('data-stop-guard', state !== 'off');
    this.#restOnceHandsAreUp();
  }

  /** `release`: what let the last of the hand go. */
  #restOnceHandsAreUp(release?: Event): void {
    clearTimeout(this.#restEnds);
    if (!this.isResting || this.#pointers.size > 0) return;
    this.#restEndsAtMs = Math.max(momentOf(release) + REST_MS, this.#keysUpAtMs);
    // Counted from now: a tap that was heard late has its click still to come.
    this.#restEnds = setTimeout(() => this.#enter('off'), Math.max(REST_MS, this.#restEndsAtMs - performance.now()));
  }

  get #keysUpAtMs(): number {
    return Math.max(...this.#keys.values());
  }

  #isFree(press: Event): boolean {
    return this.#state !== 'running' && this.#pointers.size === 0 && momentOf(press) >= this.#restEndsAtMs;
  }

  #pointerDown = (event: PointerEvent): void => {
    if (event.pointerType === 'mouse' && event.button !== 0) return;
    if (this.#isFree(event)) {
      if (this.isResting) this.#endRestFor(event);
      return;
    }
    if (this.#state === 'off') this.#enter('resting');
    if (this.#isForSplit(event)) return;
    // A first finger ends the wait for whatever release went unheard.
    if (event.isPrimary) this.#forgetHands();
    this.#pointers.add(event.pointerId);
    this.#restOnceHandsAreUp();
    this.#takePress(event);
  };

  /** The browser looked for the press's target while the controls were out of reach: it may be meant for one of them. */
  #endRestFor(press: PointerEvent): void {
    this.#enter('off');
    if (isNoTimerTarget(document.elementFromPoint(press.clientX, press.clientY))) press.stopPropagation();
  }

  /** A left button that joins another one is no new pointer. The mouse that a browser makes of a tap has one or none. */
  #mouseDown = (event: MouseEvent): void => {
    const joinsAnother = event.button === 0 && event.buttons > 1;
    if (this.#state !== 'off' && joinsAnother && !this.#isForSplit(event)) this.#takePress(event);
  };

  #isForSplit(event: MouseEvent): boolean {
    const split = event.target instanceof Element && event.target.closest(splitControl);
    if (split) this.#splitPress = { box: split.getBoundingClientRect(), atMs: event.timeStamp };
    return Boolean(split);
  }

  #takePress(event: MouseEvent): void {
    swallow(event);
    if (this.#repeatsSplit(event)) return;
    // Swallowed here, no press reaches the timing surface: all count as outside it.
    if (stopsOnOutsidePress(this.#driver.machine.phase, false)) this.#driver.pressDown(event.timeStamp);
  }

  #repeatsSplit({ clientX: x, clientY: y, timeStamp }: MouseEvent): boolean {
    if (!this.#splitPress || timeStamp - this.#splitPress.atMs >= REST_MS) return false;
    const { left, right, top, bottom } = this.#splitPress.box;
    return x >= left && x <= right && y >= top && y <= bottom;
  }

  /** The key that stops the run goes on to the shortcuts, which know the keys that mark a split. */
  #keyDown = (event: KeyboardEvent): void => {
    if (this.#isFree(event)) return;
    const atMs = momentOf(event);
    const isOfTheHand = this.isResting && atMs < this.#keysUpAtMs;
    // On a Mac, Caps Lock is down for as long as its light is on.
    if ((this.#state === 'running' || isOfTheHand) && event.code !== 'CapsLock') {
      this.#keys.set(event.code, atMs + KEY_SILENCE_MS);
      this.#restOnceHandsAreUp();
    }
    if (this.#state !== 'running') swallow(event);
  };

  #keyUp = (event: KeyboardEvent): void => {
    // Keys that go up while the command key is down are never reported.
    if (event.key === 'Meta') this.#forgetHands(event);
    else if (this.#keys.delete(event.code)) this.#restOnceHandsAreUp(event);
  };

  #pointerUp = (event: PointerEvent): void => {
    if (this.#pointers.delete(event.pointerId)) this.#restOnceHandsAreUp(event);
  };

  /** The next press may have ended the rest before the click of the tap that stopped the run was heard. */
  #click = (event: MouseEvent): void => {
    const isByPointer = event.detail > 0;
    if (this.#state === 'off' && isByPointer && !this.#isFree(event)) swallow(event);
  };

  #forgetHands = (release?: Event): void => {
    this.#keys.clear();
    this.#pointers.clear();
    this.#restOnceHandsAreUp(release);
  };
}

/** Some devices give stamps that can't be true: then it is the moment at which the page hears of the event. */
export function momentOf({ timeStamp = 0 }: Partial<Event> = {}): number {
  const nowMs = performance.now();
  return timeStamp > 0 && timeStamp < nowMs ? timeStamp : nowMs;
}

function swallow(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
