/** The Duo's pieces are thin shells: on each face that a piece shows, a slab of plastic under its sticker. */
import { FrontSide, type Mesh, MeshPhongMaterial, Vector3 } from 'three';
import type { Point } from '../../base/plane-points.ts';
import { DUO_CORNER_FACES, DUO_CORNER_VECTORS } from '../../puzzles/others/pyraminx-duo.ts';
import { bodyMaterial, extrudePolygonOnFace, type FaceBasis, roleMesh, stickerMesh } from '../toolbox/piece-meshes.ts';
import {
  offsetPolygon,
  offsetSides,
  polygonArea,
  roundPolygonCorners,
  toCounterClockwise,
} from '../toolbox/polygons.ts';
import { makePiece, type Piece } from '../toolbox/puzzle-model.ts';
import { TETRAHEDRON_NORMALS } from '../toolbox/tetrahedron.ts';
import { DUO_FACE_COLORS, TRIANGLE_FACE_POLYGONS, type TriangleRegion } from '../triangle-face.ts';

export const DUO_SCALE = 96;
const SIDE = 2 * Math.SQRT2 * DUO_SCALE;
const LAYOUT = {
  /** A hairline: through a wider gap between the shells, the page would show. */
  bodyInset: 0.002 * DUO_SCALE,
  bodyDepth: 0.01 * DUO_SCALE,
  bodyRound: 0.02 * DUO_SCALE,
  stickerInset: 0.04 * DUO_SCALE,
  stickerRound: 0.025 * DUO_SCALE,
  stickerLift: 0.001 * DUO_SCALE,
  stickerDepth: 0.006 * DUO_SCALE,
};

function duoFaceBasis(face: number): FaceBasis {
  const corner = (k: number) =>
    new Vector3(...DUO_CORNER_VECTORS[DUO_CORNER_FACES[face]![k]!]!).multiplyScalar(DUO_SCALE);
  const [u, n] = [corner(2).sub(corner(1)).normalize(), TETRAHEDRON_NORMALS[face]!];
  return { u, v: n.clone().cross(u), n, origin: corner(0).addScaledVector(u, -SIDE / 2) };
}

/** Its inner side is drawn in towards the middle of the puzzle, so that the slabs of a corner meet in a mitre. */
function slab(outline: readonly Point[], basis: FaceBasis) {
  const geometry = extrudePolygonOnFace(outline, basis, 1, true);
  const positions = geometry.getAttribute('position');
  const faceOffset = basis.origin.dot(basis.n);
  const point = new Vector3();
  for (let vertex = 0; vertex < positions.count; vertex++) {
    const depth = faceOffset - point.fromBufferAttribute(positions, vertex).dot(basis.n);
    point.addScaledVector(basis.n, depth).multiplyScalar(1 - (depth * LAYOUT.bodyDepth) / faceOffset);
    positions.setXYZ(vertex, point.x, point.y, point.z);
  }
  geometry.computeVertexNormals();
  return geometry;
}

function regionMeshes(face: number, { vertex, points }: TriangleRegion): Mesh[] {
  const basis = duoFaceBasis(face);
  const outline = points.map(([x, y]): Point => [x * SIDE, -y * SIDE]);
  // A corner's first and last sides lie on edges of the puzzle, where its faces join.
  const inwards = Math.sign(polygonArea(outline)) * LAYOUT.bodyInset;
  const insets = outline.map((_, side) => (vertex !== undefined && side % 5 === 0 ? 0 : inwards));
  const bodyOutline = roundPolygonCorners(offsetSides(outline, insets), LAYOUT.bodyRound, 26, 8);
  const stickerOutline = roundPolygonCorners(
    offsetPolygon(toCounterClockwise(outline), LAYOUT.stickerInset),
    LAYOUT.stickerRound,
    26,
    8,
  );
  const lifted = { ...basis, origin: basis.origin.clone().addScaledVector(basis.n, LAYOUT.stickerLift) };
  const body = Object.assign(bodyMaterial(), { side: FrontSide });
  const paint = new MeshPhongMaterial({ color: DUO_FACE_COLORS[face]!, specular: 0x333333, shininess: 35 });
  return [
    roleMesh('body', slab(bodyOutline, basis), body),
    stickerMesh(extrudePolygonOnFace(stickerOutline, lifted, LAYOUT.stickerDepth), paint, body),
  ];
}

export function buildDuoPiece(kind: 'corner' | 'centre', index: number): Piece {
  if (kind === 'centre') return makePiece(regionMeshes(index, TRIANGLE_FACE_POLYGONS[3]!));
  const regionOn = (face: number) => TRIANGLE_FACE_POLYGONS[DUO_CORNER_FACES[face]!.indexOf(index)]!;
  return makePiece(DUO_CORNER_FACES[index]!.flatMap((face) => regionMeshes(face, regionOn(face))));
}
