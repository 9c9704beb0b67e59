import { isAttemptInactive } from '../../base/timer-phase.ts';
import type { AppServices } from '../app-services.ts';

/** Long enough for the last solve to be stored and shown, and to see that no attempt follows at once. */
const REST_MS = 2000;

/** Resolves once no attempt, nor one of a battle, has been under way for a moment. */
export const whenTimerRests = ({ timerDriver, root }: Pick<AppServices, 'timerDriver' | 'root'>): Promise<void> =>
  new Promise((resolve) => {
    let rest: ReturnType<typeof setTimeout> | undefined;
    const rested = () => {
      for (const unsubscribe of subscriptions) unsubscribe();
      resolve();
    };
    const look = () => {
      if (isAttemptInactive(timerDriver.machine.phase) && !root.getState().battleActive) {
        rest ??= setTimeout(rested, REST_MS);
      } else {
        clearTimeout(rest);
        rest = undefined;
      }
    };
    const subscriptions = [timerDriver.subscribe(look), root.subscribe(look)];
    look();
  });
