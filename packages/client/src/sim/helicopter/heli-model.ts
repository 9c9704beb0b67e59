/** The Helicopter Cube without its jumbling turns. A piece lies beyond the cuts of the edges that move it. */
import { Vector3 } from 'three';
import { type CubeFace, DEFAULT_FACE_COLORS } from '../../base/cube-colors.ts';
import { FACE, FACE_NORMALS, SIZE } from '../define.ts';
import { ownSlots } from '../toolbox/move-words.ts';
import {
  bodyMaterial,
  coreSphere,
  roleMesh,
  stickerMaterial,
  stickersOnFace,
  type TileSettings,
} from '../toolbox/piece-meshes.ts';
import { type PivotAnim, turnPivots } from '../toolbox/pivot-anims.ts';
import {
  atLeast,
  atMost,
  type Plane,
  planeSolidVertices,
  roundedSolidGeometry,
  unitVector,
} from '../toolbox/plane-solids.ts';
import { makePiece, type Piece, PuzzleModel, pivotsOf } from '../toolbox/puzzle-model.ts';
import { PuzzleTwister } from '../toolbox/puzzle-twister.ts';
import {
  applyHeliMove,
  formatHeliMove,
  HELI_EDGES,
  type HeliMove,
  heliSolvedState,
  isHeliSolved,
  parseHeliMoves,
} from './heli-state.ts';

/**
 * The distance from the centre to each face. The cuts, the stickers and the core are all measured
 * from it.
 */
const HALF = 2 * SIZE;
/** A cut runs through the middles of its edge's two faces. */
const CUT = HALF * Math.SQRT1_2;
const ROUNDING = 6;
const TILE: TileSettings = { inset: (reach) => 0.055 * reach, lift: 0.6, rounding: 0.14, depth: 5, segments: 6 };

const normals = FACE_NORMALS.map(unitVector);
/**
 * The sum of an edge's two face normals points at the middle of that edge. It is normalized
 * because the cuts are distances along it. The order is that of HELI_EDGES, so one edge number
 * serves both arrays.
 */
const axes = HELI_EDGES.map(({ name }) =>
  [...name].reduce((sum, face) => sum.add(normals[FACE[face as CubeFace]]!), new Vector3()).normalize(),
);

/**
 * Each cut is used from one side or the other: a piece lies outside the cuts of the edges listed
 * and inside the rest. An empty list therefore gives the core that no edge moves.
 */
const heliPiecePlanes = (edges: readonly number[]): Plane[] => [
  ...normals.map((normal) => atMost(normal, HALF)),
  ...axes.map((axis, edge) => (edges.includes(edge) ? atLeast(axis, CUT) : atMost(axis, CUT))),
];

export class HeliModel extends PuzzleModel<HeliMove> {
  readonly puzzleType = 'heli';
  readonly twister: PuzzleTwister<HeliMove> = new PuzzleTwister(this, parseHeliMoves);
  state = heliSolvedState();
  /**
   * Fields are initialised in order, and the corners and wings are built from this material and
   * the paints. Both must stay above them.
   */
  private readonly body = bodyMaterial();
  private readonly paints = normals.map((_, face) => stickerMaterial(DEFAULT_FACE_COLORS[FACE[face]!]));
  private readonly corners = this.hangPieces(8, (edge) => HELI_EDGES[edge]!.corners);
  private readonly wings = this.hangPieces(24, (edge) => HELI_EDGES[edge]!.wings.flat());

  constructor() {
    super();
    this.add(roleMesh('core', roundedSolidGeometry(heliPiecePlanes([]), ROUNDING), this.body));
    // Where cuts meet, the rounded pieces leave straight channels that one could look through.
    this.add(coreSphere(0.86 * HALF, this.body));
  }

  get complete(): boolean {
    return isHeliSolved(this.state);
  }

  cornerSlotOf(id: number): number {
    return this.state.cp.indexOf(id);
  }

  wingSlotOf(id: number): number {
    return this.state.wp.indexOf(id);
  }

  /**
   * The state tells which piece stands in each slot, so the meshes are looked up through it,
   * before the move is applied to it. After UF has swapped corner slots 1 and 3, a UR, which turns
   * slots 2 and 3, takes pieces 2 and 1.
   */
  beginMove({ edge }: HeliMove): PivotAnim[] {
    const { corners, wings } = HELI_EDGES[edge]!;
    const turned = [
      ...corners.map((slot) => this.corners[this.state.cp[slot]!]!),
      ...wings.flat().map((slot) => this.wings[this.state.wp[slot]!]!),
    ];
    return turnPivots(pivotsOf(turned), axes[edge]!, Math.PI);
  }

  setCarve(isCarved: boolean): void {
    this.hideTurnedBy(isCarved ? { edge: 0 } : undefined);
  }

  override reset(): void {
    this.state = heliSolvedState();
    super.reset();
  }

  protected moveToString = formatHeliMove;

  protected override advanceState(move: HeliMove): void {
    this.state = applyHeliMove(this.state, move);
  }

  /**
   * Reads the edge table backwards, from a slot to the edges that move it, and these choose the
   * cuts that shape the piece. Corner slot 3 is listed under UF, UR and FR, and wing slot 1 under
   * UF and UR.
   */
  private hangPieces(count: number, slotsTurnedBy: (edge: number) => readonly number[]): Piece[] {
    const edgesOf = (slot: number) => ownSlots(axes.length).filter((edge) => slotsTurnedBy(edge).includes(slot));
    return this.hang(ownSlots(count).map((slot) => this.buildPiece(heliPiecePlanes(edgesOf(slot)))));
  }

  private buildPiece(planes: readonly Plane[]): Piece {
    // The stickers are laid out from the sharp vertices of the solid, while the body made from the
    // same planes is rounded.
    const corners = planeSolidVertices(planes);
    const stickers = normals.flatMap((normal, face) =>
      stickersOnFace(corners, normal, HALF, TILE, this.paints[face]!, this.body),
    );
    return makePiece([roleMesh('body', roundedSolidGeometry(planes, ROUNDING), this.body), ...stickers]);
  }
}
