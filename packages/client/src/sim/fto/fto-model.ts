/** The face-turning octahedron. Its pivots are all its state. */
import { SIZE, type Triple } from '../define.ts';
import { THIRD_TURN } from '../toolbox/corner-turn-model.ts';
import { buildCells, type CutSolid, hasOneColorAFace, liveCenter } from '../toolbox/face-cells.ts';
import { faceColors } from '../toolbox/face-colors.ts';
import { type Direction, formatCornerMove, ownSlots, parseCornerMoves } from '../toolbox/move-words.ts';
import { type PivotAnim, turnPivots } from '../toolbox/pivot-anims.ts';
import { unitVector } from '../toolbox/plane-solids.ts';
import { PuzzleModel, pivotsOf } from '../toolbox/puzzle-model.ts';
import { PuzzleTwister } from '../toolbox/puzzle-twister.ts';

export interface FtoMove {
  readonly face: number;
  /** -1 is clockwise, seen from outside the face. */
  readonly dir: Direction;
}

const [wide, deep] = [Math.sqrt(6), Math.SQRT2];
const FACES: Readonly<Record<string, Triple>> = {
  U: [0, 3, 0],
  F: [0, -1, 2 * deep],
  L: [-wide, 1, deep],
  R: [wide, 1, deep],
  B: [0, 1, -2 * deep],
  BL: [-wide, -1, -deep],
  BR: [wide, -1, -deep],
  D: [0, -3, 0],
};
const names = Object.keys(FACES);
const normals = Object.values(FACES).map(unitVector);

const OCTAHEDRON: CutSolid = {
  normals,
  colors: faceColors(8, names.with(names.indexOf('B'), 'BB')),
  faceOffset: 1.85 * SIZE,
  cutOffset: (1.85 * SIZE) / 3,
  stickerRounding: 0.085 * SIZE,
  stickerInset: 0.035 * SIZE,
};

const everySetOfFaces = ownSlots(256).map((mask) => ownSlots(8).filter((face) => mask & (1 << face)));

const parseFtoMoves = (text: string): FtoMove[] =>
  parseCornerMoves(text, /^([A-Z]+)('?)$/, names).map(({ corner, dir }) => ({ face: corner, dir }));

const formatFtoMove = ({ face, dir }: FtoMove): string => formatCornerMove({ corner: face, dir }, names);

export class FtoModel extends PuzzleModel<FtoMove> {
  readonly puzzleType = 'fto';
  readonly twister: PuzzleTwister<FtoMove> = new PuzzleTwister(this, parseFtoMoves);
  private readonly cells = this.hang(buildCells(OCTAHEDRON, everySetOfFaces));

  get complete(): boolean {
    return hasOneColorAFace(this.cells, normals);
  }

  beginMove({ face, dir }: FtoMove): PivotAnim[] {
    const axis = normals[face]!;
    const turned = this.cells.filter((cell) => liveCenter(cell).dot(axis) > OCTAHEDRON.cutOffset);
    return turnPivots(pivotsOf(turned), axis, dir * THIRD_TURN);
  }

  setCarve(isCarved: boolean): void {
    this.hideTurnedBy(isCarved ? { face: 0, dir: 1 } : undefined);
  }

  protected moveToString = formatFtoMove;
}
