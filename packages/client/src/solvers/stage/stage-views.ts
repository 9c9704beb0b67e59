/** The six views of a scramble, one for each face at the bottom, and the F2L slots as they lie in a view. */
import { type ColorLetter, type CubeFace, FACE_TO_COLOR_LETTER } from '../../base/cube-colors.ts';
import { faceMapAfterRotations } from '../../puzzles/cube/face-map.ts';

export const colorOfFace = (face: CubeFace): ColorLetter => FACE_TO_COLOR_LETTER[face];

/** In the engine's order. */
export const STAGE_VIEWS = ['', 'z2', "z'", 'z', "x'", 'x'].map((rotation) => {
  const face = faceMapAfterRotations(rotation).D;
  return { rotation, face, color: colorOfFace(face) };
});

/** In the engine's order, which is not that of the difficulty settings. */
export const SLOT_NAMES: readonly string[] = ['BL', 'BR', 'FR', 'FL'];
export const SLOTS: readonly number[] = [0, 1, 2, 3];
const SLOT_SIDES = ['BL', 'RB', 'FR', 'LF'];

/** The faces of the scramble that stand at each position of a view. */
const viewSideFaces = (view: number) => faceMapAfterRotations(STAGE_VIEWS[view]!.rotation);

export const slotFacesForView = (view: number | undefined, slot: number): CubeFace[] | undefined =>
  view === undefined ? undefined : [...SLOT_SIDES[slot]!].map((side) => viewSideFaces(view)[side as CubeFace]);

/** Every choice of so many slots, in lexicographic order. */
export const slotCombinations = (count: number, among = SLOTS): number[][] =>
  count === 0
    ? [[]]
    : among.flatMap((slot, at) => slotCombinations(count - 1, among.slice(at + 1)).map((rest) => [slot, ...rest]));

/** The slot that three others leave. */
export const slotComplement = (slots: readonly number[]): number | undefined =>
  slots.length === 3 ? SLOTS.find((slot) => !slots.includes(slot)) : undefined;

/** Of a solution's label, such as "FR BL", in its order. */
export const slotsOfLabel = (label: string): number[] =>
  label
    .split(/\s+/)
    .map((name) => SLOT_NAMES.indexOf(name))
    .filter((slot) => slot >= 0);
