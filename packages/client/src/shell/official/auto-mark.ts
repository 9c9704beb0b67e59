/** Leaves the signed-in person's mark on an official scramble once its solve is stored. */
import type { SolveRecord } from '../../records/timer-records.ts';
import { parseCompetitionSlotId } from '../../scramble/official/competition-slots.ts';
import type { MarksCache } from '../../scramble/official/marks/marks-cache.ts';
import {
  patchScrambleMark,
  postScrambleMark,
  scrambleMarkMode,
  wcaSlotToMarkKey,
} from '../../scramble/official/marks/scramble-marks.ts';
import { ownerKey, settingsOf, signedInSession } from '../core/root-selectors.ts';
import type { RootState, RootStore } from '../core/root-store.ts';
import type { SolveListener } from '../solving/solve-listeners.ts';

/**
 * Works from the one `state` it is given, so the session, the setting and the token belong to the
 * same moment.
 */
async function autoMarkWcaScramble(solve: SolveRecord, state: RootState, cache: MarksCache): Promise<void> {
  const { penalty, timeMs, scrambleSource } = solve;
  const session = signedInSession(state);
  // The mode decides between creating or updating a mark, only updating one, and doing nothing.
  const mode = scrambleMarkMode({
    penalty,
    signedIn: Boolean(session),
    enabled: settingsOf(state).autoMarkWcaScramble,
  });
  // False for a scramble from elsewhere or without a source, which ends the work at the next line.
  const slot = scrambleSource?.kind === 'wca' && parseCompetitionSlotId(scrambleSource.identity);
  if (!session || !mode || !slot) return;
  // The time is in hundredths of a second and includes the penalty: 9,876 ms gives 988, and with
  // +2 it is 11,876 ms, so 1188.
  const mark = { country: '', timeCs: Math.round((timeMs + (penalty === '+2' ? 2000 : 0)) / 10) };
  const send = mode === 'upsert' ? postScrambleMark : patchScrambleMark;
  const answer = await send(wcaSlotToMarkKey(slot), mark, { ...cache.server, token: session.token });
  // Reloads the slot's marks after a write, so the cache shows the new one. An answer of `false`
  // leaves the cache as it is.
  if (answer !== false) await cache.loadMarks(slot, true);
}

export const autoMarkListener = (root: RootStore, cache: MarksCache): SolveListener => ({
  async saved({ solve, ownerAtSaveStart }) {
    // Read after the save, not before it: the owner is compared with whoever is signed in now, and
    // it is their token that would be sent.
    const state = root.getState();
    // A save may succeed much later, under somebody else.
    if (ownerAtSaveStart === ownerKey(state)) await autoMarkWcaScramble(solve, state, cache);
  },
});
