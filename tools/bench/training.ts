/** What the scrambles of the training events cost where they are made, once their code is loaded. */
import { ensureTwoPhaseTables } from '@tavrinel/client/puzzles/cubie/two-phase-tables.ts';
import { TRAINER_CASE_EVENTS } from '@tavrinel/client/puzzles/training/trainer-case.ts';
import { TRAINING_STATE_GENERATOR_TYPES } from '@tavrinel/client/puzzles/training/training-states.ts';
import { runSharedScrambleProvider } from '@tavrinel/client/scramble/random/shared-providers.ts';
import type { ScrambleRequest, SharedScrambleProvider } from '@tavrinel/client/scramble/scramble-providers.ts';
import { type Figure, medianOf, timed } from './bench.ts';

/**
 * Measures scrambles per training event but reports just the worst event of each provider, so one
 * slow set can't hide behind many quick ones. The tables are timed first, and the two groups of
 * events follow one after the other, which keeps that building out of their figures.
 */
type TimerEvent = ScrambleRequest['event'];

async function slowest(provider: SharedScrambleProvider, events: readonly TimerEvent[]): Promise<number> {
  // Takes the largest of the medians: events at 2, 4 and 3 ms give 4. An empty list would give 0
  // and pass any limit.
  let longest = 0;
  for (const event of events) {
    const scramble = () => timed(() => runSharedScrambleProvider(provider, event, { event }));
    longest = Math.max(longest, await medianOf(41, scramble));
  }
  return longest;
}

export async function trainingBench(): Promise<Figure[]> {
  // `Object.keys` is typed as plain strings, hence the cast; a generator added to that table is
  // measured without a change here.
  const stateEvents = Object.keys(TRAINING_STATE_GENERATOR_TYPES) as TimerEvent[];
  return [
    { what: 'two-phase tables', measured: await timed(ensureTwoPhaseTables), atMost: 500 },
    { what: 'trainer scramble, slowest set', measured: await slowest('trainer-case', TRAINER_CASE_EVENTS), atMost: 5 },
    { what: 'training state, slowest event', measured: await slowest('training-state', stateEvents), atMost: 50 },
  ];
}
