/** The skewb. Letters name corners as the viewer sees them, so after a rotation they are mapped to the model's own. */
import { type Object3D, Vector3 } from 'three';
import { type CubeFace, DEFAULT_FACE_COLORS } from '../../base/cube-colors.ts';
import { FACE, FACE_NORMALS, SIZE, type Triple } from '../define.ts';
import { CornerTurnModel } from '../toolbox/corner-turn-model.ts';
import type { CornerMove } from '../toolbox/move-words.ts';
import {
  bodyMaterial,
  coreSphere,
  roleMesh,
  stickerMaterial,
  stickersOnFace,
  type TileSettings,
} from '../toolbox/piece-meshes.ts';
import { foldPivotAnims, nearestDirection, type PivotAnim, turnPivots } from '../toolbox/pivot-anims.ts';
import {
  atLeast,
  atMost,
  type Plane,
  planeSolidVertices,
  roundedSolidGeometry,
  unitVector,
} from '../toolbox/plane-solids.ts';
import { makePiece, type NumberedPiece, numberedPiece, type Piece, pivotsOf } from '../toolbox/puzzle-model.ts';
import { PuzzleTwister } from '../toolbox/puzzle-twister.ts';
import {
  applySkewbMove,
  formatSkewbMove,
  isSkewbSolved,
  parseSkewbMoves,
  SKEWB_GRIPS,
  type SkewbMove,
  type SkewbRotation,
  skewbSolvedState,
} from './skewb-state.ts';

/**
 * A cube face lies this far from the centre, twice SIZE. The same number bounds the solid of a
 * piece and places its stickers, so the two stay flush.
 */
const HALF = 2 * SIZE;
const GAP = 3.2;
const TILE: TileSettings = { inset: (reach) => 0.07 * reach, lift: 0.5, rounding: 0.18, depth: 6, segments: 8 };
/**
 * A centre's place in this list is its number in centerPerm and in the `centers` of SKEWB_GRIPS,
 * so another order would turn the wrong centres.
 */
const CENTER_FACES: readonly CubeFace[] = ['U', 'D', 'F', 'B', 'R', 'L'];
const normalOf = (face: CubeFace): Triple => FACE_NORMALS[FACE[face]]!;
/**
 * Of two opposite corners one has twist 1, which leaves one axis for each of the four cuts. The
 * corner at [1, 1, 1] lies on the positive side of its own axis and on the negative side of the
 * other three.
 */
const diagonals = SKEWB_GRIPS.filter(({ twist }) => twist === 1).map(({ at }) => unitVector(at));

/** Of the piece that lies in a direction. */
const skewbPiecePlanes = (towards: Vector3): Plane[] => [
  ...FACE_NORMALS.map((normal) => atMost(unitVector(normal), HALF)),
  ...diagonals.map((axis) => (axis.dot(towards) > 0 ? atLeast(axis, GAP) : atMost(axis, -GAP))),
];

function buildPiece(towards: Triple): Piece {
  const planes = skewbPiecePlanes(unitVector(towards));
  const corners = planeSolidVertices(planes);
  const body = bodyMaterial();
  const stickers = CENTER_FACES.flatMap((face) =>
    stickersOnFace(corners, unitVector(normalOf(face)), HALF, TILE, stickerMaterial(DEFAULT_FACE_COLORS[face]), body),
  );
  return makePiece([roleMesh('body', roundedSolidGeometry(planes, 8), body), ...stickers]);
}

export class SkewbModel extends CornerTurnModel<SkewbRotation> {
  readonly puzzleType = 'skewb';
  readonly twister: PuzzleTwister<SkewbMove> = new PuzzleTwister(this, parseSkewbMoves);
  state = skewbSolvedState();
  /**
   * Built in grip order, so that an index here is a corner's number in cornerPerm.
   */
  private readonly corners = this.hang(SKEWB_GRIPS.map(({ at }) => buildPiece(at)));
  private readonly centers = this.hang(CENTER_FACES.map(normalOf).map(buildPiece));

  constructor() {
    super(SKEWB_GRIPS.map(({ at }) => at));
    this.add(coreSphere(SIZE, bodyMaterial()));
  }

  get complete(): boolean {
    return isSkewbSolved(this.state);
  }

  cornerById(id: number): NumberedPiece | undefined {
    return numberedPiece(this.corners, id);
  }

  centerById(id: number): NumberedPiece | undefined {
    return numberedPiece(this.centers, id);
  }

  /** The grip by which the viewer names one of the model's own corners. */
  worldLetterForGrip(corner: number): number {
    // The reverse of remapGrip: after a `y` the model's corner 0, at [1, 1, 1], stands at [-1, 1,
    // 1], so the answer is 1.
    return nearestDirection(this.axes, this.axes[corner]!.clone().applyQuaternion(this.quaternion));
  }

  override beginMove(move: SkewbMove): PivotAnim[] {
    if (!('rot' in move)) return super.beginMove(this.remapGrip(move));
    // The pivots hang inside the model, so the viewer's axis is first taken into its frame. A dir
    // of 1 then turns by -90 degrees, clockwise from the axis's positive end, and -1 by 90.
    const axis = this.fromWorld(new Vector3().setComponent(move.rot, 1));
    return turnPivots(this.pivots, axis, move.dir === 2 ? Math.PI : (-move.dir * Math.PI) / 2);
  }

  override reset(): void {
    this.state = skewbSolvedState();
    // Letters are mapped through this quaternion, so a rotation left in it would still shift them
    // after the reset.
    this.quaternion.identity();
    super.reset();
  }

  /**
   * Takes the model's own corner, already mapped by beginMove. Seven slots move: the corner, its
   * three neighbours and three centres. The state says which piece now sits in each slot.
   */
  protected pivotsForMove({ corner }: CornerMove): Object3D[] {
    const { neighbours, centers } = SKEWB_GRIPS[corner]!;
    return pivotsOf([
      ...[corner, ...neighbours].map((slot) => this.corners[this.state.cornerPerm[slot]!]!),
      ...centers.map((slot) => this.centers[this.state.centerPerm[slot]!]!),
    ]);
  }

  protected moveToString = formatSkewbMove;

  protected override land(anims: readonly PivotAnim[], move: SkewbMove): void {
    // A rotation changes no slot. It is folded into the model itself, whose quaternion the mapping
    // of letters reads.
    if ('rot' in move) foldPivotAnims(anims, this);
    else super.land(anims, move);
  }

  /**
   * The move comes here in the viewer's letters, so it is mapped again before it reaches the
   * state.
   */
  protected override advanceState(move: CornerMove): void {
    this.state = applySkewbMove(this.state, this.remapGrip(move));
  }

  /**
   * After a `y` the viewer's corner 0 is the model's corner 2. The nearest axis is taken because
   * turned vectors carry rounding errors, and `dir` stays because a rotation mirrors nothing.
   */
  private remapGrip({ corner, dir }: CornerMove): CornerMove {
    return { corner: nearestDirection(this.axes, this.fromWorld(this.axes[corner]!)), dir };
  }

  private fromWorld(direction: Vector3): Vector3 {
    // Both are cloned, since clone-free calls would alter the shared axes and the model's own
    // orientation.
    return direction.clone().applyQuaternion(this.quaternion.clone().invert());
  }
}
