/** The Redi Cube's shapes: small cubes at the corners, and edges whose tips meet in the middle of each face. */
import type { Vector3 } from 'three';
import { DEFAULT_FACE_COLORS } from '../../base/cube-colors.ts';
import { SIZE } from '../define.ts';
import { CUBE_CORNERS, facesOf, positionOf } from '../toolbox/cube-places.ts';
import {
  bodyMaterial,
  coreSphere,
  roleMesh,
  stickerMaterial,
  stickersOnFace,
  type TileSettings,
} from '../toolbox/piece-meshes.ts';
import { centroidOf, fibonacciSpherePoints, hullGeometry } from '../toolbox/plane-solids.ts';
import { makePiece, type Piece } from '../toolbox/puzzle-model.ts';

const HALF = 2 * SIZE;
const INNER = HALF / 3;
const ROUNDING = 7;
const TILE: TileSettings = { inset: (reach) => 0.07 * reach, lift: 0.5, rounding: 0.16, depth: 6, segments: 8 };

/** Of an edge on one face: from the face's middle towards the edge, and along the edge. */
// biome-ignore format: one line
const PENTAGON = [[HALF, -INNER], [HALF, INNER], [INNER, INNER], [0, 0], [INNER, -INNER]] as const;

function buildPiece(place: string, points: readonly Vector3[]): Piece {
  const centroid = centroidOf(points);
  const ball = fibonacciSpherePoints(24);
  const cloud = points.flatMap((point) => {
    const pulled = point.clone().lerp(centroid, Math.min(0.45, ROUNDING / point.distanceTo(centroid)));
    return ball.map((direction) => pulled.clone().addScaledVector(direction, ROUNDING));
  });
  const body = bodyMaterial();
  const stickers = facesOf(place).flatMap((face) =>
    stickersOnFace(points, positionOf(face), HALF, TILE, stickerMaterial(DEFAULT_FACE_COLORS[face]), body),
  );
  return makePiece([roleMesh('body', hullGeometry(cloud), body), ...stickers]);
}

export function buildRediEdge(edge: string): Piece {
  const [first, second] = facesOf(edge).map(positionOf) as [Vector3, Vector3];
  const alongEdge = first.clone().cross(second);
  const pentagon = (face: Vector3, other: Vector3) =>
    PENTAGON.map(([across, along]) =>
      face.clone().multiplyScalar(HALF).addScaledVector(other, across).addScaledVector(alongEdge, along),
    );
  // The two points on the edge itself belong to both.
  return buildPiece(edge, [...pentagon(first, second), ...pentagon(second, first).slice(2)]);
}

export function buildRediCorner(corner: string): Piece {
  const middle = positionOf(corner).multiplyScalar(HALF - INNER);
  const box = CUBE_CORNERS.map((other) => middle.clone().addScaledVector(positionOf(other), INNER));
  return buildPiece(corner, box);
}

export const buildRediCore = () => coreSphere(1.35 * INNER, bodyMaterial());
