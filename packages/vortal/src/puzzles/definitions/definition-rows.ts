/** Builds a puzzle definition from rows that say only what each move changes. */
import type { KOrbitPatternData, KOrbitTransformationData, KPuzzleDefinition } from '../../model/puzzle-definition.ts';
import { identityOrbitData } from '../../model/transformation-data.ts';

export const upTo = (count: number): number[] => Array.from({ length: count }, (_, i) => i);

const numbersOf = (row: string) => row.split(' ').map(Number);

export function solvedOrbit(numPieces: number): KOrbitPatternData {
  const { permutation, orientationDelta } = identityOrbitData(numPieces);
  return { pieces: permutation, orientation: orientationDelta };
}

/** Reads "1 2 0 / 0 1 2": for every position the one its piece comes from, then the twist added to that piece. */
export function orbitMove(row: string): KOrbitTransformationData {
  const [permutation, orientationDelta] = row.split(' / ');
  return { permutation: numbersOf(permutation!), orientationDelta: numbersOf(orientationDelta!) };
}

/** A row as `orbitMove` reads it, or its halves; a half that is left out changes nothing. */
type OrbitChange = string | Partial<KOrbitTransformationData>;

interface DefinitionRows {
  name: string;
  orbits: Record<string, [numPieces: number, numOrientations: number]>;
  /** An orbit that a move does not name stays as it is. */
  moves: Record<string, Record<string, OrbitChange>>;
  derivedMoves?: Record<string, string>;
}

export function definitionFromRows({ orbits, moves, ...rest }: DefinitionRows): KPuzzleDefinition {
  const byOrbit = <T>(value: (orbitName: string, numPieces: number) => T) =>
    Object.fromEntries(Object.entries(orbits).map(([name, [numPieces]]) => [name, value(name, numPieces)]));
  const wholeMove = (changes: Record<string, OrbitChange>) =>
    byOrbit((orbitName, numPieces) => {
      const change = changes[orbitName];
      if (typeof change === 'string') return orbitMove(change);
      return { ...identityOrbitData(numPieces), ...change };
    });
  return {
    ...rest,
    orbits: Object.entries(orbits).map(([orbitName, [numPieces, numOrientations]]) => ({
      orbitName,
      numPieces,
      numOrientations,
    })),
    defaultPattern: byOrbit((_, numPieces) => solvedOrbit(numPieces)),
    moves: Object.fromEntries(Object.entries(moves).map(([name, changes]) => [name, wholeMove(changes)])),
  };
}

/** Each position of a cycle receives the piece of the next. */
export function permutationFromCycles(numPieces: number, cycles: readonly (readonly number[])[]): number[] {
  const permutation = upTo(numPieces);
  for (const cycle of cycles) {
    for (const [i, position] of cycle.entries()) permutation[position] = cycle[(i + 1) % cycle.length]!;
  }
  return permutation;
}
