/**
 * The megaminx. The moves of its scrambles carry the centres about, which tables of corners and edges can't follow: what
 * a move turns is read from where the pieces are, and after such a move so is whether the puzzle is solved.
 */
import { MathUtils, Vector3 } from 'three';
import { SIZE } from '../define.ts';
import { buildCells, type CutSolid, hasOneColorAFace, liveCenter } from '../toolbox/face-cells.ts';
import { faceColors } from '../toolbox/face-colors.ts';
import { ownSlots } from '../toolbox/move-words.ts';
import { type PivotAnim, turnPivots } from '../toolbox/pivot-anims.ts';
import { PuzzleModel, pivotsOf } from '../toolbox/puzzle-model.ts';
import { PuzzleTwister } from '../toolbox/puzzle-twister.ts';
import { formatMegaminxMove, MEGAMINX_FACES, type MegaminxMove, parseMegaminxMoves } from './megaminx-notation.ts';
import { applyMegaminxStateMove, isMegaminxSolved, megaminxSolvedState } from './megaminx-state.ts';

const FIFTH_TURN = (2 * Math.PI) / 5;

const ring = (height: number, firstDegrees: number): Vector3[] =>
  [0, 1, 2, 3, 4].map((step) => {
    const angle = MathUtils.degToRad(firstDegrees) + step * FIFTH_TURN;
    return new Vector3(2 * Math.cos(angle), height, 2 * Math.sin(angle)).normalize();
  });

const normals = [new Vector3(0, 1, 0), ...ring(1, 90), ...ring(-1, 54), new Vector3(0, -1, 0)];

const DODECAHEDRON: CutSolid = {
  normals,
  colors: faceColors(12, MEGAMINX_FACES),
  faceOffset: 2.4 * SIZE,
  cutOffset: 0.7 * 2.4 * SIZE,
  stickerRounding: 0.09 * SIZE,
  stickerInset: 0.04 * SIZE,
};

/** The core has none. */
const FACE_COUNTS = { center: 1, edge: 2, corner: 3 };
type PieceKind = keyof typeof FACE_COUNTS;

/** This set of faces and all that later faces touching each other make of it. Those of one size come in slot order. */
const touchingFaces = (set: readonly number[]): (readonly number[])[] => [
  set,
  ...normals.flatMap((normal, face) =>
    set.every((other) => other < face && normals[other]!.dot(normal) > 0) ? touchingFaces([...set, face]) : [],
  ),
];

/** The indices of the directions, the one that reaches farthest along `to` first. */
const rankedAlong = (directions: readonly Vector3[], to: Vector3): number[] =>
  ownSlots(directions.length).sort((a, b) => directions[b]!.dot(to) - directions[a]!.dot(to));

export class MegaminxModel extends PuzzleModel<MegaminxMove> {
  readonly puzzleType = 'megaminx';
  readonly twister: PuzzleTwister<MegaminxMove> = new PuzzleTwister(this, parseMegaminxMoves);
  state = megaminxSolvedState();
  stateKnown = true;
  private readonly cells = this.hang(buildCells(DODECAHEDRON, touchingFaces([])));

  get complete(): boolean {
    return this.stateKnown ? isMegaminxSolved(this.state) : hasOneColorAFace(this.cells, normals);
  }

  /** The pieces of a kind, the nearest to a face first: its layer is the first centre, five edges and five corners. */
  rankPieceIds(kind: PieceKind, face: number): number[] {
    return rankedAlong(this.placesOf(kind), normals[face]!);
  }

  cornerFaces(id: number): number[] {
    return this.facesAt('corner', id);
  }

  edgeFaces(id: number): number[] {
    return this.facesAt('edge', id);
  }

  centerFace(id: number): number {
    return this.facesAt('center', id)[0]!;
  }

  override reset(): void {
    this.state = megaminxSolvedState();
    this.stateKnown = true;
    super.reset();
  }

  beginMove({ face, dir, deep = false }: MegaminxMove): PivotAnim[] {
    const axis = normals[face]!;
    const turned = this.cells.filter((cell) => liveCenter(cell).dot(axis) > DODECAHEDRON.cutOffset !== deep);
    return turnPivots(pivotsOf(turned), axis, -dir * FIFTH_TURN * (deep ? 2 : 1));
  }

  setCarve(isCarved: boolean): void {
    this.hideTurnedBy(isCarved ? { face: 0, dir: 1 } : undefined);
  }

  protected moveToString = formatMegaminxMove;

  protected override advanceState(move: MegaminxMove): void {
    this.state = applyMegaminxStateMove(this.state, move);
    this.stateKnown &&= !move.deep;
  }

  private placesOf(kind: PieceKind): Vector3[] {
    return this.cells.filter(({ stickerFaces }) => stickerFaces.length === FACE_COUNTS[kind]).map(liveCenter);
  }

  /** Those that a piece shows on now. */
  private facesAt(kind: PieceKind, id: number): number[] {
    return rankedAlong(normals, this.placesOf(kind)[id]!).slice(0, FACE_COUNTS[kind]);
  }
}
