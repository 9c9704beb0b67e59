/** The Gear Cube's pieces. Each shape is made once, at the top, and turned to every place that has one. */
import {
  type BufferGeometry,
  ConeGeometry,
  CylinderGeometry,
  Group,
  IcosahedronGeometry,
  Matrix4,
  type Mesh,
  type Object3D,
  Vector3,
} from 'three';
import { RoundedBoxGeometry } from 'three/addons/geometries/RoundedBoxGeometry.js';
import { mergeGeometries } from 'three/addons/utils/BufferGeometryUtils.js';
import { Evaluator, INTERSECTION } from 'three-bvh-csg';
import { DEFAULT_FACE_COLORS } from '../../base/cube-colors.ts';
import type { Point } from '../../base/plane-points.ts';
import { placedBrush } from '../toolbox/carved-solids.ts';
import { bodyMaterial, extrudePolygonOnFace, roleMesh, stickerMaterial, stickerMesh } from '../toolbox/piece-meshes.ts';
import { offsetPolygon, roundedRectShape } from '../toolbox/polygons.ts';
import { makePiece, type Piece } from '../toolbox/puzzle-model.ts';
import {
  BAND_RADIUS,
  CENTER_ARM,
  CORNER_BODY,
  CORNER_CAP,
  CORNER_STICKER,
  GEAR_WEDGES,
  HALF,
  HALF_BAND,
  HALF_GEAR,
} from './gear-outlines.ts';
import { CENTER_PLACES, CORNER_PLACES, GEAR_FACES, RING_PLACES } from './gear-state.ts';

export interface Gear extends Piece {
  /** Outwards, at rest. The piece's `group` spins about it, wherever the pivot has taken it. */
  readonly axis: Vector3;
}

const CORE_RADIUS = 0.21 * HALF;
const CAP_HALF = 0.19 * HALF;
const ROOF_RADIUS = 50;
const BAND_HEIGHT = 3.22;
const [X, Y, Z] = [new Vector3(1, 0, 0), new Vector3(0, 1, 0), new Vector3(0, 0, 1)];

/** Between two distances from the middle of the puzzle, along z. */
const slab = (outline: readonly Point[], from: number, depth: number): BufferGeometry =>
  extrudePolygonOnFace(outline, { u: X, v: Y, n: Z, origin: new Vector3(0, 0, from) }, depth);

const merged = (parts: BufferGeometry[]): BufferGeometry =>
  mergeGeometries(parts.map((part) => (part.index ? part.toNonIndexed() : part)));

/** Its top is a right-angled roof with the ridge along x at y = 0: it fills a folded gear, which a cone only touches. */
function roofedCylinder(radius: number): BufferGeometry {
  const cylinder = new CylinderGeometry(radius, radius, radius + 1, 24).translate(0, -(radius + 1) / 2, 0);
  const points = cylinder.getAttribute('position');
  for (let i = 0; i < points.count; i++) points.setY(i, Math.min(points.getY(i), -Math.abs(points.getZ(i))));
  return cylinder;
}

/** Turns it so that its y and z point these ways. */
function facing<Turned extends Object3D>(object: Turned, y: Vector3, z: Vector3): Turned {
  object.quaternion.setFromRotationMatrix(new Matrix4().makeBasis(y.clone().cross(z), y, z));
  return object;
}

/** What lies under the outline on all three faces. The insets differ, so that no two walls lie in one plane. */
export function cornerBlock(): BufferGeometry {
  const evaluator = Object.assign(new Evaluator(), { useGroups: false });
  const thirdTurn = new Matrix4().makeBasis(Y, Z, X);
  const prisms = [0.06, 0.1, 0.14].map((inset, face) => {
    const prism = slab(offsetPolygon(CORNER_BODY, inset), 34.5, HALF - 34.5);
    for (let turn = 0; turn < face; turn++) prism.applyMatrix4(thirdTurn);
    return placedBrush(prism);
  });
  return prisms.reduce((block, prism) => evaluator.evaluate(block, prism, INTERSECTION)).geometry;
}

export function buildGearPieces() {
  const body = bodyMaterial();
  const axle = bodyMaterial(0x0d0d0d, 0x111111, 10);
  const paints = GEAR_FACES.map((face) => stickerMaterial(DEFAULT_FACE_COLORS[face]));
  const sticker = (tile: BufferGeometry, normal: Vector3): Mesh =>
    stickerMesh(tile, paints[CENTER_PLACES.findIndex((place) => place.equals(normal))]!, body);
  const facesAt = (place: Vector3) => CENTER_PLACES.filter((normal) => normal.dot(place) > 0);

  function corners(): Piece[] {
    const block = cornerBlock();
    const rim = merged([slab(offsetPolygon(CORNER_BODY, 0.04), HALF - 9.8, 7.9), slab(CORNER_CAP, HALF - 2, 2.52)]);
    const tile = slab(CORNER_STICKER, HALF + 0.5, 2.6);
    return CORNER_PLACES.map((place) => {
      const normals = facesAt(place);
      const sides = normals.map((z) => {
        const y = normals.find((normal) => normal.clone().cross(z).dot(place) > 0)!;
        return facing(new Group().add(roleMesh('body', rim, body), sticker(tile, z)), y, z);
      });
      sides[0]!.add(roleMesh('body', block, body));
      return makePiece(sides);
    });
  }

  function centers(): Piece[] {
    const cap = merged([
      new RoundedBoxGeometry(2 * CAP_HALF, 2 * CAP_HALF, 12, 2, 4).translate(0, 0, HALF - 6),
      ...[0, 1, 2, 3].map((quarters) => slab(CENTER_ARM, HALF - 5, 5).rotateZ((quarters * Math.PI) / 2)),
    ]);
    const [from, to] = [CORE_RADIUS + 1, HALF - 12];
    const spindle = new CylinderGeometry(5.5, 5.5, to - from, 16).translate(0, (from + to) / 2, 0).rotateX(Math.PI / 2);
    const square = roundedRectShape(2 * CAP_HALF - 8, 2 * CAP_HALF - 8, 8).getPoints();
    const tile = slab(
      square.map(({ x, y }) => [x, y]),
      HALF - 0.02,
      3.12,
    );
    return CENTER_PLACES.map((normal) => {
      const side = new Group().add(roleMesh('body', cap, body), roleMesh('body', spindle, axle), sticker(tile, normal));
      return makePiece([facing(side, normal.y === 0 ? Y : Z, normal)]);
    });
  }

  /** A gear is folded over its edge: each half is built on the face at +z, from the edge at -y. */
  function rings(): Gear[][] {
    const fromEdge = (shape: BufferGeometry) => shape.translate(0, -HALF, 0);
    const half = fromEdge(merged([slab(HALF_GEAR, HALF - 7, 7), slab(HALF_BAND, HALF - 0.02, BAND_HEIGHT + 0.02)]));
    const teeth = GEAR_WEDGES.map((wedge) => fromEdge(slab(offsetPolygon(wedge, 0.25), HALF - 0.02, 3.12)));
    const fold = new CylinderGeometry(BAND_HEIGHT, BAND_HEIGHT, 2 * BAND_RADIUS, 16)
      .rotateZ(Math.PI / 2)
      .translate(0, -HALF, HALF);
    const apex = HALF * Math.SQRT2 - 11.7;
    // Wider than the teeth reach and down into the filling, so that the page does not show under them.
    const hub = merged([
      new ConeGeometry(64, 64, 24).translate(0, apex - 32, 0),
      roofedCylinder(ROOF_RADIUS).translate(0, apex, 0),
      new CylinderGeometry(64, 13, 34, 24).translate(0, apex - 81, 0),
    ]).rotateX(0.75 * Math.PI);
    return RING_PLACES.map((ring) =>
      ring.map((place) => {
        const sides = facesAt(place).map((z) => {
          const side = new Group().add(roleMesh('body', half, body), ...teeth.map((tooth) => sticker(tooth, z)));
          return facing(side, z.clone().sub(place), z);
        });
        sides[0]!.add(roleMesh('body', fold, body), roleMesh('body', hub, axle));
        return { ...makePiece(sides), axis: place.clone().normalize() };
      }),
    );
  }

  const core = makePiece([roleMesh('core', new IcosahedronGeometry(CORE_RADIUS, 3), axle)]);
  return { corners: corners(), centers: centers(), rings: rings(), core };
}
