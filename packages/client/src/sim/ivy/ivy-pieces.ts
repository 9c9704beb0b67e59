/** The Ivy Cube's shapes, carved out of a block by a ball at each corner that turns. */
import { BoxGeometry, DoubleSide, type Mesh, MeshLambertMaterial } from 'three';
import { Evaluator } from 'three-bvh-csg';
import { type CubeFace, DEFAULT_FACE_COLORS } from '../../base/cube-colors.ts';
import type { Point } from '../../base/plane-points.ts';
import { SIZE } from '../define.ts';
import { carvePiece, orientedIcosphere, placedBrush, turnedCopy } from '../toolbox/carved-solids.ts';
import { cornersAt, facesOf, positionOf } from '../toolbox/cube-places.ts';
import { axisFaceBasis, extrudePolygonOnFace, pointOnFace, roleMesh, stickerMesh } from '../toolbox/piece-meshes.ts';
import { arcPoints, circleIntersections } from '../toolbox/polygons.ts';
import { makePiece, type Piece } from '../toolbox/puzzle-model.ts';
import { IVY_CORNERS } from './ivy-notation.ts';

const EDGE = 3 * SIZE;
const LEAF_RADIUS = 0.97 * EDGE;
const STICKER_LIFT = 0.004 * EDGE;
const STICKER_DEPTH = 0.03 * EDGE;
const ARC_POINTS = 24;
/** As the solver numbers the centres. */
const FACES = facesOf('URFBLD');

/** Each outline is given one of the two corners of its face that turn; the other lies opposite. */
type Outline = (corner: Point) => Point[];

const petal: Outline = ([x, y]) => [[x, y], ...arcPoints([-x, -y], [x, -y], [-x, y], ARC_POINTS), [-x, y]];

const leaf: Outline = ([x, y]) => {
  const [from, to] = circleIntersections([x, y], LEAF_RADIUS, [-x, -y], LEAF_RADIUS);
  return [...arcPoints([x, y], from, to, ARC_POINTS), ...arcPoints([-x, -y], to, from, ARC_POINTS)];
};

const pointOf = (place: string) => positionOf(place).multiplyScalar(EDGE / 2);

export function buildIvyPieces(): Record<'corners' | 'centers', Piece[]> {
  const evaluator = new Evaluator();
  const block = placedBrush(new BoxGeometry(EDGE, EDGE, EDGE));
  const balls = IVY_CORNERS.map(pointOf).map((corner) => placedBrush(orientedIcosphere(EDGE, corner), corner));
  const body = new MeshLambertMaterial({ color: 0x161616, side: DoubleSide });

  function sticker(face: CubeFace, outline: Outline, corner: string): Mesh {
    const normal = positionOf(face);
    const basis = { ...axisFaceBasis(normal), origin: pointOf(face).addScaledVector(normal, STICKER_LIFT) };
    const tile = extrudePolygonOnFace(outline(pointOnFace(pointOf(corner), basis)), basis, STICKER_DEPTH);
    return stickerMesh(tile, new MeshLambertMaterial({ color: DEFAULT_FACE_COLORS[face] }), body);
  }

  /** Of a centre or a corner. With the corners that turn it, it says how the piece lies as well as where. */
  const landmarkOf = (place: string) => pointOf(place).add(pointOf(cornersAt(place, IVY_CORNERS)[0]!));

  function piecesAt(places: readonly string[], outline: Outline): Piece[] {
    const first = places[0]!;
    const inside = cornersAt(first, IVY_CORNERS).map((corner) => IVY_CORNERS.indexOf(corner));
    const carved = carvePiece(evaluator, block, balls, inside);
    return places.map((place) =>
      makePiece([
        roleMesh('body', turnedCopy(carved, landmarkOf(first), landmarkOf(place)), body),
        ...facesOf(place).map((face) => sticker(face, outline, cornersAt(place, IVY_CORNERS)[0]!)),
      ]),
    );
  }

  return { corners: piecesAt(IVY_CORNERS, petal), centers: piecesAt(FACES, leaf) };
}
