/**
 * The 54 moves that a solution may be written in, three for each family.
 *
 * The search keeps the centres still. A wide turn, slice or rotation is then at most two face turns and a change of
 * grip: one of the 24 frames, which says what face a later letter means.
 */
import { AMOUNTS, FACES, type Frame, followedBy, frameOf, inverseOf, range, readTurns, turnIn } from './cube.ts';
import { NO_TURN } from './depth-table.ts';
import { bytesAt, kernel, lazy } from './kernel.ts';

/** Letter, axis, and one clockwise quarter as face turns and a rotation. */
const FAMILIES = [
  ['U', 'y', 'U', ''],
  ['D', 'y', 'D', ''],
  ['L', 'x', 'L', ''],
  ['R', 'x', 'R', ''],
  ['F', 'z', 'F', ''],
  ['B', 'z', 'B', ''],
  ['u', 'y', 'D', 'y'],
  ['d', 'y', 'U', "y'"],
  ['l', 'x', 'R', "x'"],
  ['r', 'x', 'L', 'x'],
  ['f', 'z', 'B', 'z'],
  ['b', 'z', 'F', "z'"],
  ['M', 'x', "R L'", "x'"],
  ['E', 'y', "U D'", "y'"],
  ['S', 'z', "F' B", 'z'],
  ['x', 'x', '', 'x'],
  ['y', 'y', '', 'y'],
  ['z', 'z', '', 'z'],
] as const;

export const MOVES = FAMILIES.flatMap(([letter, axis, turns, rotation], family) =>
  AMOUNTS.map((suffix, amount) => ({
    name: letter + suffix,
    family,
    axis,
    turns: readTurns(turns).map((turn) => (turn % 3 === 0 ? turn + amount : turn - amount)),
    rotation: frameOf(`${rotation} `.repeat(amount + 1)),
  })),
);

export const setOfMoves = (moves: readonly number[]): bigint =>
  moves.reduce((set, move) => set | (1n << BigInt(move)), 0n);

export const FACE_TURNS = setOfMoves(range(18));
export const SLICES = setOfMoves(range(9)) << 36n;
const ROTATIONS = setOfMoves(range(9)) << 45n;

const grips = new Set<Frame>([FACES]);
for (const grip of grips) for (const { rotation } of MOVES) grips.add(followedBy(grip, rotation));
const GRIPS = [...grips];

/** A step is finished with its bottom face down, facing any way. */
const END_GRIPS = GRIPS.reduce((set, grip, index) => (grip[1] === 'D' ? set | (1 << index) : set), 0);

const teachKernel = lazy(() => {
  const steps = bytesAt(kernel().STEPS.value, 24 * 256);
  const followers = new BigUint64Array(kernel().memory.buffer, kernel().FOLLOWERS.value, 2 * MOVES.length);
  MOVES.forEach(({ family, axis, turns, rotation }, move) => {
    followers[2 * move] = setOfMoves(range(54).filter((next) => MOVES[next]!.axis !== axis));
    // Moves about one axis commute: only one order of them is searched.
    followers[2 * move + 1] = setOfMoves(
      range(54).filter((next) => MOVES[next]!.axis === axis && MOVES[next]!.family > family),
    );
    GRIPS.forEach((grip, index) => {
      const [first = NO_TURN, second = NO_TURN] = turns.map((turn) => turnIn(inverseOf(grip), turn));
      steps.set([first, second, GRIPS.indexOf(followedBy(grip, rotation))], index * 256 + move * 4);
    });
  });
  return true;
});

export function allowMoves(moves: bigint, maxRotations: number): void {
  teachKernel();
  kernel().setMoves(moves, ROTATIONS, maxRotations, END_GRIPS);
}

/** What moves do to a cube whose centres stay still, and whether they leave its bottom down. */
export function asFaceTurns(moves: readonly number[]): { turns: number[]; bottomDown: boolean } {
  let grip = FACES;
  const turns = moves.flatMap((move) => {
    if (move < 18 && grip === FACES) return move;
    const back = inverseOf(grip);
    grip = followedBy(grip, MOVES[move]!.rotation);
    return MOVES[move]!.turns.map((turn) => turnIn(back, turn));
  });
  return { turns, bottomDown: grip[1] === 'D' };
}
