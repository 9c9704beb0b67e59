/**
 * A seeded request in, its scramble out: the same on every device, whatever was asked before.
 *
 * One random source serves the whole request, so its generators run strictly one after another. Each is loaded when
 * first needed: a seeded 3x3x3 waits for no solver.
 */

import { supportsColorNeutralTraining } from '../../catalogue/cube-orientations.ts';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import { randomColorNeutralTrainingScramble } from '../../catalogue/training-rotations.ts';
import { fromWcaEventId } from '../../catalogue/wca-event-ids.ts';
import { scramble222Types } from '../../records/settings/scramble-222-types.ts';
import { COMPOUND_CHILD_EVENTS, compoundScramble } from '../random/compound-scramble.ts';
import { runSharedScrambleProvider } from '../random/shared-providers.ts';
import { getScrambleProvider } from '../scramble-providers.ts';
import type { SeededScrambleRequest, SeededScrambleResult } from '../scramble-sources.ts';
import {
  randomMove333,
  randomMoveBigCube,
  randomMoveSq1,
  seededBldPrefix,
  seededClockScramble,
  seededMegaminxScramble,
} from './seeded-moves.ts';
import { type Random, seededRandomSource } from './seeded-random.ts';

/**
 * A generator may answer at once or with a promise, since seededEventScramble awaits whatever
 * comes back.
 */
type Generator = (random: Random, request: SeededScrambleRequest) => string | Promise<string>;

/**
 * Leaves the request's random source untouched: the library is seeded by a text made of the seed,
 * the index and the key. With seed "x", index 3 and key "ftoso" that text is ["x",3,"ftoso"].
 * Being JSON, it keeps the parts apart, so two different tickets cannot run together into the same
 * text.
 */
const fromLibrary =
  (key: string, length = 0): Generator =>
  async (_random, { ticket }) => {
    const { loadSeededType, seededLibraryScramble } = await import('./seeded-library.ts');
    // Must be awaited first, because seededLibraryScramble is called synchronously and cannot wait
    // for its type to load.
    await loadSeededType(key);
    return seededLibraryScramble(key, length, JSON.stringify([ticket.seed, ticket.index, key]));
  };

/** Only for the search itself: code that did not arrive must fail, or this device would part from the others. */
function searchedOr(search: () => string, randomMoves: () => string): string {
  try {
    // An empty result counts as a failed search. The random moves then draw from the same source,
    // continuing after whatever the search has already drawn.
    return search() || randomMoves();
  } catch (error) {
    console.warn('[timer] seeded search failed:', error);
    return randomMoves();
  }
}

const cube222: Generator = async (random, request) => {
  const { event, scramble222Type, scramble222Mode } = request;
  // Tests the event of the request, not the one being generated: a 2x2x2 made as the child of a
  // compound event ignores the chosen type. Without a matching type that has a quarnel, this is
  // false or undefined and the solver below takes over.
  const set = event === '222' && scramble222Types.find(({ id }) => id === scramble222Type)?.quarnel;
  if (set) return fromLibrary(set.key, set.length)(random, request);
  const scrambles = await import('../../difficulty/cube222/cube222-scrambles.ts');
  return (scramble222Mode === 'wca' ? scrambles.randomScramble222Wca : scrambles.randomScramble222Optimal)(random);
};

const cube333 = (random: Random) => randomMove333(20, random).join(' ');
const blind333 = (random: Random) => `${seededBldPrefix(random)} ${cube333(random)}`.trim();

async function cube444(random: Random): Promise<string> {
  // Import and preparation stay outside searchedOr, so a failure in either rejects the request
  // instead of turning into random moves.
  const { prepareSeeded444 } = await import('./seeded-cube4x4x4.ts');
  const seededScramble444 = prepareSeeded444();
  return searchedOr(
    () => seededScramble444(random),
    () => randomMoveBigCube(45, 2, random),
  );
}

const cube555 = (random: Random) => randomMoveBigCube(60, 2, random);

async function square1(random: Random): Promise<string> {
  const { seededScrambleSq1 } = await import('./seeded-square1.ts');
  return searchedOr(
    () => seededScrambleSq1(random),
    () => randomMoveSq1(random),
  );
}

/**
 * The events whose seeded scrambles are made otherwise than their random ones.
 * One that takes its random scrambles from another event takes the seeded ones from there as well.
 */
const generators: Readonly<Partial<Record<TimerEventId, Generator>>> = {
  '222': cube222,
  '333': cube333,
  '333oh': cube333,
  '333fm': cube333,
  '444': cube444,
  '555': cube555,
  '666': (random) => randomMoveBigCube(80, 3, random),
  '777': (random) => randomMoveBigCube(100, 3, random),
  '333bld': blind333,
  '444bld': async (random) => `${await cube444(random)} Rw Uw`,
  '555bld': (random) => `${cube555(random)} Rw Uw`,
  pyra: async (random) => (await import('../../puzzles/small/pyraminx-solver.ts')).randomPyraminxScramble(random),
  skewb: async (random) => (await import('./seeded-skewb.ts')).seededSkewbScramble(random),
  sq1: square1,
  mega: seededMegaminxScramble,
  clock: seededClockScramble,
  fto: fromLibrary('ftoso'),
  redi: fromLibrary('redim', 8),
  // Deliberately empty; generateSeededScramble exempts this event from its check for empty
  // scrambles.
  custom: () => '',
};

/**
 * Tries the generators table first, then compound events, then the shared providers. Compound
 * events call this again for each child with the same random source and the same request, so the
 * children's draws follow one another.
 */
async function seededEventScramble(
  event: TimerEventId,
  random: Random,
  request: SeededScrambleRequest,
): Promise<SeededScrambleResult> {
  const entry = getScrambleProvider(event);
  const source = entry?.kind === 'vortal' && fromWcaEventId(entry.vortalEventId);
  // An event's own generator goes before that of the event it takes its scrambles from. An event
  // without a provider entry gets none, even if the table lists it, and ends in the error below.
  const generator = entry && (generators[event] ?? (source && generators[source]));
  if (generator) return { scramble: await generator(random, request) };
  if (entry?.kind === 'compound') {
    const children: string[] = [];
    // Awaited one by one: run side by side, the children would take draws from the shared source
    // in an order that depends on loading times.
    for (const child of COMPOUND_CHILD_EVENTS.get(event) ?? [])
      children.push((await seededEventScramble(child, random, request)).scramble);
    return { scramble: compoundScramble(event, children, random) };
  }
  // Also catches an event that has no entry at all.
  if (entry?.kind !== 'shared') throw new Error(`Unsupported seeded event: ${event}`);
  if (entry.provider === 'training-state') {
    const { seededTrainingScramble } = await import('./seeded-training.ts');
    return { scramble: await seededTrainingScramble(event, request.ticket, random) };
  }
  if (entry.provider === 'quarnel-nonwca') {
    const { quarnelTypeOf } = await import('../random/nonwca-scrambles.ts');
    return { scramble: await fromLibrary(quarnelTypeOf(event))(random, request) };
  }
  const provided = await runSharedScrambleProvider(entry.provider, event, request, random);
  if (typeof provided === 'string') return { scramble: provided };
  // The caseId key is left out altogether when the provider gave no metadata.
  return { scramble: provided.scramble, ...(provided.metadata && { caseId: provided.metadata.caseId }) };
}

/**
 * Tries the drill first, then the event itself, and turns the result for colour-neutral training
 * last. These steps share one source, so changing their order or adding a draw changes the
 * scrambles that existing seeds give.
 */
export async function generateSeededScramble(request: SeededScrambleRequest): Promise<SeededScrambleResult> {
  const { ticket, event, drill, cnMode = 'none' } = request;
  // Built anew from seed and index for each request, so nothing carries over from earlier ones.
  const random = seededRandomSource(ticket.seed, ticket.index);
  const drilled =
    drill && (await import('../../trainers/drill-scramble.ts')).generateDrillScramble(drill, random, cnMode);
  // A drill has already been given cnMode, so it returns before the rotation below. The case is
  // reported only when the drill belongs to the requested event. A drill that yields nothing falls
  // through to the ordinary scramble.
  if (drilled) return { scramble: drilled.scramble, ...(event === drill.type && { caseId: drilled.targetCase }) };

  const result = await seededEventScramble(event, random, request);
  if (event !== 'custom' && !result.scramble.trim()) throw new Error('Empty seeded scramble');
  if (!supportsColorNeutralTraining(event)) return result;
  // Replaces only the scramble, so a caseId in the result survives.
  return { ...result, scramble: randomColorNeutralTrainingScramble(result.scramble, cnMode, random) };
}
