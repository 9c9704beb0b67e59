/** Scrambles of the events that have no search of their own here, and a search that works on any puzzle. */
import { createFamilyLibrary, type FamilyLibrary } from '@tavrinel/scramble-library/family-library.ts';
import type { KPattern } from '../model/kpuzzle.ts';
import type { KPuzzleDefinition } from '../model/puzzle-definition.ts';
import { Alg } from '../notation/alg.ts';
import { toVortalNotation } from '../notation/kilominx-faces.ts';
import { type GeneralSearchOptions, searchSolution } from './general-search.ts';

/** The library's scramble type for each event, and how long its scrambles are where that is open. */
const scrambleTypes: ReadonlyMap<string, readonly [type: string, length?: number]> = new Map([
  ['222', ['222so']],
  ['333fm', ['333fm']],
  ['555', ['555wca', 60]],
  ['555bf', ['555bld', 60]],
  ['666', ['666wca', 80]],
  ['777', ['777wca', 100]],
  ['baby_fto', ['dmdso']],
  ['clock', ['clkwca']],
  ['kilominx', ['klmso']],
  ['minx', ['mgmp', 70]],
  ['pyram', ['pyrso']],
  ['skewb', ['skbso']],
  ['sq1', ['sqrs']],
]);

let shared: FamilyLibrary | undefined;

async function scrambleFrom(library: FamilyLibrary, eventId: string): Promise<Alg> {
  const [type, length] = scrambleTypes.get(eventId)!;
  await library.load(type);
  const text = library.getScramble(type, length).trim();
  return Alg.fromString(eventId === 'kilominx' ? toVortalNotation(text) : text);
}

function checkEvent(eventId: string): void {
  if (!scrambleTypes.has(eventId)) throw new Error(`unsupported event: ${eventId}`);
}

export async function zendroRandomScrambleForEvent(eventId: string): Promise<Alg> {
  checkEvent(eventId);
  shared ??= createFamilyLibrary();
  return scrambleFrom(shared, eventId);
}

/**
 * The same seed, salts and event always give the same scramble.
 *
 * Each is drawn from a library of its own: whoever knows the seed must not learn what the shared one draws next.
 */
export async function zendroDeriveScrambleForEvent(
  seed: string,
  salts: readonly string[],
  eventId: string,
): Promise<Alg> {
  if (salts.some((salt) => salt.includes('/'))) throw new Error('Derivation salts cannot contain slashes.');
  checkEvent(eventId);
  const library = createFamilyLibrary();
  library.setSeed([eventId, ...salts, seed].join('/'));
  return scrambleFrom(library, eventId);
}

/** A solution of the pattern that uses only the generator moves. */
export async function zendroSolve(
  definition: KPuzzleDefinition,
  pattern: KPattern,
  options: GeneralSearchOptions,
): Promise<Alg> {
  return searchSolution(definition, pattern.patternData, options);
}
