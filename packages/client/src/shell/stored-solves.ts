/** The page's one store. It needs no React, so it is read while the screens are still on their way. */
import { DatabaseTimerDriver } from '../store/timer-database.ts';
import { TimerStore } from '../store/timer-store.ts';

export const timerDatabase = new DatabaseTimerDriver();
export const timerStore = new TimerStore(timerDatabase);
