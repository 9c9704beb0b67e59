/*
 * Decides whether a solve gets its recap unasked: an unset setting counts as on, but without any
 * moves the answer is no.
 */
import type { TimerSettings } from '../../records/settings/timer-settings.ts';
import type { SolveRecord } from '../../records/timer-records.ts';

export const shouldAutoRecap = (solve: SolveRecord, { autoRecap }: Pick<TimerSettings, 'autoRecap'>): boolean =>
  autoRecap !== false && Boolean(solve.moves?.length);
