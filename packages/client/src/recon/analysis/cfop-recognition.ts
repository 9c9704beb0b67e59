/**
 * How far a 3x3x3 is on the way of CFOP, whichever colour its cross has and however it is held.
 *
 * The cube is first turned so that its centres are home: then a piece is solved when its stickers are those of the
 * solved cube, and every question is a list of facelets.
 */

import { CORNER_FACELETS, EDGE_FACELETS, SOLVED_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import type { CubeFace } from '../../base/cube-colors.ts';
import { type FaceletCube, type FaceletString, toFaceletString } from '../../puzzles/cube/facelet-cube.ts';
import { faceMapForRotation } from '../../puzzles/cube/remap-moves.ts';
import { applyMoveText } from '../../puzzles/cube/solve-stages.ts';
import { applyFaceletMove } from '../../puzzles/steps/facelet-moves.ts';
import type { SlotId } from '../steps/f2l-slots.ts';

/** "pscross" is a cross one turn from its place; "f2l" and "oll" are named for what is done. */
export type CfopStage = 'none' | 'pscross' | 'cross' | 'xcross' | 'xxcross' | 'xxxcross' | 'f2l' | 'oll' | 'solved';

export interface CfopRecognition {
  readonly stage: CfopStage;
  /** D when the cube does not tell and the caller did not. */
  readonly crossFaceHome: CubeFace;
  readonly crossColor: { readonly name: string; readonly letter: string };
  /** Named as in `canonicalPattern`. */
  readonly solvedSlots: readonly SlotId[];
  /** For each of them a text that names its two pieces, the same whichever way the cube is held. */
  readonly solvedPairs: readonly string[];
  /** The cube with its cross on D. */
  readonly canonicalPattern: FaceletCube;
}

/** In the order in which they win a tie: each face, its colour, and the rotation that takes it to D. */
const FACES = [
  ['U', 'White', 'x2'],
  ['R', 'Red', 'z'],
  ['F', 'Green', "x'"],
  ['L', 'Orange', "z'"],
  ['B', 'Blue', 'x'],
  ['D', 'Yellow', ''],
] as const;

export const SLOTS: readonly SlotId[] = ['FR', 'FL', 'BL', 'BR'];
const SLOT_SIDES = { FR: ['R', 'F'], FL: ['L', 'F'], BR: ['B', 'R'], BL: ['B', 'L'] } as const;
const STAGES_BY_SLOT_COUNT = ['cross', 'xcross', 'xxcross', 'xxxcross', 'f2l'] as const;
const CENTER = 4;

const facesOf = (piece: readonly number[]) => piece.map((facelet) => SOLVED_FACELETS[facelet] as CubeFace);

const crosses = lazy(() =>
  FACES.map(([face, name, rotation]) => {
    const places = faceMapForRotation(rotation);
    const pieceAt = (pieces: readonly (readonly number[])[], place: string) =>
      pieces.find((piece) => facesOf(piece).every((own) => place.includes(places[own])))!;
    const slots = SLOTS.map((slot) => {
      const facelets = [...pieceAt(CORNER_FACELETS, `D${slot}`), ...pieceAt(EDGE_FACELETS, slot)];
      return { slot, facelets, pair: facesOf(facelets).join('') };
    });
    const edges = EDGE_FACELETS.filter((edge) => facesOf(edge).includes(face)).flat();
    return { face, color: { name, letter: name[0]! }, rotation, edges, slots };
  }),
);

/** By the centres that are on U and F. */
const standardisingRotations = lazy(() => {
  const rotations = ['', 'x', 'x2', "x'", 'z', "z'"].flatMap((up) => ['', 'y', 'y2', "y'"].map((y) => `${up} ${y}`));
  return new Map(
    rotations.map((rotation) => {
      const { U, F } = faceMapForRotation(rotation);
      return [U + F, rotation];
    }),
  );
});

const areHome = (state: FaceletString, facelets: readonly number[]): boolean =>
  facelets.every((facelet) => state[facelet] === SOLVED_FACELETS[facelet]);

const showTopColor = ({ U }: FaceletCube, cells: readonly number[]) => cells.every((cell) => U[cell] === U[CENTER]);

export const areTopEdgesOriented = (canonical: FaceletCube): boolean => showTopColor(canonical, [1, 3, 5, 7]);

export const isReached = (stage: CfopStage): boolean => stage !== 'none' && stage !== 'pscross';

/**
 * `crossFace` names the colour of the cross, where that is known. Otherwise it is the cross with the most pairs, which
 * can mislead: two pairs side by side and one more edge are also a cross with two pairs on the face between them.
 */
export function recognizeCfopStage(cube: FaceletCube, crossFace?: CubeFace): CfopRecognition {
  const standard = applyMoveText(cube, standardisingRotations().get(cube.U[CENTER]! + cube.F[CENTER]!)!);
  const state = toFaceletString(standard);
  const possible = crosses().filter(({ face }) => face === (crossFace ?? face));
  const assumed = possible.at(-1)!;
  const seen = (stage: CfopStage, cross = assumed, slots: typeof assumed.slots = []): CfopRecognition => ({
    stage,
    crossFaceHome: cross.face,
    crossColor: cross.color,
    solvedSlots: slots.map(({ slot }) => slot),
    solvedPairs: slots.map(({ pair }) => pair),
    canonicalPattern: applyMoveText(standard, cross.rotation),
  });
  if (state === SOLVED_FACELETS) return seen('solved', assumed, assumed.slots);

  const [best] = possible
    .filter(({ edges }) => areHome(state, edges))
    .map((cross) => ({ cross, slots: cross.slots.filter(({ facelets }) => areHome(state, facelets)) }))
    .sort((a, b) => b.slots.length - a.slots.length);
  if (best) {
    const found = seen(STAGES_BY_SLOT_COUNT[best.slots.length]!, best.cross, best.slots);
    const isOriented = found.stage === 'f2l' && showTopColor(found.canonicalPattern, [0, 1, 2, 3, 5, 6, 7, 8]);
    return isOriented ? { ...found, stage: 'oll' } : found;
  }

  const offset = possible.find(
    ({ face, edges }) =>
      standard[face][1] === face && [..." 2'"].some((amount) => areHome(applyFaceletMove(state, face + amount), edges)),
  );
  return offset ? seen('pscross', offset) : seen('none');
}

/** The colours of the pair that belongs in the slot, such as "RG". */
export const pairName = (canonical: FaceletCube, slot: SlotId): string =>
  SLOT_SIDES[slot].map((side) => FACES.find(([face]) => face === canonical[side][CENTER])![1][0]).join('');
