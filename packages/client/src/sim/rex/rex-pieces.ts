/** The Rex Cube's shapes, carved out of a block by a ball at each corner. */
import { BoxGeometry, type BufferGeometry, IcosahedronGeometry, Matrix4, type Mesh, type Vector3 } from 'three';
import { type Brush, Evaluator } from 'three-bvh-csg';
import { type CubeFace, DEFAULT_FACE_COLORS } from '../../base/cube-colors.ts';
import type { Point } from '../../base/plane-points.ts';
import { SIZE } from '../define.ts';
import { carvePiece, placedBrush, turnedCopy } from '../toolbox/carved-solids.ts';
import { CUBE_CORNERS, cornersAt, facesOf, positionOf } from '../toolbox/cube-places.ts';
import { ownSlots } from '../toolbox/move-words.ts';
import {
  axisFaceBasis,
  bodyMaterial,
  extrudePolygonOnFace,
  roleMesh,
  stickerMaterial,
  stickerMesh,
} from '../toolbox/piece-meshes.ts';
import { makePiece, type Piece } from '../toolbox/puzzle-model.ts';
import { REX_CUT_CENTER, rexFaceStickerOutlines } from './rex-outlines.ts';
import { REX_EDGES, REX_FACES, type RexKind } from './rex-state.ts';

const HALF = 2 * SIZE;
/** Reaches the three corners next to its own. */
const BALL_RADIUS = HALF * Math.hypot(REX_CUT_CENTER - 1, REX_CUT_CENTER - 1, REX_CUT_CENTER + 1);
const STICKER_LIFT = 0.01 * SIZE;
const STICKER_DEPTH = 0.13 * SIZE;

/** A piece shows on these faces, at this face, corner or edge of the cube. */
interface Place {
  readonly faces: readonly CubeFace[];
  readonly at: Vector3;
  /** Just inside it. */
  readonly within: Vector3;
}

function facePlace(face: CubeFace, at: Vector3): Place {
  const normal = positionOf(face);
  const within = at.clone().sub(normal).multiplyScalar(0.6).addScaledVector(normal, 0.999);
  return { faces: [face], at, within: within.multiplyScalar(HALF) };
}

const PLACES: Readonly<Record<RexKind, readonly Place[]>> = {
  centers: facesOf(REX_FACES).map((face) => facePlace(face, positionOf(face))),
  petals: facesOf(REX_FACES).flatMap((face) => cornersAt(face).map((corner) => facePlace(face, positionOf(corner)))),
  edges: REX_EDGES.map((edge) => {
    const at = positionOf(edge);
    return { faces: facesOf(edge), at, within: at.clone().multiplyScalar(0.985 * HALF) };
  }),
};

/** One piece of each kind is carved. These three are neighbours, so most of their cuts are made once for all. */
const CARVED = { centers: PLACES.centers[0]!.within, petals: PLACES.petals[0]!.within, edges: PLACES.edges[2]!.within };

function makeCarver(): (within: Vector3) => BufferGeometry {
  const evaluator = new Evaluator();
  evaluator.attributes = ['position', 'normal'];
  const shape = new IcosahedronGeometry(BALL_RADIUS, 5);
  const balls = CUBE_CORNERS.map((corner) =>
    placedBrush(shape, positionOf(corner).multiplyScalar(REX_CUT_CENTER * HALF)),
  );
  const holds = (ball: Brush, point: Vector3) => ball.position.distanceTo(point) < BALL_RADIUS;
  function carve(solid: Brush, by: readonly Brush[], within: Vector3): BufferGeometry {
    const inside = ownSlots(by.length).filter((k) => holds(by[k]!, within));
    return carvePiece(evaluator, solid, by, inside);
  }
  const parting = balls.filter((ball) => holds(ball, CARVED.centers) !== holds(ball, CARVED.edges));
  const common = balls.filter((ball) => !parting.includes(ball));
  const block = placedBrush(new BoxGeometry(2 * HALF, 2 * HALF, 2 * HALF));
  const rough = placedBrush(carve(block, common, CARVED.centers));
  return (within) => carve(rough, parting, within);
}

export function buildRexPieces(): Record<RexKind, Piece[]> {
  const carvedAt = makeCarver();
  const body = bodyMaterial();
  // Made for the front, and turned to the other faces.
  const front = { ...axisFaceBasis(positionOf('F')), origin: positionOf('F').multiplyScalar(HALF + STICKER_LIFT) };
  const tiles = rexFaceStickerOutlines().map(({ at, points }) => {
    const outline = points.map(([x, y]): Point => [x * HALF, y * HALF]);
    return { at, tile: extrudePolygonOnFace(outline, front, STICKER_DEPTH) };
  });

  function sticker(face: CubeFace, at: Vector3): Mesh {
    const { u, v, n } = axisFaceBasis(positionOf(face));
    const { tile } = tiles.find(({ at: [x, y] }) => x === at.dot(u) && y === at.dot(v))!;
    const mesh = stickerMesh(tile, stickerMaterial(DEFAULT_FACE_COLORS[face]), body);
    mesh.setRotationFromMatrix(new Matrix4().makeBasis(u, v, n));
    return mesh;
  }

  function piecesOf(kind: RexKind): Piece[] {
    const first = CARVED[kind];
    const carved = carvedAt(first);
    return PLACES[kind].map(({ faces, at, within }) =>
      makePiece([roleMesh('body', turnedCopy(carved, first, within), body), ...faces.map((face) => sticker(face, at))]),
    );
  }

  return { centers: piecesOf('centers'), petals: piecesOf('petals'), edges: piecesOf('edges') };
}
