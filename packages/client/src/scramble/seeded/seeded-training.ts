/** Seeded scrambles of the events that start from a random state of one step of a method. */
import {
  applyCubieMoves,
  formatCubieMoves,
  parseCubieMoves,
  solvedCubieState,
} from '../../puzzles/cubie/cubie-state.ts';
import { scrambleFromState } from '../../puzzles/cubie/two-phase-solver.ts';
import { ensureTwoPhaseTables } from '../../puzzles/cubie/two-phase-tables.ts';
import { rewriteRotationFree } from '../../puzzles/notation/rotation-free.ts';
import { generateRouxTrainingCandidate } from '../../puzzles/training/roux-states.ts';
import {
  generateTimerTrainingStateScramble,
  isTimerTrainingStateEvent,
  TRAINING_STATE_GENERATOR_TYPES,
} from '../../puzzles/training/training-states.ts';
import type { SeedTicket } from '../../records/settings/sync-seed.ts';
import { loadSeededType, seededLibraryScramble } from './seeded-library.ts';
import type { Random } from './seeded-random.ts';

/** Face turns to the same state. The first solution ends the search, so time has no say in it. */
export function resolveTrainingScramble(text: string): string {
  // Undefined means that the text could not be rewritten; it is refused here, before any parsing.
  const faceTurns = rewriteRotationFree(text);
  if (faceTurns === undefined) throw new Error('Invalid seeded training notation');
  const state = applyCubieMoves(solvedCubieState(), parseCubieMoves(faceTurns));
  // With targetLen equal to maxTotalLen, a solution that is short enough to be accepted has also
  // reached the target, so there is nothing left to improve.
  return formatCubieMoves(scrambleFromState(state, ...ensureTwoPhaseTables(), { maxTotalLen: 30, targetLen: 30 }));
}

/**
 * Only the two Roux events draw from random. The others seed the library by text from the ticket
 * and turn its answer into face turns.
 */
export async function seededTrainingScramble(event: string, { seed, index }: SeedTicket, random: Random) {
  if (!isTimerTrainingStateEvent(event)) throw new Error(`Unsupported seeded event: ${event}`);
  if (event === 'lse' || event === 'l10p')
    return generateTimerTrainingStateScramble(event, (kind) => generateRouxTrainingCandidate(kind, random));
  // Awaited before the generator starts, because candidate below is synchronous.
  await loadSeededType(TRAINING_STATE_GENERATOR_TYPES[event]);
  // The attempt number is part of the seed text, so a further attempt asks for another candidate;
  // without it, each retry would repeat the one just refused.
  const candidate = (key: string, attempt: number) =>
    seededLibraryScramble(key, 0, JSON.stringify([seed, index, event, attempt]));
  return resolveTrainingScramble(generateTimerTrainingStateScramble(event, candidate));
}
