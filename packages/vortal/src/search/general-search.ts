/** Finds the fewest moves that solve any puzzle, breadth first from the pattern and from solved until the two meet. */
import { KPuzzle, type KTransformation } from '../model/kpuzzle.ts';
import type { KPatternData, KPuzzleDefinition } from '../model/puzzle-definition.ts';
import { Alg, Move } from '../notation/alg.ts';

export interface GeneralSearchOptions {
  /** The moves that the solution may use, in any amount. */
  generatorMoves: readonly string[];
}

/** More positions than this would fill the memory of a phone. */
const MAX_POSITIONS = 4_000_000;

/** A pattern as one number a place: its piece and how that is twisted. */
type Position = Uint16Array;

interface Turn {
  move: Move;
  /** The same move's other amount that undoes it. */
  inverse: number;
  source: readonly number[];
  delta: readonly number[];
}

interface Side {
  /** The turn that was made last on the way to each position. */
  turns: Map<string, number>;
  frontier: Position[];
}

const keyOf = (position: Position) => String.fromCharCode(...position);

/** Every amount of every generator move, until it repeats. */
function turnsOf(puzzle: KPuzzle, generatorMoves: readonly string[]): Turn[] {
  const turns: Turn[] = [];
  for (const text of generatorMoves) {
    const move = new Move(text);
    const once = puzzle.moveToTransformation(move);
    const order = once.repetitionOrder();
    const first = turns.length;
    let transformation = once;
    for (let times = 1; times < order; times++) {
      const amount = move.amount * (times * 2 > order ? times - order : times);
      turns.push({
        move: move.modified({ amount }),
        inverse: first + order - times - 1,
        ...flatten(puzzle, transformation),
      });
      transformation = transformation.applyTransformation(once);
    }
  }
  return turns;
}

function flatten(puzzle: KPuzzle, { transformationData }: KTransformation) {
  const source: number[] = [];
  const delta: number[] = [];
  for (const { orbitName } of puzzle.definition.orbits) {
    const start = source.length;
    const { permutation, orientationDelta } = transformationData[orbitName]!;
    source.push(...permutation.map((from) => start + from));
    delta.push(...orientationDelta);
  }
  return { source, delta };
}

export function searchSolution(
  definition: KPuzzleDefinition,
  pattern: KPatternData,
  { generatorMoves }: GeneralSearchOptions,
): Alg {
  const turns = turnsOf(new KPuzzle(definition), generatorMoves);

  // A place's number stands for its piece, the modulus of that piece's twist, and the twist.
  const numbers = new Map<string, number>();
  const twisted: number[][] = [];
  const numberOf = (orbit: number, piece: number, modulus: number, twist: number): number => {
    const name = [orbit, piece, modulus, twist].join();
    const known = numbers.get(name);
    if (known !== undefined) return known;
    const number = numbers.size;
    numbers.set(name, number);
    const { numOrientations } = definition.orbits[orbit]!;
    twisted[number] = [];
    for (let delta = 0; delta < numOrientations; delta++) {
      twisted[number][delta] = numberOf(orbit, piece, modulus, (twist + delta) % modulus);
    }
    return number;
  };
  const positionOf = (data: KPatternData): Position =>
    Uint16Array.from(
      definition.orbits.flatMap(({ orbitName, numOrientations }, orbit) => {
        const { pieces, orientation, orientationMod } = data[orbitName]!;
        return pieces.map((piece, i) =>
          numberOf(orbit, piece, orientationMod?.[i] || numOrientations, orientation[i]!),
        );
      }),
    );
  const after = (position: Position, { source, delta }: Turn): Position => {
    const next = new Uint16Array(position.length);
    for (let i = 0; i < next.length; i++) next[i] = twisted[position[source[i]!]!]![delta[i]!]!;
    return next;
  };

  const sideFrom = (data: KPatternData): Side => {
    const position = positionOf(data);
    return { turns: new Map([[keyOf(position), -1]]), frontier: [position] };
  };
  const start = sideFrom(pattern);
  const solved = sideFrom(definition.defaultPattern);

  /** The turns from a side's beginning to a position, last one first. */
  const wayBack = ({ turns: made }: Side, from: Position): number[] => {
    const way: number[] = [];
    for (let position = from, turn = made.get(keyOf(from))!; turn >= 0; turn = made.get(keyOf(position))!) {
      way.push(turn);
      position = after(position, turns[turns[turn]!.inverse]!);
    }
    return way;
  };
  const solutionThrough = (meeting: Position) =>
    new Alg(
      [...wayBack(start, meeting).reverse(), ...wayBack(solved, meeting).map((turn) => turns[turn]!.inverse)].map(
        (turn) => turns[turn]!.move,
      ),
    );

  if (solved.turns.has(keyOf(start.frontier[0]!))) return new Alg();
  while (start.frontier.length > 0 && solved.frontier.length > 0) {
    const [side, other] = start.frontier.length <= solved.frontier.length ? [start, solved] : [solved, start];
    const { frontier } = side;
    side.frontier = [];
    for (const position of frontier) {
      for (const [index, turn] of turns.entries()) {
        const next = after(position, turn);
        const key = keyOf(next);
        if (side.turns.has(key)) continue;
        side.turns.set(key, index);
        if (other.turns.has(key)) return solutionThrough(next);
        side.frontier.push(next);
      }
      if (start.turns.size + solved.turns.size > MAX_POSITIONS)
        throw new Error('The solution is too long to be found.');
    }
  }
  throw new Error('These moves cannot solve the pattern.');
}
