/** The face-turning octahedron. Its pivots are all its state. */
import type { Object3D, Vector3 } from 'three';
import { SIZE, type Triple } from '../define.ts';
import { THIRD_TURN } from '../toolbox/corner-turn-model.ts';
import { buildCells, type Cell, type CutSolid, hasOneColorAFace, liveCenter } from '../toolbox/face-cells.ts';
import { faceColors } from '../toolbox/face-colors.ts';
import { type Direction, formatCornerMove, ownSlots, parseCornerMoves } from '../toolbox/move-words.ts';
import { nearestDirection, type PivotAnim, turnPivots } from '../toolbox/pivot-anims.ts';
import { unitVector } from '../toolbox/plane-solids.ts';
import { PuzzleModel, pivotsOf } from '../toolbox/puzzle-model.ts';
import { PuzzleTwister } from '../toolbox/puzzle-twister.ts';

interface FaceTurn {
  readonly face: number;
  /** -1 is clockwise, seen from outside the face. */
  readonly dir: Direction;
}

/** No text is read as one of these: they are handed over as they are, each with the word that the history gets. */
type StructuredMove = { readonly token: string } & (
  | (FaceTurn & { readonly kind: 'turn'; readonly layer: 'wide' | 'slice' | 'whole' })
  | { readonly kind: 'vertex-rotation'; readonly axis: Triple; readonly quarterTurns: number }
);

export type FtoMove = FaceTurn | StructuredMove;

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

/** Whether a layer holds what lies this far along its face's normal, the cuts being at 1 and -1. */
const LAYERS = {
  face: (height: number) => height > 1,
  wide: (height: number) => height > -1,
  slice: (height: number) => Math.abs(height) < 1,
  whole: () => true,
};

const heightOf = (cell: Cell, face: number): number => liveCenter(cell).dot(normals[face]!) / OCTAHEDRON.cutOffset;

const everySetOfFaces = ownSlots(256).map((mask) => ownSlots(8).filter((face) => mask & (1 << face)));

const parseFtoMoves = (text: string): FtoMove[] =>
  parseCornerMoves(text, /^([A-Z]+)('?)$/, names).map(({ corner, dir }) => ({ face: corner, dir }));

/** Undo can't read structured moves back from their words, so it keeps the moves themselves. */
class FtoTwister extends PuzzleTwister<FtoMove> {
  readonly movesByToken = new Map<string, StructuredMove>();
  private setUpBy: readonly FtoMove[] = [];

  override setupMoves(moves: readonly FtoMove[], text?: string): void {
    this.setUpBy = [...moves];
    super.setupMoves(moves, text);
  }

  protected override replayedMoves(): FtoMove[] {
    const since = this.cube.history.moves.flatMap((word) => this.movesByToken.get(word) ?? this.parse(word));
    return [...this.setUpBy, ...since];
  }
}

export class FtoModel extends PuzzleModel<FtoMove> {
  readonly puzzleType = 'fto';
  readonly twister: FtoTwister = new FtoTwister(this, parseFtoMoves);
  private readonly cells = this.hang(buildCells(OCTAHEDRON, everySetOfFaces));

  get complete(): boolean {
    return hasOneColorAFace(this.cells, normals);
  }

  /** The faces whose turn would move a pivot now; all of them for what no face turns. */
  capFacesOf(pivot: Object3D): number[] {
    const cell = this.cells.find((cell) => cell.pivot === pivot);
    const faces = ownSlots(8).filter((face) => cell && LAYERS.face(heightOf(cell, face)));
    return faces.length > 0 ? faces : ownSlots(8);
  }

  nearestFace(direction: Vector3): number {
    return nearestDirection(normals, direction);
  }

  beginMove(move: FtoMove): PivotAnim[] {
    if ('axis' in move) return turnPivots(this.pivots, unitVector(move.axis), (move.quarterTurns * Math.PI) / 2);
    const holds = LAYERS['layer' in move ? move.layer : 'face'];
    const turned = this.cells.filter((cell) => holds(heightOf(cell, move.face)));
    return turnPivots(pivotsOf(turned), normals[move.face]!, move.dir * THIRD_TURN);
  }

  setCarve(isCarved: boolean): void {
    this.hideTurnedBy(isCarved ? { face: 0, dir: 1 } : undefined);
  }

  protected moveToString(move: FtoMove): string {
    return 'token' in move ? move.token : formatCornerMove({ corner: move.face, dir: move.dir }, names);
  }

  protected override advanceState(move: FtoMove): void {
    if ('token' in move) this.twister.movesByToken.set(move.token, move);
  }
}
