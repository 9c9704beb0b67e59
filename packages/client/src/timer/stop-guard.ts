/**
 * Solvers stop the clock with whole hands. From the start of a run until the hand is gone and a moment has passed,
 * a press anywhere does one thing only: the first ends the run, and the others do nothing. That holds for a finger
 * that bounces, which would begin an inspection, and for the keys beside Escape, which would hit the solve before.
 *
 * The page's controls are put out of reach by a style (`data-stop-guard`), set at the start and lifted after the rest,
 * so the stop itself costs no work, and the click that a browser makes of the tap finds nothing beneath it.
 */
import { stopsOnOutsidePress } from '../base/timer-phase.ts';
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
  /** What has gone down since the start and is not up again. */
  readonly #keys = new Set<string>();
  readonly #pointers = new Set<number>();
  #state: 'off' | 'running' | 'resting' = 'off';
  #restEnds: ReturnType<typeof setTimeout> | undefined;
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
      document.documentElement.toggleAttribute('data-stop-guard', state === 'running');
    }
    this.#restOnceHandsAreUp();
  }

  #restOnceHandsAreUp(): void {
    clearTimeout(this.#restEnds);
    if (!this.isResting || this.#pointers.size > 0) return;
    if (this.#keys.size > 0) this.#restEnds = setTimeout(this.#forgetHands, KEY_SILENCE_MS);
    else this.#restEnds = setTimeout(() => this.#enter('off'), REST_MS);
  }

  #pointerDown = (event: PointerEvent): void => {
    if (this.#state === 'off' || (event.pointerType === 'mouse' && event.button !== 0)) return;
    if (this.#isForSplit(event)) return;
    // A first finger ends the wait for whatever release went unheard.
    if (event.isPrimary) this.#forgetHands();
    this.#pointers.add(event.pointerId);
    this.#restOnceHandsAreUp();
    this.#takePress(event);
  };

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
    if (this.#state === 'off') return;
    const isOfTheHand = this.isResting && this.#keys.size > 0;
    // On a Mac, Caps Lock is down for as long as its light is on.
    if ((this.#state === 'running' || isOfTheHand) && event.code !== 'CapsLock') {
      this.#keys.add(event.code);
      this.#restOnceHandsAreUp();
    }
    if (this.isResting) swallow(event);
  };

  #keyUp = (event: KeyboardEvent): void => {
    // Keys that go up while the command key is down are never reported.
    if (event.key === 'Meta') this.#forgetHands();
    else if (this.#keys.delete(event.code)) this.#restOnceHandsAreUp();
  };

  #pointerUp = (event: PointerEvent): void => {
    if (this.#pointers.delete(event.pointerId)) this.#restOnceHandsAreUp();
  };

  #forgetHands = (): void => {
    this.#keys.clear();
    this.#pointers.clear();
    this.#restOnceHandsAreUp();
  };
}

function swallow(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
