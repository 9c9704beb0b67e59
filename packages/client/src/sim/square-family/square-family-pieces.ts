/** The shapes of the Square-2 and the Square-4: prisms on outlines of (x, z), as large as a Square-1 and in its colours. */
import { type Material, type Mesh, Vector3 } from 'three';
import type { CubeFace } from '../../base/cube-colors.ts';
import { type Point, pointBetween } from '../../base/plane-points.ts';
import { HALF, MIDDLE_HALF_HEIGHT, SQ1_COLORS } from '../square1/square1-pieces.ts';
import { facesOf, positionOf } from '../toolbox/cube-places.ts';
import {
  axisFaceBasis,
  bodyMaterial,
  extrudePolygonOnFace,
  type FaceBasis,
  pointOnFace,
  roleMesh,
  stickerMaterial,
  stickerMesh,
} from '../toolbox/piece-meshes.ts';
import { centroidOf } from '../toolbox/plane-solids.ts';
import { offsetPolygon, toCounterClockwise, vertexAt } from '../toolbox/polygons.ts';
import { prismGeometry } from '../toolbox/prism.ts';
import { makePiece, type Piece } from '../toolbox/puzzle-model.ts';
import type { SquareFamilySpec } from './square-family-notation.ts';

const STICKER_LIFT = 0.6;
const STICKER_DEPTH = 2;
const CAP_INSET = 5;
const SIDE_MARGIN = 4;

/** Where the ray at an angle, from +x towards +z, leaves the square. */
function squareBoundaryPoint(angle: number): Point {
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  // The wall that the ray meets first belongs to the larger component. At 45 degrees the reach is
  // HALF times the root of 2, which gives the square's corner. The larger component can't be zero.
  const reach = HALF / Math.max(Math.abs(cos), Math.abs(sin));
  return [cos * reach, sin * reach];
}

/** The slots of the two layers count opposite ways round. */
function squareFamilySlotSector(slot: number, isTop: boolean, spec: SquareFamilySpec): Point[] {
  const { slotsPerLayer, unitAngle, sliceAxisAngle } = spec;
  // Slot 0 of the bottom starts a quarter turn before the slice axis, so the bottom's first half
  // fills the positive side of the cut. Counted backwards, the top's second half lies right above
  // it, and these are the halves that a slice exchanges.
  const from = sliceAxisAngle - Math.PI / 2 + (isTop ? slotsPerLayer - 1 - slot : slot) * unitAngle;
  // Three points are enough because the square's corners fall on slot boundaries: from -75 degrees
  // in steps of 30, or from -81 in steps of 18, both reach 45.
  return [[0, 0], squareBoundaryPoint(from), squareBoundaryPoint(from + unitAngle)];
}

function clipSquareToHalfPlane([dx, dz]: Point, isPositive: boolean): Point[] {
  // biome-ignore format: one line
  const square: Point[] = [[-HALF, -HALF], [HALF, -HALF], [HALF, HALF], [-HALF, HALF]];
  // Signed distance from the cut, positive on the side to keep.
  const depthOf = ([x, z]: Point) => (x * dx + z * dz) * (isPositive ? 1 : -1);
  return square.flatMap((corner, k) => {
    const next = vertexAt(square, k + 1);
    const [here, there] = [depthOf(corner), depthOf(next)];
    // An edge is cut where its ends lie strictly on opposite sides; depths of 30 and -10 put the
    // crossing at 0.75 of the way. A corner right on the cut gives a product of 0 and is kept as a
    // corner, so no point comes twice.
    const crossing = here * there < 0 ? [pointBetween(corner, next, here / (here - there))] : [];
    return here >= 0 ? [corner, ...crossing] : crossing;
  });
}

/** On the face of a piece whose corners are given in order. */
function sticker(face: CubeFace, corners: readonly Vector3[], inset: number, body: Material, stickerKey: string): Mesh {
  const normal = positionOf(face);
  // HALF fits walls and caps alike, because the layers also end at HALF above and below the
  // centre. The lift holds the tile clear of the body.
  const basis: FaceBasis = { ...axisFaceBasis(normal), origin: normal.clone().multiplyScalar(HALF + STICKER_LIFT) };
  // Callers give the corners in either direction round, so they are put in one order before the
  // inset is taken.
  const outline = offsetPolygon(toCounterClockwise(corners.map((corner) => pointOnFace(corner, basis))), inset);
  const tile = extrudePolygonOnFace(outline, basis, STICKER_DEPTH);
  return stickerMesh(tile, stickerMaterial(SQ1_COLORS[face]), body, { stickerKey });
}

const raisedTo = (y: number, [x, z]: Point) => new Vector3(x, y, z);

/** The walls of a prism that lie on the outside of the puzzle. */
const outerWalls = (outline: readonly Point[], y1: number, y2: number) =>
  outline.flatMap((from, k) => {
    const to = vertexAt(outline, k + 1);
    const corners = [raisedTo(y1, from), raisedTo(y1, to), raisedTo(y2, to), raisedTo(y2, from)];
    // A wall is outside when its four corners all lie in the plane of one side face, within a
    // rounding error. The walls along the cuts contain the centre line and so fail this.
    return facesOf('RLFB')
      .filter((face) => corners.every((corner) => Math.abs(corner.dot(positionOf(face)) - HALF) < 1e-5))
      .map((face) => ({ face, corners }));
  });

/**
 * Adds to a piece what is needed to tell which wedge it is and where it has been turned to.
 */
export interface Wedge extends Piece {
  readonly pieceId: number;
  /** A point inside it, at rest. */
  readonly probe: Vector3;
}

export function buildWedge(id: number, spec: SquareFamilySpec): Wedge {
  // The top's ids come first: on the Square-4, id 23 is slot 3 of the bottom.
  const [slot, isTop] = [id % spec.slotsPerLayer, id < spec.slotsPerLayer];
  // Heights run from the middle layer outwards, so for the bottom `outer` is the lower one.
  const [cap, inner, outer] = isTop
    ? (['U', MIDDLE_HALF_HEIGHT, HALF] as const)
    : (['D', -MIDDLE_HALF_HEIGHT, -HALF] as const);
  const sector = squareFamilySlotSector(slot, isTop, spec);
  const capCorners = sector.map((point) => raisedTo(outer, point));
  const body = bodyMaterial(SQ1_COLORS.body);
  const piece = makePiece([
    roleMesh('body', prismGeometry(sector, inner, outer), body),
    sticker(cap, capCorners, CAP_INSET, body, `${cap}${slot}`),
    ...outerWalls(sector, inner, outer).map(({ face, corners }) =>
      sticker(face, corners, SIDE_MARGIN, body, `S${cap}${slot}`),
    ),
  ]);
  // Set to half the layer's height, 87.5 above or below the centre, so that the point is inside
  // the body and not on its cap.
  return { ...piece, pieceId: id, probe: centroidOf(capCorners).setY((inner + outer) / 2) };
}

/** The positive half is the one that a slice turns. */
export function buildMiddleHalf(isPositive: boolean, { sliceAxisAngle }: SquareFamilySpec): Piece {
  // The clipping axis is the slice axis, so this cut lines up with the one between the wedges.
  const outline = clipSquareToHalfPlane([Math.cos(sliceAxisAngle), Math.sin(sliceAxisAngle)], isPositive);
  const body = bodyMaterial(SQ1_COLORS.body);
  return makePiece([
    roleMesh('body', prismGeometry(outline, -MIDDLE_HALF_HEIGHT, MIDDLE_HALF_HEIGHT), body),
    ...outerWalls(outline, -MIDDLE_HALF_HEIGHT, MIDDLE_HALF_HEIGHT).map(({ face, corners }, k) =>
      sticker(face, corners, SIDE_MARGIN, body, `M${isPositive ? 'P' : 'N'}${k}`),
    ),
  ]);
}
