/** The Rex Cube's shapes, carved out of a block by a ball at each corner. */
import { BoxGeometry, type BufferGeometry, IcosahedronGeometry, Matrix4, type Mesh, type Vector3 } from 'three';
import { Brush, Evaluator, INTERSECTION, SUBTRACTION } from 'three-bvh-csg';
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
import { REX_EDGES, REX_FACES, REX_KINDS, type RexKind } from './rex-state.ts';

/**
 * Half the block's edge. The outlines, which reach from -1 to 1, are scaled by it.
 */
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

/**
 * Splits `at` into the normal and an offset within the face, then shrinks the offset to 0.6. A
 * petal's offset of (1, 1) becomes (0.6, 0.6), well inside the petal, and a centre's stays (0, 0).
 * The factor 0.999 keeps the point just under the surface.
 */
function facePlace(face: CubeFace, at: Vector3): Place {
  const normal = positionOf(face);
  const within = at.clone().sub(normal).multiplyScalar(0.6).addScaledVector(normal, 0.999);
  return { faces: [face], at, within: within.multiplyScalar(HALF) };
}

/**
 * The order here is the numbering of pieces and slots that `REX_CYCLES` uses: petal 4 × face + k
 * belongs to that face. Reordering faces, corners or edges would need new cycles.
 */
const PLACES: Readonly<Record<RexKind, readonly Place[]>> = {
  centers: facesOf(REX_FACES).map((face) => facePlace(face, positionOf(face))),
  petals: facesOf(REX_FACES).flatMap((face) => cornersAt(face).map((corner) => facePlace(face, positionOf(corner)))),
  edges: REX_EDGES.map((edge) => {
    const at = positionOf(edge);
    return { faces: facesOf(edge), at, within: at.clone().multiplyScalar(0.985 * HALF) };
  }),
};

/**
 * One piece of each kind is carved. These three are neighbours: most cuts are made once for all, and where a ball parts
 * them, both sides of its cut are kept.
 */
const CARVED = { centers: PLACES.centers[0]!.within, petals: PLACES.petals[0]!.within, edges: PLACES.edges[2]!.within };

function carveShapes(): Record<RexKind, BufferGeometry> {
  const evaluator = new Evaluator();
  // The results carry no texture coordinates and no material groups, as each body is drawn with a
  // single material.
  evaluator.attributes = ['position', 'normal'];
  evaluator.useGroups = false;
  const shape = new IcosahedronGeometry(BALL_RADIUS, 5);
  const balls = CUBE_CORNERS.map((corner) =>
    placedBrush(shape, positionOf(corner).multiplyScalar(REX_CUT_CENTER * HALF)),
  );
  // Tells on which side of a ball a piece lies by testing its inner point alone. In units of
  // `HALF` the radius is about 2.34. A centre's point is about 1.86 from the balls at its own
  // face's corners and about 2.94 from the other four.
  const holds = (ball: Brush, kind: RexKind) => ball.position.distanceTo(CARVED[kind]) < BALL_RADIUS;
  const parting = balls.filter((ball) => new Set(REX_KINDS.map((kind) => holds(ball, kind))).size > 1);
  const common = balls.filter((ball) => !parting.includes(ball));
  // The common balls hold either all three kinds or none, so asking for the centre answers for the
  // others as well.
  const inside = ownSlots(common.length).filter((k) => holds(common[k]!, 'centers'));
  const block = placedBrush(new BoxGeometry(2 * HALF, 2 * HALF, 2 * HALF));

  const shapes: Partial<Record<RexKind, BufferGeometry>> = {};
  // Splits the solid by the first ball and hands each half on with the kinds that lie in it, until
  // no ball is left. Kinds that no ball had parted would end up sharing one geometry.
  function part(solid: Brush, kinds: readonly RexKind[], [ball, ...others]: readonly Brush[]): void {
    if (!ball) {
      for (const kind of kinds) shapes[kind] = solid.geometry;
      return;
    }
    // A side without any kind is dropped, so no solid is computed for it.
    const sides = [true, false]
      .map((isInside) => ({ isInside, kinds: kinds.filter((kind) => holds(ball, kind) === isInside) }))
      .filter((side) => side.kinds.length > 0);
    const solids = sides.map(() => new Brush());
    evaluator.evaluate(
      solid,
      ball,
      sides.map(({ isInside }) => (isInside ? INTERSECTION : SUBTRACTION)),
      solids,
    );
    for (const [k, side] of sides.entries()) part(solids[k]!, side.kinds, others);
  }
  part(placedBrush(carvePiece(evaluator, block, common, inside)), REX_KINDS, parting);
  return shapes as Record<RexKind, BufferGeometry>;
}

export function buildRexPieces(): Record<RexKind, Piece[]> {
  const shapes = carveShapes();
  const body = bodyMaterial();
  // Made for the front, and turned to the other faces.
  const front = { ...axisFaceBasis(positionOf('F')), origin: positionOf('F').multiplyScalar(HALF + STICKER_LIFT) };
  const tiles = rexFaceStickerOutlines().map(({ at, points }) => {
    const outline = points.map(([x, y]): Point => [x * HALF, y * HALF]);
    return { at, tile: extrudePolygonOnFace(outline, front, STICKER_DEPTH) };
  });

  function sticker(face: CubeFace, at: Vector3): Mesh {
    const { u, v, n } = axisFaceBasis(positionOf(face));
    // The dot products are exactly -1, 0 or 1 because the axes are those of the cube, so `===`
    // will do. It also matches the -0 that quarter turns leave in `at`, which `Object.is` would
    // not.
    const { tile } = tiles.find(({ at: [x, y] }) => x === at.dot(u) && y === at.dot(v))!;
    const mesh = stickerMesh(tile, stickerMaterial(DEFAULT_FACE_COLORS[face]), body);
    // Turns x, y and z into the face's own axes, so that all faces can share the front's tiles.
    mesh.setRotationFromMatrix(new Matrix4().makeBasis(u, v, n));
    return mesh;
  }

  function piecesOf(kind: RexKind): Piece[] {
    // A piece's index in the result is its id, so the order of `PLACES` must be kept.
    return PLACES[kind].map(({ faces, at, within }) =>
      makePiece([
        roleMesh('body', turnedCopy(shapes[kind], CARVED[kind], within), body),
        ...faces.map((face) => sticker(face, at)),
      ]),
    );
  }

  return { centers: piecesOf('centers'), petals: piecesOf('petals'), edges: piecesOf('edges') };
}
