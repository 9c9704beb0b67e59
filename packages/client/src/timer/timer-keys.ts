/** What a pressed key means to the timer's screen; `keyUpDecision` tells it for a released one. */

import { isAttemptInactive, type TimerPhase } from '../base/timer-phase.ts';
import {
  bindingOf,
  isPlainKey,
  type KeyDecision,
  type KeyInput,
  type Keymap,
  makeKeyDecision,
} from '../records/settings/key-bindings.ts';

export interface KeyDownInput {
  input: KeyInput & { repeat: boolean };
  target: {
    /** An input of any kind, a text area or editable text. */
    textEntry: boolean;
    select: boolean;
    /** In a button, a link or an element marked "data-no-timer". */
    noTimerRegion: boolean;
  };
  /** "hints-only": nothing but the stage solver's panel is open. */
  modal: 'none' | 'hints-only' | 'blocking';
  phase: TimerPhase;
  /** The one in effect. */
  keymap: Readonly<Keymap>;
  timingEnabled: boolean;
  multiStageActive: boolean;
  bldMemoActive: boolean;
  /** Solves of the event in the active session. */
  solveCount: number;
}

const ignored = makeKeyDecision();
const swallowed = makeKeyDecision({ id: 'none' }, true);

const stageKeys: ReadonlyMap<string, 'cross' | 'f2l' | 'oll'> = new Map([
  ['Digit1', 'cross'],
  ['Digit2', 'f2l'],
  ['Digit3', 'oll'],
]);

function boundCommand({ input, keymap }: KeyDownInput) {
  const binding = bindingOf(input);
  return binding === null ? null : (keymap[binding] ?? null);
}

const isScrambleStep = (command: string | null): boolean => command === 'next-scramble' || command === 'prev-scramble';

function besideDialog(key: KeyDownInput): KeyDecision {
  const { input, target, modal, phase } = key;
  if (modal === 'blocking' || input.repeat || target.textEntry || target.select) return ignored;
  const command = boundCommand(key);
  if (command === null || !isScrambleStep(command)) return ignored;
  return isAttemptInactive(phase) ? makeKeyDecision({ id: command }, true) : swallowed;
}

function onControl({ input, target, phase }: KeyDownInput): KeyDecision {
  if (input.repeat || target.select) return ignored;
  // A closed dialog gives the focus back to its button, and a cube may arm the timer after that.
  if (!isAttemptInactive(phase)) return input.code === 'Escape' ? makeKeyDecision({ id: 'reset' }) : ignored;
  if (input.code === 'ArrowLeft') return makeKeyDecision({ id: 'prev-scramble' }, true);
  return input.code === 'ArrowRight' ? makeKeyDecision({ id: 'next-scramble' }, true) : ignored;
}

/** Any key stops the run, unless it marks a split. */
function whileRunning({ input, multiStageActive, bldMemoActive }: KeyDownInput): KeyDecision {
  if (isPlainKey(input)) {
    const stage = stageKeys.get(input.code);
    if (multiStageActive && stage) return makeKeyDecision({ id: 'mark-stage', stage });
    if (bldMemoActive && input.code === 'Enter') return makeKeyDecision({ id: 'mark-bld-memo' }, true);
  }
  return makeKeyDecision({ id: 'press-down' }, true);
}

function atRest(key: KeyDownInput): KeyDecision {
  const command = boundCommand(key);
  if (command !== null) return makeKeyDecision({ id: command }, isScrambleStep(command));
  const digit = Number(/^Digit([1-9])$/.exec(key.input.code)?.[1]);
  if (isPlainKey(key.input) && digit <= key.solveCount) {
    return makeKeyDecision({ id: 'open-solve', offsetFromLast: digit });
  }
  return ignored;
}

export function keyDownDecision(key: KeyDownInput): KeyDecision {
  const { input, target, modal, phase, timingEnabled } = key;
  if (modal !== 'none') return besideDialog(key);
  if (target.textEntry) return ignored;
  if (input.code === 'Space') {
    if (input.repeat) return swallowed;
    return makeKeyDecision({ id: timingEnabled ? 'press-down' : 'next-scramble' }, true, true);
  }
  if (target.noTimerRegion && phase !== 'running') return onControl(key);
  if (input.repeat) return ignored;
  if (input.code === 'Escape') return makeKeyDecision({ id: 'reset' });
  if (phase === 'running') return whileRunning(key);
  return isAttemptInactive(phase) ? atRest(key) : ignored;
}
