/** Rotations in a solution: gathering them at its front, and doing the same solve from another grip. */
import type { CubeFace } from '../../base/cube-colors.ts';
import {
  type FaceMap,
  faceMapAfterRotations,
  type RotationAxis,
  rotateFaceMap,
  startingFaceMap,
} from '../../puzzles/cube/face-map.ts';
import { splitOffRotation } from '../../puzzles/notation/rotation-free.ts';

/** A turn named by the face of the starting frame that it turns, or that a slice follows. */
interface RecordedTurn {
  readonly face: CubeFace;
  readonly quarters: number;
  readonly isSlice: boolean;
}

const FACES = Object.keys(startingFaceMap) as CubeFace[];
const SUFFIXES = ['', '', '2', "'"];
const ROTATIONS = [...'xyz'].flatMap((axis) => [axis, `${axis}2`, `${axis}'`]);
const SLICE_FOLLOWS: Readonly<Record<string, CubeFace>> = { M: 'L', E: 'D', S: 'F' };
const SLICE_BESIDE = { L: ['M', 1], R: ['M', -1], D: ['E', 1], U: ['E', -1], F: ['S', 1], B: ['S', -1] } as const;
/** A wide turn is a rotation and a turn of the opposite face. */
const WIDE_TURNS: Readonly<Record<string, readonly [RotationAxis, sense: 1 | -1, opposite: CubeFace]>> = {
  r: ['x', 1, 'L'],
  l: ['x', -1, 'R'],
  u: ['y', 1, 'D'],
  d: ['y', -1, 'U'],
  f: ['z', 1, 'B'],
  b: ['z', -1, 'F'],
};

/** The grips by their quarter turns. */
export const GRIP_ROTATIONS = ['', 'y', 'y2', "y'"] as const;

const tokensOf = (text: string): string[] => text.match(/\S+/g) ?? [];

/** Adds the token's turn, if it has one, and answers how the cube is held after it. */
function recordMoveToken(token: string, faces: FaceMap, turns: RecordedTurn[]): FaceMap {
  const letter = token.charAt(0);
  const lower = letter.toLowerCase();
  const quarters = token.includes('2') ? 2 : token.includes("'") ? 3 : 1;
  if (/[xyz]/.test(lower)) return rotateFaceMap(faces, lower as RotationAxis, quarters);
  if (letter === lower || token[1] === 'w') {
    if (!WIDE_TURNS[lower]) return faces;
    const [axis, sense, opposite] = WIDE_TURNS[lower];
    turns.push({ face: faces[opposite], quarters, isSlice: false });
    return rotateFaceMap(faces, axis, sense * quarters);
  }
  const face = faces[SLICE_FOLLOWS[letter] ?? (letter as CubeFace)];
  if (face) turns.push({ face, quarters, isSlice: letter in SLICE_FOLLOWS });
  return faces;
}

const PREFIXES = [
  [],
  ...ROTATIONS.map((only) => [only]),
  ...ROTATIONS.flatMap((first) => ROTATIONS.filter((next) => next[0] !== first[0]).map((next) => [first, next])),
].map((tokens) => ({ tokens, faces: faceMapAfterRotations(tokens.join(' ')) }));

const rotationPrefixFor = ({ U, F }: FaceMap): string[] =>
  PREFIXES.find(({ faces }) => faces.U === U && faces.F === F)!.tokens;

/** Wide turns, slices and rotations leave the centres elsewhere: this brings them to where every solution starts. */
export function rotationBackAfter(scramble: string): string {
  const held = splitOffRotation(scramble)?.faces ?? startingFaceMap;
  return PREFIXES.find(({ faces }) => held[faces.U] === 'U' && held[faces.F] === 'F')!.tokens.join(' ');
}

/** The same moves as at most two rotations, then face and slice turns. */
export function hoistRotations(tokens: readonly string[]): string[] {
  const turns: RecordedTurn[] = [];
  const faces = tokens.reduce((held, token) => recordMoveToken(token, held, turns), startingFaceMap);
  const written = turns.map(({ face, quarters, isSlice }) => {
    const position = FACES.find((place) => faces[place] === face)!;
    const [letter, sense] = isSlice ? SLICE_BESIDE[position] : [position, 1];
    return letter + SUFFIXES[(sense * quarters) & 3];
  });
  return [...rotationPrefixFor(faces), ...written];
}

export function splitLeadRotations(text: string): { lead: string; body: string } {
  const tokens = tokensOf(text);
  const firstTurn = tokens.findIndex((token) => !ROTATIONS.includes(token));
  const lead = tokens.splice(0, firstTurn < 0 ? tokens.length : firstTurn);
  return { lead: lead.join(' '), body: tokens.join(' ') };
}

/** Rotations count only after the first turn. */
export const countSolutionMoves = (text: string): number => tokensOf(splitLeadRotations(text).body).length;

/** The same solve after a turn of the cube by so many quarters of y, which follows the solution's own lead. */
export function preRotateSolution(text: string, quarters: number): string {
  const grip = GRIP_ROTATIONS[quarters & 3]!;
  const { lead, body } = splitLeadRotations(text);
  if (!grip || !body) return text.trim();
  const regripped = hoistRotations([GRIP_ROTATIONS[-quarters & 3]!, ...tokensOf(body), grip]);
  return [...tokensOf(lead), grip, ...regripped].join(' ');
}

/** The grip that suits the hands: the most turns of R and L, then F rather than B, then R rather than L. */
export function chooseGripRotation(text: string): number {
  const grips = GRIP_ROTATIONS.map((_, quarters) => {
    const turns = tokensOf(splitLeadRotations(preRotateSolution(text, quarters)).body);
    const count = (face: CubeFace) => turns.filter((turn) => turn[0] === face).length;
    return { quarters, sides: count('R') + count('L'), front: count('F') - count('B'), right: count('R') - count('L') };
  });
  return grips.sort((a, b) => b.sides - a.sides || b.front - a.front || b.right - a.right)[0]!.quarters;
}
