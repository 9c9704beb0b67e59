/** The Ghost Cube. It is all of one colour and solved by its shape; its pivots are all its state. */
import { type Material, MeshPhongMaterial, type Vector3 } from 'three';
import { DEFAULT_FACE_COLORS } from '../../base/cube-colors.ts';
import { FACE_TEXT_COLORS } from '../define.ts';
import {
  extrudePolygonOnFace,
  faceBasisAt,
  orderAroundNormal,
  pointOnFace,
  roleMesh,
  stickerMesh,
} from '../toolbox/piece-meshes.ts';
import { type PivotAnim, turnPivots } from '../toolbox/pivot-anims.ts';
import { atLeast, atMost, type Plane, planeSolidVertices, roundedSolidGeometry } from '../toolbox/plane-solids.ts';
import { distance, roundPolygonCorners, vertexAt } from '../toolbox/polygons.ts';
import { makePiece, PuzzleModel } from '../toolbox/puzzle-model.ts';
import { StrictTwister } from '../toolbox/strict-twister.ts';
import { GHOST_ATTITUDE, GHOST_CELLS, HALF, OUTER_NORMALS, OUTER_PLANES, UNIT } from './ghost-cells.ts';
import { formatGhostMove, type GhostMove, parseGhostMoves } from './ghost-notation.ts';
import {
  alignedCells,
  applyGhostMove,
  type GhostPose,
  ghostMoveAngle,
  ghostMoveAxis,
  ghostMoveLayers,
  identityGhostPose,
  TOLERANCE,
} from './ghost-pose.ts';

/** In order; none unless they span an area. */
function facetWithin(normal: Vector3, bounds: readonly Plane[]): Vector3[] {
  // The two bounds on `normal` leave only the plane at HALF, so the corners are those of the facet
  // in it.
  const corners = planeSolidVertices([atMost(normal, HALF), atLeast(normal, HALF), ...bounds]);
  return corners.length < 3 ? [] : orderAroundNormal(corners, normal);
}

/**
 * `normal` has to be the very vector from `OUTER_NORMALS`: the filter compares by identity, and
 * the face's own inset bound would contradict the plane at HALF. The margin at a cut grows from 1
 * UNIT to 1.5 as the cut comes to stand square to the face, the cross product giving the sine
 * between them.
 */
function stickerOn(normal: Vector3, cuts: readonly Plane[], paint: Material, body: Material) {
  const corners = facetWithin(normal, [
    ...OUTER_NORMALS.filter((side) => side !== normal).map((side) => atMost(side, HALF - 0.5 * UNIT)),
    ...cuts.map(({ n, d }) => atMost(n, d - UNIT * (1 + 0.5 * n.clone().cross(normal).length()))),
  ]);
  if (corners.length === 0) return [];
  const basis = faceBasisAt(normal.clone().multiplyScalar(HALF + 0.015 * UNIT), normal);
  const outline = corners.map((corner) => pointOnFace(corner, basis));
  // Keeps the rounding small beside the shortest side: one of 0.6 UNIT gets a radius of 0.1, not
  // 0.12.
  const shortest = Math.min(...outline.map((point, k) => distance(point, vertexAt(outline, k + 1))));
  const rounded = roundPolygonCorners(outline, Math.min(0.12 * UNIT, shortest / 6), 26, 4);
  return [stickerMesh(extrudePolygonOnFace(rounded, basis, 0.1 * UNIT), paint, body)];
}

/**
 * Keeps the order of `GHOST_CELLS`, since a cell's number later serves as the index of its pivot.
 */
function buildPieces() {
  const body = new MeshPhongMaterial({ color: FACE_TEXT_COLORS.U, shininess: 24 });
  const paint = new MeshPhongMaterial({ color: DEFAULT_FACE_COLORS.U, shininess: 65 });
  return GHOST_CELLS.map(({ cuts }) => {
    const facets = OUTER_NORMALS.filter((normal) => facetWithin(normal, [...OUTER_PLANES, ...cuts]).length > 0);
    // Each body draws back 0.08 UNIT from its cuts, which leaves a gap of 0.16 between neighbours.
    const planes = [...OUTER_PLANES, ...cuts.map(({ n, d }) => atMost(n, d - 0.08 * UNIT))];
    const piece = makePiece([
      roleMesh(facets.length > 0 ? 'body' : 'core', roundedSolidGeometry(planes, 0.18 * UNIT), body),
      ...facets.flatMap((normal) => stickerOn(normal, cuts, paint, body)),
    ]);
    return { ...piece, isSeen: facets.length > 0 };
  });
}

/** Tries every move before it is queued, on the pose that the moves before it will leave. */
class GhostTwister extends StrictTwister<GhostMove> {
  /** Where the running move ends. */
  private landing = identityGhostPose();

  constructor(override readonly cube: GhostModel) {
    super(cube, parseGhostMoves);
  }

  /**
   * Plays the whole list through from the solved shape first, so a blocked move throws before
   * anything is changed.
   */
  override setupMoves(moves: readonly GhostMove[], text?: string): void {
    moves.reduce(applyGhostMove, identityGhostPose());
    super.setupMoves(moves, text);
  }

  override pushMoves(moves: readonly GhostMove[]): void {
    moves.reduce(applyGhostMove, this.queuedEnd());
    super.pushMoves(moves);
  }

  /**
   * Answers a blocked move with false, where `pushMoves` throws.
   */
  override twist(move: GhostMove, instant: boolean, finishCurrent: boolean): boolean {
    if ((this.busy && !finishCurrent) || !ghostMoveLayers(this.queuedEnd(), move)) return false;
    return super.twist(move, instant, finishCurrent);
  }

  /**
   * The landing is worked out while the pivots still stand where the move starts.
   */
  protected override beginAnims(move: GhostMove): PivotAnim[] {
    this.landing = applyGhostMove(this.cube.pose, move);
    return super.beginAnims(move);
  }

  /**
   * During a move the pivots show an unfinished pose, so the count starts from its landing: with U
   * running and R queued, this is the pose after U R.
   */
  private queuedEnd(): GhostPose {
    return this.busy ? this.queue.reduce(applyGhostMove, this.landing) : this.cube.pose;
  }
}

export class GhostModel extends PuzzleModel<GhostMove> {
  readonly puzzleType = 'ghost';
  readonly twister: StrictTwister<GhostMove> = new GhostTwister(this);
  private readonly pieces = this.hang(buildPieces());

  constructor() {
    super();
    this.quaternion.copy(GHOST_ATTITUDE);
  }

  /**
   * Copies, in the order of the cells, so trying moves on a pose can't turn the pivots.
   */
  get pose(): GhostPose {
    return this.pivots.map(({ quaternion }) => quaternion.clone());
  }

  /**
   * Compares the visible pieces with the first of them, not with the start, so turning the whole
   * cube keeps it solved. A piece without an outer facet doesn't count.
   */
  get complete(): boolean {
    const seen = this.pieces.filter(({ isSeen }) => isSeen).map(({ pivot }) => pivot.quaternion);
    return seen.every((rotation) => rotation.angleTo(seen[0]!) < TOLERANCE);
  }

  beginMove(move: GhostMove): PivotAnim[] {
    const turned = alignedCells(this.pose, move).map((cell) => this.pivots[cell]!);
    return turnPivots(turned, ghostMoveAxis(move), ghostMoveAngle(move));
  }

  /**
   * The trial comes before `finish`, so a list that throws leaves the running move alone.
   */
  override applyMovesInstant(moves: readonly GhostMove[]): void {
    moves.reduce(applyGhostMove, identityGhostPose());
    this.twister.finish();
    super.applyMovesInstant(moves);
  }

  /**
   * Carving takes the first of the six faces that is free to turn in the present pose, and passes
   * over blocked ones.
   */
  setCarve(isCarved: boolean): void {
    const tried = parseGhostMoves(isCarved ? 'U D R L F B' : '');
    this.hideTurnedBy(tried.find((move) => ghostMoveLayers(this.pose, move)));
  }

  override reset(): void {
    super.reset();
    this.announce();
  }

  protected moveToString = formatGhostMove;
}
