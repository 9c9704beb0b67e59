/**
 * The arithmetic of transformations and patterns, orbit by orbit.
 *
 * Data is never changed once built, so that an orbit that a step leaves alone is passed on instead of copied.
 */
import type { KPuzzle } from './kpuzzle.ts';
import type {
  KOrbitDefinition,
  KOrbitPatternData,
  KOrbitTransformationData,
  KPatternData,
  KPuzzleDefinition,
  KTransformationData,
} from './puzzle-definition.ts';

/**
 * Holds one entry for each piece count asked for so far. isIdentityOrbitData recognizes these
 * objects by reference, so writing into one would leave a changed orbit still counting as the
 * identity, for each holder of it.
 */
const identityOrbits = new Map<number, KOrbitTransformationData>();

/** One identity for each piece count, shared by all puzzles. */
export function identityOrbitData(numPieces: number): KOrbitTransformationData {
  let identity = identityOrbits.get(numPieces);
  if (!identity) {
    identity = {
      permutation: Array.from({ length: numPieces }, (_, i) => i),
      orientationDelta: new Array<number>(numPieces).fill(0),
    };
    identityOrbits.set(numPieces, identity);
  }
  return identity;
}

/**
 * Where numOrientations is 1 the deltas are not looked at, so whatever they hold, the permutation
 * alone decides. Elsewhere a delta must already be reduced: 3 in an orbit of 3 orientations is not
 * taken for 0.
 */
export function isIdentityOrbitData(numOrientations: number, data: KOrbitTransformationData): boolean {
  const { permutation, orientationDelta } = data;
  // The shared object is known without a walk. An identity that was computed, such as a move
  // followed by its inverse, is a different object and goes through the loop.
  if (identityOrbits.get(permutation.length) === data) return true;
  for (let i = 0; i < permutation.length; i++) {
    if (permutation[i] !== i || (numOrientations > 1 && orientationDelta[i] !== 0)) return false;
  }
  return true;
}

/**
 * The definition decides which orbits the result has, so an orbit that only the data knows is left
 * out.
 */
function mapOrbits<T>(definition: KPuzzleDefinition, dataOf: (orbit: KOrbitDefinition) => T): Record<string, T> {
  const result: Record<string, T> = {};
  for (const orbit of definition.orbits) result[orbit.orbitName] = dataOf(orbit);
  return result;
}

export function identityTransformationData(definition: KPuzzleDefinition): KTransformationData {
  return mapOrbits(definition, (orbit) => identityOrbitData(orbit.numPieces));
}

/** The first, then the second. */
export function combineTransformationData(
  definition: KPuzzleDefinition,
  first: KTransformationData,
  second: KTransformationData,
): KTransformationData {
  return mapOrbits(definition, ({ orbitName, numOrientations }) =>
    combineOrbits(numOrientations, first[orbitName]!, second[orbitName]!),
  );
}

/**
 * `permutation[i]` names the place that the piece now at `i` came from, so the second permutation
 * is looked up before the first. With first [1, 2, 0] and second [1, 0, 2], place 0 takes from
 * place 1, which the first step filled from place 2; the whole result is [2, 1, 0].
 */
function combineOrbits(
  numOrientations: number,
  first: KOrbitTransformationData,
  second: KOrbitTransformationData,
): KOrbitTransformationData {
  if (isIdentityOrbitData(numOrientations, second)) return first;
  if (isIdentityOrbitData(numOrientations, first)) return second;
  const numPieces = second.permutation.length;
  const permutation = new Array<number>(numPieces);
  for (let i = 0; i < numPieces; i++) permutation[i] = first.permutation[second.permutation[i]!]!;
  // With a single orientation the deltas carry no meaning, so the first list is passed on to save
  // building a new one.
  if (numOrientations === 1) return { permutation, orientationDelta: first.orientationDelta };
  const orientationDelta = new Array<number>(numPieces);
  for (let i = 0; i < numPieces; i++) {
    // The first step's delta is stored under the place where the piece stood between the two
    // steps, which is `second.permutation[i]`, not `i`. Deltas 2 and 2 of 3 orientations give 4 %
    // 3 = 1.
    const twist = first.orientationDelta[second.permutation[i]!]! + second.orientationDelta[i]!;
    orientationDelta[i] = twist % numOrientations;
  }
  return { permutation, orientationDelta };
}

export function applyTransformationToPatternData(
  definition: KPuzzleDefinition,
  pattern: KPatternData,
  transformation: KTransformationData,
): KPatternData {
  return mapOrbits(definition, ({ orbitName, numOrientations }) =>
    transformOrbit(numOrientations, pattern[orbitName]!, transformation[orbitName]!),
  );
}

function transformOrbit(
  numOrientations: number,
  pattern: KOrbitPatternData,
  transformation: KOrbitTransformationData,
): KOrbitPatternData {
  if (isIdentityOrbitData(numOrientations, transformation)) return pattern;
  const { permutation, orientationDelta } = transformation;
  const { orientationMod } = pattern;
  // Same reading as in combineOrbits: each place looks up where its piece comes from.
  const pieces = permutation.map((from) => pattern.pieces[from]!);
  if (numOrientations === 1) return { pieces, orientation: pattern.orientation };
  const orientation = permutation.map((from, i) => {
    const twist = pattern.orientation[from]! + orientationDelta[i]!;
    // A piece may have a modulus of its own, read at `from` because it belongs to the piece and
    // not to the place. An entry of 0 falls back to numOrientations; `??` would let the 0 through
    // and make the result NaN.
    return twist % (orientationMod?.[from] || numOrientations);
  });
  if (!orientationMod) return { pieces, orientation };
  // The moduli travel with their pieces. A missing entry becomes 0, which the line above treats
  // alike.
  return { pieces, orientation, orientationMod: permutation.map((from) => orientationMod[from] ?? 0) };
}

export function invertTransformationData(puzzle: KPuzzle, data: KTransformationData): KTransformationData {
  return mapOrbits(puzzle.definition, ({ orbitName, numOrientations }) => {
    const orbit = data[orbitName]!;
    if (isIdentityOrbitData(numOrientations, orbit)) return orbit;
    const permutation = new Array<number>(orbit.permutation.length);
    const orientationDelta = new Array<number>(orbit.permutation.length);
    // The piece at `i` came from `from`, so the inverse fills `from` out of `i` and takes the
    // twist back. Of 3 orientations, delta 1 becomes 2, and the outer remainder turns 3 - 0 back
    // into 0.
    orbit.permutation.forEach((from, i) => {
      permutation[from] = i;
      orientationDelta[from] = (numOrientations - orbit.orientationDelta[i]!) % numOrientations;
    });
    return { permutation, orientationDelta: numOrientations === 1 ? orbit.orientationDelta : orientationDelta };
  });
}

/**
 * Squares its way up, so the number of combinations grows with the logarithm of the amount. For 5
 * it builds 2, doubles that to 4 and adds the data once more. A negative amount repeats the
 * inverse. The amount must be a whole number.
 */
export function repeatTransformationData(
  puzzle: KPuzzle,
  data: KTransformationData,
  amount: number,
): KTransformationData {
  if (amount === 1) return data;
  if (amount < 0) return repeatTransformationData(puzzle, invertTransformationData(puzzle, data), -amount);
  if (amount === 0) return identityTransformationData(puzzle.definition);
  const half = repeatTransformationData(puzzle, data, Math.floor(amount / 2));
  const twice = combineTransformationData(puzzle.definition, half, half);
  return amount % 2 === 0 ? twice : combineTransformationData(puzzle.definition, data, twice);
}

const greatestCommonDivisor = (a: number, b: number): number => (b === 0 ? a : greatestCommonDivisor(b, a % b));

/**
 * Dividing before multiplying keeps the intermediate value small: 4 and 6 give 4 / 2 * 6 = 12.
 */
export const leastCommonMultiple = (a: number, b: number): number => (a / greatestCommonDivisor(a, b)) * b;

/** How often the transformation must be done to return to the start. */
export function transformationRepetitionOrder(
  definition: KPuzzleDefinition,
  transformation: { readonly transformationData: KTransformationData },
): number {
  let order = 1;
  for (const { orbitName, numPieces, numOrientations } of definition.orbits) {
    const { permutation, orientationDelta } = transformation.transformationData[orbitName]!;
    const visited = new Array<boolean>(numPieces).fill(false);
    for (let start = 0; start < numPieces; start++) {
      if (visited[start]) continue;
      let length = 0;
      let twist = 0;
      // Follows one cycle until it meets a visited place, adding up the twist a piece collects on
      // the way round.
      for (let i = start; !visited[i]; i = permutation[i]!) {
        visited[i] = true;
        length++;
        twist += orientationDelta[i]!;
      }
      // After `length` repetitions the pieces of the cycle are home but turned by `twist`. A cycle
      // of 3 with twist 1 of 3 orientations needs 3 * 3 = 9; with twist 3 the factor is 3 / 3 = 1.
      if (twist !== 0) length *= numOrientations / greatestCommonDivisor(numOrientations, Math.abs(twist));
      order = leastCommonMultiple(order, length);
    }
  }
  return order;
}

/**
 * Only as many entries as `a` has are compared, so both lists must have the same length.
 */
const areEqual = (a: readonly number[], b: readonly number[]) => a === b || a.every((value, i) => value === b[i]);

export function isTransformationDataIdentical(puzzle: KPuzzle, a: KTransformationData, b: KTransformationData) {
  return puzzle.definition.orbits.every(({ orbitName }) => {
    const [orbitA, orbitB] = [a[orbitName]!, b[orbitName]!];
    return (
      orbitA === orbitB ||
      (areEqual(orbitA.permutation, orbitB.permutation) && areEqual(orbitA.orientationDelta, orbitB.orientationDelta))
    );
  });
}

export function isPatternDataIdentical(puzzle: KPuzzle, a: KPatternData, b: KPatternData): boolean {
  return puzzle.definition.orbits.every(({ orbitName, numPieces }) => {
    const [orbitA, orbitB] = [a[orbitName]!, b[orbitName]!];
    if (orbitA === orbitB) return true;
    if (!areEqual(orbitA.pieces, orbitB.pieces) || !areEqual(orbitA.orientation, orbitB.orientation)) return false;
    const [modA, modB] = [orbitA.orientationMod, orbitB.orientationMod];
    // A missing list and a missing entry both count as 0, so a pattern without moduli equals one
    // whose moduli are all 0.
    for (let i = 0; i < numPieces; i++) if ((modA?.[i] ?? 0) !== (modB?.[i] ?? 0)) return false;
    return true;
  });
}
