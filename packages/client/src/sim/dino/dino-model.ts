/** The Dino Cube. A piece is a tetrahedron: two faces of the cube, and the cuts of the corners at its edge's ends. */
import type { Object3D } from 'three';
import { DEFAULT_FACE_COLORS } from '../../base/cube-colors.ts';
import { SIZE } from '../define.ts';
import { CornerTurnModel } from '../toolbox/corner-turn-model.ts';
import {
  CUBE_CORNERS,
  cornersAt,
  directionsOf,
  facesOf,
  formatCubeCornerMove,
  parseCubeCornerMoves,
  positionOf,
} from '../toolbox/cube-places.ts';
import { type CornerMove, isInOwnSlots } from '../toolbox/move-words.ts';
import {
  bodyMaterial,
  coreSphere,
  roleMesh,
  stickerMaterial,
  stickersOnFace,
  type TileSettings,
} from '../toolbox/piece-meshes.ts';
import { atLeast, atMost, hullGeometry, planeSolidVertices, roundedSolidGeometry } from '../toolbox/plane-solids.ts';
import { makePiece, type NumberedPiece, numberedPiece, type Piece, pivotsOf } from '../toolbox/puzzle-model.ts';
import { PuzzleTwister } from '../toolbox/puzzle-twister.ts';
import { applyDinoMove, DINO_CYCLES, DINO_EDGES, dinoSolvedPerm } from './dino-state.ts';

const HALF = 2 * SIZE;
/** A little beyond the diagonals of the faces, which leaves the gaps. */
const CUT = 1.07 * HALF;
const TILE: TileSettings = { inset: (reach) => 0.04 * reach, lift: 0.5, rounding: 0.16, depth: 6, segments: 8 };

/**
 * With `HALF` 128 and `CUT` 136.96, the cut of the corner (1, 1, 1) meets the face z = 128 along x
 * + y = 8.96, beside the diagonal x + y = 0.
 */
const tetrahedron = (edge: string, half: number, cut: number) => [
  ...facesOf(edge).map((face) => atMost(positionOf(face), half)),
  ...cornersAt(edge).map((end) => atLeast(positionOf(end), cut)),
];

function buildEdge(edge: string): Piece {
  const planes = tetrahedron(edge, HALF, CUT);
  // The floor of the gaps, which meets its neighbours': the core is too far down to hide the page near the corners.
  const web = hullGeometry(planeSolidVertices(tetrahedron(edge, 0.92 * HALF, 0.9 * HALF)));
  // Stickers are measured from the sharp corners and only the body is rounded, so both have to
  // come from the same planes.
  const corners = planeSolidVertices(planes);
  const body = bodyMaterial();
  const stickers = facesOf(edge).flatMap((face) =>
    stickersOnFace(corners, positionOf(face), HALF, TILE, stickerMaterial(DEFAULT_FACE_COLORS[face]), body),
  );
  return makePiece([
    roleMesh('body', roundedSolidGeometry(planes, 9, 28), body),
    roleMesh('body', web, body),
    ...stickers,
  ]);
}

export class DinoModel extends CornerTurnModel {
  readonly puzzleType = 'dino';
  readonly twister: PuzzleTwister<CornerMove> = new PuzzleTwister(this, parseCubeCornerMoves);
  perm = dinoSolvedPerm();
  /**
   * Indexed by a piece's number, which is its slot in `DINO_EDGES` when solved. The order here
   * stays fixed; `perm[slot]` tells which piece is there now.
   */
  private readonly edges = this.hang(DINO_EDGES.map(buildEdge));

  constructor() {
    super(directionsOf(CUBE_CORNERS));
    // It is not one of `edges`, so `pivotsForMove` never picks it and it stays still while they
    // turn.
    this.add(coreSphere(0.92 * HALF, bodyMaterial()));
  }

  /**
   * Slots alone decide it: corner turns can bring an edge into a given slot in one orientation
   * only.
   */
  get complete(): boolean {
    return isInOwnSlots(this.perm);
  }

  pieceById(id: number): NumberedPiece | undefined {
    return numberedPiece(this.edges, id);
  }

  override reset(): void {
    this.perm = dinoSolvedPerm();
    super.reset();
  }

  /**
   * The cycles name slots, so they go through `perm` to reach the pieces. Corners 0 and 1 share
   * slot 2: once corner 0 has turned, that slot holds piece 0 or 1, and a turn of corner 1 must
   * take that one, not piece 2.
   */
  protected pivotsForMove({ corner }: CornerMove): Object3D[] {
    return pivotsOf(DINO_CYCLES[corner]!.map((slot) => this.edges[this.perm[slot]!]!));
  }

  protected moveToString = formatCubeCornerMove;

  protected override advanceState(move: CornerMove): void {
    this.perm = applyDinoMove(this.perm, move);
  }
}
