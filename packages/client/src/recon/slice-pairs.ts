/**
 * A smart cube senses its outer faces only: a slice turn arrives as two opposite face turns, and takes the centres
 * with it. From the turns alone, pairs are believed to be slices only where together they bring the centres home.
 */
import type { CubeFace } from '../base/cube-colors.ts';
import { type FaceDestinations, faceMapForRotation, invertTurnToken } from '../puzzles/cube/remap-moves.ts';
import type { NetTurn } from './net-turns.ts';

/** The turns `a` and `b`, in either order, are the slice and then the rotation. */
export const SLICE_PAIRS = [
  { slice: 'M', a: 'R', b: "L'", rotation: 'x' },
  { slice: "M'", a: "R'", b: 'L', rotation: "x'" },
  { slice: 'M2', a: 'R2', b: "L2'", rotation: 'x2' },
  { slice: "M2'", a: "R2'", b: 'L2', rotation: "x2'" },
  { slice: 'E', a: 'U', b: "D'", rotation: 'y' },
  { slice: "E'", a: "U'", b: 'D', rotation: "y'" },
  { slice: 'E2', a: 'U2', b: "D2'", rotation: 'y2' },
  { slice: "E2'", a: "U2'", b: 'D2', rotation: "y2'" },
  { slice: 'S', a: "F'", b: 'B', rotation: "z'" },
  { slice: "S'", a: 'F', b: "B'", rotation: 'z' },
  { slice: 'S2', a: "F2'", b: 'B2', rotation: "z2'" },
  { slice: "S2'", a: 'F2', b: "B2'", rotation: 'z2' },
] as const;

export interface SliceReading {
  readonly slice: string;
  readonly rotation: string;
}

const readings: ReadonlyMap<string, SliceReading> = new Map(
  SLICE_PAIRS.flatMap(({ slice, a, b, rotation }) =>
    [`${a} ${b}`, `${b} ${a}`].map((turns) => [turns, { slice, rotation }] as const),
  ),
);

/** By the two turns with a blank between them, in either order. */
export const slicePairMap = (): ReadonlyMap<string, SliceReading> => readings;

/** The two turns, and the rotation after them, that make up a slice. */
export function sliceToPair(token: string): { a: string; b: string; rotation: string } | undefined {
  const pair = SLICE_PAIRS.find(({ slice }) => slice === token);
  return pair && { a: pair.a, b: pair.b, rotation: invertTurnToken(pair.rotation) };
}

/** Where each pair of turns takes the centres. */
const centreMoves = new Map(Array.from(readings, ([turns, { rotation }]) => [turns, faceMapForRotation(rotation)]));

/** An orientation lists where each of these centres has got to. */
const HOME = 'UDFBRL';

const rotated = (orientation: string, faces: FaceDestinations): string =>
  orientation.replace(/./g, (place) => faces[place as CubeFace]);

/** The most pairs that can be read as slices, no turn used twice, so that the centres end where they began. */
export function countSliceMerges(turns: readonly NetTurn[]): number {
  // The most merges that lead to each orientation: before the previous turn, and before this one.
  let earlier: ReadonlyMap<string, number> = new Map([[HOME, 0]]);
  let latest = earlier;
  for (let index = 1; index < turns.length; index++) {
    const faces = centreMoves.get(`${turns[index - 1]!.m} ${turns[index]!.m}`);
    const beforePair = earlier;
    earlier = latest;
    if (!faces) continue;
    const reached = new Map(latest);
    for (const [orientation, merges] of beforePair) {
      const next = rotated(orientation, faces);
      reached.set(next, Math.max(reached.get(next) ?? 0, merges + 1));
    }
    latest = reached;
  }
  return latest.get(HOME)!;
}
