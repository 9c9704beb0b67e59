/** Puzzles with one cut under each face. A piece is the cell that lies outside the cuts of some faces and inside the rest. */
import type { Vector3 } from 'three';
import {
  bodyMaterial,
  cornersOnFace,
  extrudePolygonOnFace,
  faceBasisAt,
  pointOnFace,
  roleMesh,
  stickerMaterial,
  stickerMesh,
} from './piece-meshes.ts';
import { nearestDirection } from './pivot-anims.ts';
import {
  atLeast,
  atMost,
  centroidOf,
  isProperSolid,
  planeSolidVertices,
  roundedSolidGeometry,
} from './plane-solids.ts';
import { offsetPolygon, roundPolygonCorners } from './polygons.ts';
import { makePiece, type Piece } from './puzzle-model.ts';

export interface CutSolid {
  readonly normals: readonly Vector3[];
  readonly colors: readonly string[];
  /** From the middle to a face, and to its cut. */
  readonly faceOffset: number;
  readonly cutOffset: number;
  readonly stickerRounding: number;
  readonly stickerInset: number;
}

export interface Cell extends Piece {
  /** At rest. */
  readonly center: Vector3;
  readonly stickerFaces: readonly number[];
}

const BODY_ROUNDING = 2.5;
const STICKER_LIFT = 0.6;
const STICKER_DEPTH = 3.5;

/** One cell for each list of faces that has one; the empty list gives the core. */
export function buildCells(solid: CutSolid, faceLists: readonly (readonly number[])[]): Cell[] {
  const { normals, faceOffset, cutOffset } = solid;
  const body = bodyMaterial(0x0a0a0a, 0x0c0c0c, 18);
  const paints = solid.colors.map(stickerMaterial);

  function sticker(face: number, corners: readonly Vector3[]) {
    const normal = normals[face]!;
    const basis = faceBasisAt(centroidOf(corners).addScaledVector(normal, STICKER_LIFT), normal);
    // Inset before it is rounded: the other way round, the tight curve of a sharp corner would cross itself.
    const inset = offsetPolygon(
      corners.map((corner) => pointOnFace(corner, basis)),
      solid.stickerInset,
    );
    const outline = roundPolygonCorners(inset, solid.stickerRounding, 26, 4);
    return stickerMesh(extrudePolygonOnFace(outline, basis, STICKER_DEPTH), paints[face]!, body);
  }

  return faceLists.flatMap((faces) => {
    // Behind a face's cut, the face itself bounds nothing.
    const planes = normals.flatMap((normal, face) =>
      faces.includes(face) ? [atMost(normal, faceOffset), atLeast(normal, cutOffset)] : [atMost(normal, cutOffset)],
    );
    const corners = planeSolidVertices(planes);
    if (!isProperSolid(corners)) return [];
    const outlines = faces
      .map((face) => ({ face, outline: cornersOnFace(corners, normals[face]!, faceOffset) }))
      .filter(({ outline }) => outline.length > 0);
    const piece = makePiece([
      roleMesh(faces.length > 0 ? 'body' : 'core', roundedSolidGeometry(planes, BODY_ROUNDING), body),
      ...outlines.map(({ face, outline }) => sticker(face, outline)),
    ]);
    return [{ ...piece, center: centroidOf(corners), stickerFaces: outlines.map(({ face }) => face) }];
  });
}

export const liveCenter = ({ center, pivot }: Cell): Vector3 => center.clone().applyQuaternion(pivot.quaternion);

/** Pieces that look alike may have traded places, and the puzzle may lie any way up. */
export function hasOneColorAFace(cells: readonly Cell[], normals: readonly Vector3[]): boolean {
  const shown: number[] = [];
  return cells.every(({ pivot, stickerFaces }) =>
    stickerFaces.every((home) => {
      const face = nearestDirection(normals, normals[home]!.clone().applyQuaternion(pivot.quaternion));
      shown[face] ??= home;
      return shown[face] === home;
    }),
  );
}
