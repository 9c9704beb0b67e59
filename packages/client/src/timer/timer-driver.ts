/**
 * Drives the timer machine for one screen: the hold delay, the clock and the conditions for starting.
 *
 * Every press takes the moment at which it happened (`event.timeStamp`), since its handler may run late.
 * The hold is judged by those moments too; its delay only makes the timer turn ready on the screen in time.
 *
 * Two subscriptions: `subscribe` for changes of state, and `subscribeFrame` for the running time,
 * so that counting redraws nothing but the digits.
 */
import { canPressTimer, isBounceOfStart } from '../base/timer-phase.ts';
import {
  createIdleTimerState,
  type TimerMachineEvent,
  type TimerResult,
  type TimerState,
  type TimerTransition,
  timerReducer,
} from './timer-machine.ts';

export interface TimerDriverInputs {
  /** True while an external timer drives this one: presses are refused. */
  inputBlocked?: (() => boolean) | undefined;
  /** Whether a new attempt may start; default true. */
  canStart?: boolean | undefined;
  /** Whether presses and cube starts count at all; default true. */
  enabled?: boolean | undefined;
  holdMs: number;
  inspectionSec: number;
  onStart?: ((startedAtMs: number) => void) | undefined;
  onTransition?: ((transition: TimerTransition) => void) | undefined;
  onComplete: (result: TimerResult) => void;
}

const clockNow = (): number => performance.now();
const isCounting = ({ phase }: TimerState): boolean => phase === 'inspecting' || phase === 'running';

export class TimerDriver {
  /** Clock reading of the last refresh: what the displayed time counts to. */
  nowMs = clockNow();

  readonly #inputs: () => TimerDriverInputs;
  readonly #stateListeners = new Set<() => void>();
  readonly #frameListeners = new Set<() => void>();
  #state = createIdleTimerState();
  /** When the hold now under way has lasted long enough. */
  #holdEndsAtMs: number | null = null;
  #holdTimer: ReturnType<typeof setTimeout> | undefined;
  #frame: number | null = null;
  #wasEnabled = true;
  #couldStart = true;

  /** `inputs` is asked at each use; say `inputsChanged` when its answer may be another. */
  constructor(inputs: () => TimerDriverInputs) {
    this.#inputs = inputs;
  }

  get machine(): TimerState {
    return this.#state;
  }

  subscribe = (listener: () => void): (() => void) => {
    this.#stateListeners.add(listener);
    return () => this.#stateListeners.delete(listener);
  };

  /** Calls back on every animation frame while inspecting or running. */
  subscribeFrame = (listener: () => void): (() => void) => {
    this.#frameListeners.add(listener);
    return () => this.#frameListeners.delete(listener);
  };

  pressDown = (atMs = clockNow()): void => {
    const { phase, startedAtMs } = this.#state;
    if (!this.#acceptsPresses || !canPressTimer(phase, this.#canStart)) return;
    if (startedAtMs !== null && isBounceOfStart(startedAtMs, atMs)) return;
    this.#send({ type: 'press-down', nowMs: atMs });
  };

  pressUp = (atMs = clockNow()): void => {
    if (!this.#acceptsPresses) return;
    if (!canPressTimer(this.#state.phase, this.#canStart)) {
      this.cancelArm();
      return;
    }
    const heldLongEnough = this.#holdEndsAtMs === null || atMs >= this.#holdEndsAtMs;
    if (heldLongEnough) this.#completeHold();
    this.#clearHold();
    // A release that was waiting while the delay ran out still came too early.
    this.#send(heldLongEnough ? { type: 'press-up', nowMs: atMs } : { type: 'cancel-press' });
  };

  /** A timer that a cube has armed stays so: no hand holds it, and the press has changed nothing. */
  cancelPress = (): boolean => this.#holdEndsAtMs !== null && this.#sendUnheld({ type: 'cancel-press' });
  cancelArm = (): boolean => this.#sendUnheld({ type: 'cancel-arm' });

  reset = (): boolean => {
    this.#sendUnheld({ type: 'reset' });
    return true;
  };

  armFromCube = (): boolean =>
    this.#isEnabled && this.#canStart && this.#accepts({ type: 'arm-from-cube', nowMs: clockNow() });

  /** `atMs`: when the first turn was made. */
  startFromCube = (atMs?: number): boolean =>
    this.#acceptsPresses && this.#canStart && this.#accepts({ type: 'start-from-cube', nowMs: clockNow(), atMs });

  /** A solved cube stops the run even when presses no longer count. */
  stopFromCube = (atMs?: number): boolean =>
    !this.#isBlocked && this.#accepts({ type: 'stop-from-cube', nowMs: clockNow(), atMs });

  startNow = (elapsedMs = 0): boolean => this.#acceptsPresses && this.startExternal(elapsedMs);

  /** A run that a device has started: the device itself is the input, so nothing else can block it. */
  startExternal = (elapsedMs = 0): boolean =>
    this.#canStart && this.#send({ type: 'start-now', nowMs: clockNow(), elapsedMs }).effects.includes('run-started');

  stopExternal = (timeMs: number, inspectionMs?: number): boolean =>
    this.#accepts({ type: 'stop-external', timeMs, inspectionMs });

  /** Drops a hold or an inspection when the screen no longer allows a start. */
  inputsChanged = (): void => {
    const [isEnabled, canStart] = [this.#isEnabled, this.#canStart];
    const lostEnabled = this.#wasEnabled && !isEnabled;
    const lostStart = this.#couldStart && !canStart;
    this.#wasEnabled = isEnabled;
    this.#couldStart = canStart;
    if (lostEnabled || (lostStart && this.#state.phase !== 'running')) this.cancelArm();
  };

  /** Ends all deferred work; a later press starts it again. */
  dispose = (): void => {
    this.#clearHold();
    this.#stopFrames();
  };

  get #isEnabled(): boolean {
    return this.#inputs().enabled ?? true;
  }

  get #canStart(): boolean {
    return this.#inputs().canStart ?? true;
  }

  get #isBlocked(): boolean {
    return this.#inputs().inputBlocked?.() ?? false;
  }

  get #acceptsPresses(): boolean {
    return this.#isEnabled && !this.#isBlocked;
  }

  #accepts(event: TimerMachineEvent): boolean {
    return this.#send(event).accepted ?? false;
  }

  #sendUnheld(event: TimerMachineEvent): boolean {
    this.#clearHold();
    return this.#accepts(event);
  }

  #send(event: TimerMachineEvent): TimerTransition {
    const { inspectionSec, onStart, onTransition, onComplete } = this.#inputs();
    const transition = timerReducer(this.#state, event, { inspectionSec });
    const { state, effects, solve } = transition;
    this.nowMs = clockNow();
    if (effects.includes('hold-started') && 'nowMs' in event) this.#startHold(event.nowMs);
    try {
      this.#enter(state);
      if (effects.includes('run-started')) onStart?.(state.startedAtMs ?? this.nowMs);
      onTransition?.(transition);
    } finally {
      // A listener that fails must not cost the user a solve.
      if (solve) onComplete(solve);
    }
    return transition;
  }

  #enter(state: TimerState): void {
    if (state === this.#state) return;
    this.#state = state;
    if (state.phase !== 'holding' && state.phase !== 'ready') this.#clearHold();
    if (isCounting(state)) this.#frame ??= requestAnimationFrame(this.#drawFrame);
    else this.#stopFrames();
    for (const listener of this.#stateListeners) listener();
  }

  #startHold(pressedAtMs: number): void {
    this.#clearHold();
    this.#holdEndsAtMs = pressedAtMs + this.#inputs().holdMs;
    this.#holdTimer = setTimeout(this.#completeHold, Math.max(0, this.#holdEndsAtMs - clockNow()));
  }

  #completeHold = (): void => {
    this.#enter(timerReducer(this.#state, { type: 'hold-ready' }, this.#inputs()).state);
  };

  #clearHold(): void {
    clearTimeout(this.#holdTimer);
    this.#holdEndsAtMs = null;
  }

  #drawFrame = (): void => {
    this.#frame = requestAnimationFrame(this.#drawFrame);
    this.nowMs = clockNow();
    for (const listener of this.#frameListeners) listener();
  };

  #stopFrames(): void {
    if (this.#frame !== null) cancelAnimationFrame(this.#frame);
    this.#frame = null;
  }
}
