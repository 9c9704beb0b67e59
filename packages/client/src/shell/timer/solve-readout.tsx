/*
 * Turns the state of the timer machine into what the eye sees: the text of the digits and the
 * class names that colour them. The text is worked out from a moment in time passed to `textAt`,
 * while the class follows the driver's frames through an external-store subscription.
 */
import { useCallback, useSyncExternalStore } from 'react';
import { isAttemptInactive } from '../../base/timer-phase.ts';
import { TimerDigits } from '../../timer/surface/timer-digits.tsx';
import { displayedTimes, resultDisplayText } from '../../timer/timer-readout.ts';
import { useApp, useRoot, useTimerPhase } from '../core/app-context.ts';
import { settingsOf, shownResult } from '../core/root-selectors.ts';

export function SolveReadout() {
  const { timerDriver } = useApp();
  const settings = useRoot(settingsOf);
  const result = useRoot(shownResult);
  useTimerPhase();
  const textAt = useCallback(
    (nowMs: number) => {
      const { timingEnabled, hideTime, precision, runningPrecision, inspectionSec } = settings;
      const times = displayedTimes(timerDriver.machine, nowMs, inspectionSec);
      return resultDisplayText({ ...times, timingEnabled, hideTime, precision, runningPrecision }, result);
    },
    [timerDriver, settings, result],
  );
  return <TimerDigits driver={timerDriver} textAt={textAt} />;
}

/**
 * The latest mark stands first because `find` takes the first match. At 16 seconds 17 fails and 15
 * fits, giving `inspection-plus2`; in rising order 8 would win.
 */
const inspectionMarks = [
  [17, 'inspection-dnf'],
  [15, 'inspection-plus2'],
  [12, 'inspection-warn-12'],
  [8, 'inspection-warn-8'],
] as const;

/** The phase as the style sheets know it, inspection by how late it is; redraws only when that changes. */
export function useReadoutClass(): string {
  const { timerDriver } = useApp();
  const phase = useTimerPhase();
  const penalty = useRoot((state) => shownResult(state)?.penalty);
  const font = useRoot((state) => settingsOf(state).timerFont);
  // The snapshot is a string, so frames that yield the same mark compare equal and cause no
  // redraw.
  const mark = useSyncExternalStore(timerDriver.subscribeFrame, () => {
    const startedAtMs = timerDriver.machine.inspectionStartedAtMs;
    if (timerDriver.machine.phase !== 'inspecting' || startedAtMs === null) return '';
    const seconds = (timerDriver.nowMs - startedAtMs) / 1000;
    return inspectionMarks.find(([from]) => seconds >= from)?.[1] ?? '';
  });
  // A DNF or DNS of the last result colours the digits between attempts; once a new one is under
  // way the phase takes over.
  const colour = isAttemptInactive(phase) && (penalty === 'DNF' || penalty === 'DNS') ? 'dnf' : phase;
  return [colour, mark, `tf-${font}`].filter(Boolean).join(' ');
}
