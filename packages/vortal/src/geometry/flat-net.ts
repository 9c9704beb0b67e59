/** From points on the puzzle to points of a picture: its faces unfolded into a net, or its front beside its back. */
import type { CutSolid } from './cut-solid.ts';
import { initialRotation } from './display-orientation.ts';
import type { Quat } from './quat.ts';
import type { Solid } from './solid.ts';

export type Point2d = readonly [x: number, y: number];
export type Edge2d = readonly [from: Point2d, to: Point2d];
export type Mapping2d = (face: number, point: Quat) => Point2d;

/** A point p of the face lies at (p·P, p·Q) + offset. P and Q lie in the face, so its centre falls on the offset. */
export type FaceProjection = readonly [P: Quat, Q: Quat, offset: Point2d];

export interface Frame {
  readonly width: number;
  readonly height: number;
  readonly margin: number;
}

/** The projection that lays an edge of a face on an edge in the picture. */
export function project2d(solid: Solid, face: number, edge: number, [[ax, ay], [bx, by]]: Edge2d): FaceProjection {
  const [vertices] = solid.faceNames[face]!;
  const start = vertices[edge]!;
  const side = vertices[(edge + 1) % vertices.length]!.sub(start);
  const along = side.normalize();
  const across = along.cross(solid.facePlanes[face]![0]).normalize();
  const [dx, dy] = [(bx - ax) / side.len(), (by - ay) / side.len()];
  const P = along.smul(dx).sub(across.smul(dy));
  const Q = across.smul(dx).sum(along.smul(dy));
  return [P, Q, [ax - P.dot(start), ay - Q.dot(start)]];
}

const projected = ([P, Q, [x, y]]: FaceProjection, point: Quat, shrink = 1): Point2d => [
  x + shrink * point.dot(P),
  y + shrink * point.dot(Q),
];

/** Lays the first edge of face 0 down, and each face that the net names against the edge it shares with its row's. */
function unfold(solid: Solid, firstEdge: Edge2d): FaceProjection[] {
  const { facenames } = solid.swizzler;
  const projections = [project2d(solid, 0, 0, firstEdge)];
  for (const [own, ...others] of solid.net) {
    const face = facenames.indexOf(own!);
    const projection = projections[face];
    if (!projection) throw new Error('Bad edge description; first edge not connected.');
    const corners = solid.faceNames[face]![0].map((vertex) => projected(projection, vertex));
    for (const other of others.filter(Boolean).map((name) => facenames.indexOf(name))) {
      const edge = solid.faceNeighbors[face]!.indexOf(other);
      const shared: Edge2d = [corners[(edge + 1) % corners.length]!, corners[edge]!];
      projections[other] ??= project2d(solid, other, solid.faceNeighbors[other]!.indexOf(face), shared);
    }
  }
  return projections;
}

/** The net as large as the frame allows, in its middle. A `shrink` below 1 opens gaps between the faces. */
export function netMapping(solid: Solid, { width, height, margin }: Frame, shrink: number): Mapping2d {
  const [innerWidth, innerHeight] = [width - 2 * margin, height - 2 * margin];
  const corners = unfold(solid, [
    [1, 0],
    [0, 0],
  ]).flatMap((projection, face) => solid.faceNames[face]![0].map((vertex) => projected(projection, vertex)));
  const [xs, ys] = [corners.map(([x]) => x), corners.map(([, y]) => y)];
  const [left, right, bottom, top] = [Math.min(...xs), Math.max(...xs), Math.min(...ys), Math.max(...ys)];
  const scale = Math.min(innerWidth / (right - left), innerHeight / (top - bottom));
  const x0 = (innerWidth - scale * (right + left)) / 2;
  const y0 = (innerHeight - scale * (top + bottom)) / 2;
  const projections = unfold(solid, [
    [x0 + scale, y0],
    [x0, y0],
  ]);
  return (face, point) => {
    const [x, y] = projected(projections[face]!, point, shrink);
    return [margin + x, margin + innerHeight - y];
  };
}

/** The faces that look at the viewer on the left, the others mirrored on the right. */
export function frontAndBackMapping(solid: CutSolid, { width, height, margin }: Frame): Mapping2d {
  const [innerWidth, innerHeight] = [width - 2 * margin, height - 2 * margin];
  const rotation = initialRotation(solid);
  const corners = solid.vertexNames.map(([vertex]) => vertex.rotatepoint(rotation));
  const reachX = Math.max(...corners.map(({ b }) => Math.abs(b)));
  const reachY = Math.max(...corners.map(({ c }) => Math.abs(c)));
  const scale = Math.min(innerHeight / reachY / 2, (innerWidth - margin) / reachX / 4);
  const apart = margin / 2 + innerWidth / 4;
  return (face, point) => {
    const side = solid.facePlanes[face]![0].rotateplane(rotation).d < 0 ? 1 : -1;
    const { b: x, c: y } = point.rotatepoint(rotation);
    return [width / 2 + side * (apart - x * scale), height / 2 + y * scale];
  };
}
