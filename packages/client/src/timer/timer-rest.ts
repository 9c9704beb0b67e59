import { isAttemptInactive } from '../base/timer-phase.ts';
import type { TimerDriver } from './timer-driver.ts';

/** Long enough for the last solve to be stored and shown, and to see that no attempt follows at once. */
const REST_MS = 2000;

/** Resolves once no attempt has been under way for a moment. */
export const whenTimerRests = (driver: TimerDriver): Promise<void> =>
  new Promise((resolve) => {
    let rest: ReturnType<typeof setTimeout> | undefined;
    const rested = () => {
      unsubscribe();
      resolve();
    };
    const phaseChanged = () => {
      clearTimeout(rest);
      if (isAttemptInactive(driver.machine.phase)) rest = setTimeout(rested, REST_MS);
    };
    const unsubscribe = driver.subscribe(phaseChanged);
    phaseChanged();
  });
