/** Turns what the timer does into cues, and counts the inspection for its warnings and beeps. */
import type { TimerTransition } from '../timer-machine.ts';
import type { TimerCue, TimerSounds } from './timer-sounds.ts';

const TICK_MS = 100;
const warnings: readonly (readonly [sec: number, cue: TimerCue])[] = [
  [8, 'warn-8'],
  [12, 'warn-12'],
];

export interface TimerSoundEffects {
  onTransition(transition: TimerTransition): void;
  dispose(): void;
}

type Player = Pick<TimerSounds, 'play' | 'playInspectionBeep' | 'getInspectionBeepAt' | 'cancelVoice'>;

export function createTimerSoundEffects(sounds: Player): TimerSoundEffects {
  let ticker: ReturnType<typeof setInterval> | undefined;

  // Ends both the count and any speech, so an inspection's warnings can't run into the solve that
  // follows it.
  function quiet(): void {
    clearInterval(ticker);
    sounds.cancelVoice();
  }

  // `done` belongs to one inspection, so every new one can warn again.
  function countInspection(startedAtMs: number): void {
    const done = new Set<string>();
    ticker = setInterval(() => {
      // Measured from the start rather than by counting ticks, so a delayed interval makes a cue
      // late by that delay but doesn't shift the later ones.
      const elapsedSec = (performance.now() - startedAtMs) / 1000;
      const isVisible = document.visibilityState === 'visible';
      const once = (sec: number, name: string, sound: () => void) => {
        if (elapsedSec < sec || done.has(name)) return;
        done.add(name); // Missed while the page was hidden: too late to be of use.
        if (isVisible) sound();
      };
      for (const [sec, cue] of warnings) once(sec, cue, () => sounds.play(cue));
      // Read anew at each tick, so a changed setting counts at once. A second listed twice beeps
      // once, while a beep at 8 still sounds beside `warn-8`, their names being different.
      for (const sec of sounds.getInspectionBeepAt()) once(sec, `beep ${sec}`, () => sounds.playInspectionBeep());
    }, TICK_MS);
  }

  return {
    onTransition({ state, effects, solve }) {
      for (const effect of effects) {
        if (effect === 'hold-started' || effect === 'hold-cancelled') continue; // Inspection goes on.
        // Comes before the new cue: afterwards it would cancel that cue's speech and stop the new
        // count.
        quiet();
        if (effect === 'inspection-started') {
          sounds.play('inspection-start');
          countInspection(state.inspectionStartedAtMs ?? performance.now());
        }
        if (effect === 'run-started') sounds.play('start');
        // A run that stops without a solve ends quietly.
        if (effect === 'run-stopped' && solve) sounds.play('stop');
      }
    },
    dispose: quiet,
  };
}
