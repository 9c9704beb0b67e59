/** The pyraminx. It keeps no tables of pieces: what a move turns is read from where the pieces are. */
import type { Quaternion, Vector3 } from 'three';
import { THIRD_TURN } from '../toolbox/corner-turn-model.ts';
import {
  bodyMaterial,
  coreSphere,
  roleMesh,
  stickerMaterial,
  stickersOnFace,
  type TileSettings,
} from '../toolbox/piece-meshes.ts';
import { foldPivotAnims, nearestDirection, type PivotAnim, turnPivots } from '../toolbox/pivot-anims.ts';
import { atLeast, atMost, centroidOf, planeSolidVertices, roundedSolidGeometry } from '../toolbox/plane-solids.ts';
import { makePiece, type Piece, PuzzleModel, pivotsOf } from '../toolbox/puzzle-model.ts';
import { PuzzleTwister } from '../toolbox/puzzle-twister.ts';
import { TETRAHEDRON_NORMALS, TETRAHEDRON_STANCE, VERTEX_AXES } from '../toolbox/tetrahedron.ts';
import { DUO_FACE_COLORS } from '../triangle-face.ts';
import { formatPyraminxMove, type PyraminxMove, parsePyraminxMoves } from './pyraminx-notation.ts';

const SCALE = 96;
/** From the middle, along a vertex's axis: to the opposite face, to the layer's cut and to the tip's. */
const FACE_OFFSET = SCALE / Math.sqrt(3);
const LAYER_CUT = FACE_OFFSET / 3;
const TIP_CUT = 5 * LAYER_CUT;
/** Each piece is shrunk about its own middle, which opens the gaps. */
const PIECE_SCALE = 0.9;
const TILE: TileSettings = {
  inset: (reach) => Math.min(0.6, reach / 2),
  lift: 0.2,
  rounding: 0.16,
  depth: 1.5,
  segments: 8,
};
// biome-ignore format: one line
const EDGES = [[0, 1], [0, 2], [0, 3], [1, 2], [1, 3], [2, 3]];

/** Where each kind begins among the pieces. */
const FIRST_PIECE = { tip: 0, corner: 4, edge: 8 };

interface PyraminxPiece extends Piece {
  readonly center: Vector3;
  readonly isTip: boolean;
}

/** The piece in the layers of these vertices and no others. */
function buildPiece(vertices: readonly number[], isTip: boolean): PyraminxPiece {
  const cuts = VERTEX_AXES.flatMap((axis, vertex) => {
    if (!vertices.includes(vertex)) return [atMost(axis, LAYER_CUT)];
    return isTip ? [atLeast(axis, TIP_CUT)] : [atLeast(axis, LAYER_CUT), atMost(axis, TIP_CUT)];
  });
  const planes = [...TETRAHEDRON_NORMALS.map((normal) => atMost(normal, FACE_OFFSET)), ...cuts];
  const corners = planeSolidVertices(planes);
  const body = bodyMaterial();
  const stickers = TETRAHEDRON_NORMALS.flatMap((normal, face) =>
    stickersOnFace(corners, normal, FACE_OFFSET, TILE, stickerMaterial(DUO_FACE_COLORS[face]!), body),
  );
  const piece = makePiece([roleMesh('body', roundedSolidGeometry(planes, 1), body), ...stickers]);
  const center = centroidOf(corners);
  piece.group.scale.setScalar(PIECE_SCALE);
  piece.group.position.addScaledVector(center, 1 - PIECE_SCALE);
  return { ...piece, center, isTip };
}

export class PyraminxModel extends PuzzleModel<PyraminxMove> {
  readonly puzzleType = 'pyraminx';
  readonly twister: PuzzleTwister<PyraminxMove> = new PuzzleTwister(this, parsePyraminxMoves);
  private readonly pieces = this.hang([
    ...[true, false].flatMap((isTip) => VERTEX_AXES.map((_, vertex) => buildPiece([vertex], isTip))),
    ...EDGES.map((pair) => buildPiece(pair, false)),
  ]);

  constructor() {
    super();
    this.add(coreSphere(0.56 * SCALE));
    this.reset();
  }

  get complete(): boolean {
    return this.pivots.every(({ quaternion }) => quaternion.angleTo(this.pivots[0]!.quaternion) < 0.05);
  }

  /** Tips, then the pieces under them, then edges. */
  allPieces(): readonly PyraminxPiece[] {
    return this.pieces;
  }

  /** Of one of the model's own vertices. */
  inLayer({ center, pivot }: PyraminxPiece, vertex: number): boolean {
    return center.clone().applyQuaternion(pivot.quaternion).dot(VERTEX_AXES[vertex]!) > LAYER_CUT;
  }

  layersOf(kind: keyof typeof FIRST_PIECE, index: number): boolean[] {
    return VERTEX_AXES.map((_, vertex) => this.inLayer(this.pieces[FIRST_PIECE[kind] + index]!, vertex));
  }

  /** The move about the model's own vertex that rotations have brought to its letter's place. */
  remap(move: PyraminxMove): PyraminxMove {
    const axis = VERTEX_AXES[move.vertex]!.clone().applyQuaternion(this.rotated().invert());
    return { ...move, vertex: nearestDirection(VERTEX_AXES, axis) };
  }

  /** The letter at whose place one of the model's own vertices stands. */
  letterFor(vertex: number): number {
    return nearestDirection(VERTEX_AXES, VERTEX_AXES[vertex]!.clone().applyQuaternion(this.rotated()));
  }

  beginMove(move: PyraminxMove): PivotAnim[] {
    const { vertex, part, dir } = this.remap(move);
    const turned = this.pieces.filter((piece) => {
      if (part === 'rot') return true;
      if (part === 'face') return !this.inLayer(piece, vertex);
      return this.inLayer(piece, vertex) && (part === 'corner' || piece.isTip);
    });
    return turnPivots(pivotsOf(turned), VERTEX_AXES[vertex]!, dir * THIRD_TURN);
  }

  override reset(): void {
    this.quaternion.copy(TETRAHEDRON_STANCE);
    super.reset();
  }

  setCarve(isCarved: boolean): void {
    this.hideTurnedBy(isCarved ? { vertex: 0, part: 'corner', dir: 1 } : undefined);
  }

  protected moveToString = formatPyraminxMove;

  protected override land(anims: readonly PivotAnim[], move: PyraminxMove): void {
    if (move.part === 'rot') foldPivotAnims(anims, this);
    else super.land(anims, move);
  }

  /** What all rotations so far come to. */
  private rotated(): Quaternion {
    return TETRAHEDRON_STANCE.clone().invert().multiply(this.quaternion);
  }
}
