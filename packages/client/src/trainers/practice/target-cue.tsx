/** The target time on the running timer. Time is read from the driver's frames, so counting renders nothing. */
import { Target } from 'lucide-react';
import { useEffect, useState, useSyncExternalStore } from 'react';
import type { Localize } from '../../base/localized-text.ts';
import { formatCentiDuration } from '../../records/results/round-format.ts';
import { TimerDigits } from '../../timer/surface/timer-digits.tsx';
import type { TimerDriver } from '../../timer/timer-driver.ts';
import { displayedTimes } from '../../timer/timer-readout.ts';
import './practice.css';

const PULSE_MS = 1000;

const shownMs = (driver: TimerDriver, nowMs = driver.nowMs): number =>
  displayedTimes(driver.machine, nowMs, 0).displayMs;

function useIsOvershot(driver: TimerDriver, targetMs: number): boolean {
  const isRunning = useSyncExternalStore(driver.subscribe, () => driver.machine.phase === 'running');
  return useSyncExternalStore(driver.subscribeFrame, () => isRunning && shownMs(driver) > targetMs);
}

/** The class that colours the readout: while the run is over its target, and for a second after the stop. */
export function useTargetPulse(driver: TimerDriver, targetMs: number): string {
  const [pulse, setPulse] = useState('');
  useEffect(() => {
    let seen = driver.machine.phase;
    let ending: ReturnType<typeof setTimeout> | undefined;
    const clear = () => {
      clearTimeout(ending);
      setPulse('');
    };
    const unsubscribe = driver.subscribe(() => {
      if (driver.machine.phase === seen) return;
      const hasRun = seen === 'running';
      seen = driver.machine.phase;
      clear();
      // A press that is let go too early also returns to "stopped", with the time of the run before.
      if (seen !== 'stopped' || !hasRun) return;
      setPulse(shownMs(driver) <= targetMs ? 'target-pulse-good' : 'target-pulse-bad');
      ending = setTimeout(clear, PULSE_MS);
    });
    return () => {
      unsubscribe();
      clear();
    };
  }, [driver, targetMs]);
  return useIsOvershot(driver, targetMs) ? 'target-overshot' : pulse;
}

export interface TargetIndicatorProps {
  driver: TimerDriver;
  targetMs: number;
  localize: Localize;
}

/** The time that is left until the target. */
export function TargetIndicator({ driver, targetMs, localize }: TargetIndicatorProps) {
  const deltaAt = (nowMs: number) => {
    const delta = targetMs - shownMs(driver, nowMs);
    return `${delta < 0 ? '-' : '+'}${(Math.abs(delta) / 1000).toFixed(2)}s`;
  };
  return (
    <div className={`timer-target-indicator${useIsOvershot(driver, targetMs) ? ' overshot' : ''}`}>
      <Target aria-hidden="true" />
      <span className="target-label">{`${localize({ en: 'target', zh: '目标' })} ${formatCentiDuration(targetMs)}`}</span>
      <span className="target-delta">
        <TimerDigits driver={driver} textAt={deltaAt} />
      </span>
    </div>
  );
}
