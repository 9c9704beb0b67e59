import { useEffect, useLayoutEffect, useRef, useState, useSyncExternalStore } from 'react';
import { TimerDriver, type TimerDriverInputs } from './timer-driver.ts';

/**
 * The timer of the screen that calls it, which renders anew when the timer's state changes
 * but not while time counts: digits listen to the driver's frames.
 */
export function useTimerMachine(inputs: TimerDriverInputs): TimerDriver {
  const latest = useRef(inputs);
  const [driver] = useState(() => new TimerDriver(() => latest.current));
  useLayoutEffect(() => {
    latest.current = inputs;
    driver.inputsChanged();
  });
  useEffect(() => driver.dispose, [driver]);
  useSyncExternalStore(driver.subscribe, () => driver.machine);
  return driver;
}
