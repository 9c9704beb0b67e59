/** The shapes of which every cube is drawn, built once. Stickers lie in the x-y plane and face +z. */
import {
  BoxGeometry,
  BufferAttribute,
  BufferGeometry,
  Color,
  ExtrudeGeometry,
  Path,
  PlaneGeometry,
  Shape,
  ShapeGeometry,
  SphereGeometry,
  Vector2,
  Vector3,
} from 'three';
import { COLORS, SIZE, STICKER_BORDER_WIDTH, STICKER_CORNER_RADIUS, STICKER_INNER } from '../define.ts';

export const SPHERE_RADIUS = SIZE / 2 - 2;
const _STICKER_DEPTH = 0.1;
/** Enough for a corner of seven units; a 7x7x7 has 1,176 of them. */
const curveSegments = 6;

/** A box with its edges and corners cut off. Each corner has three vertices, shared so that the bevels shade smoothly. */
function chamferedBox(): BufferGeometry {
  // The bits of `corner` give the signs of x, y and z. Vertex 17 is corner 5 with face axis 2: at
  // +x, -y, +z, with the full half size along z and drawn in by the border along x and y.
  const points = Array.from({ length: 24 }, (_, vertex) => {
    const [corner, faceAxis] = [Math.floor(vertex / 3), vertex % 3];
    const along = (axis: number) =>
      ((corner >> axis) & 1 ? 1 : -1) * (SIZE / 2 - (axis === faceAxis ? 0 : STICKER_BORDER_WIDTH));
    return new Vector3(along(0), along(1), along(2));
  });
  const triangles: number[] = [];
  const triangle = (a: number, b: number, c: number) => {
    // The box is convex about the origin, so a positive triple product means counter-clockwise
    // seen from outside. Otherwise two vertices swap, and callers need not mind the winding.
    const isOutward = points[a]!.clone().cross(points[b]!).dot(points[c]!) > 0;
    triangles.push(a, ...(isOutward ? [b, c] : [c, b]));
  };
  // The four must go round the outline in order, for the quad is split along the diagonal from a
  // to c.
  const quad = (a: number, b: number, c: number, d: number) => {
    triangle(a, b, c);
    triangle(a, c, d);
  };
  for (let corner = 0; corner < 8; corner++) {
    triangle(3 * corner, 3 * corner + 1, 3 * corner + 2);
    for (let axis = 0; axis < 3; axis++) {
      const [next, last] = [(axis + 1) % 3, (axis + 2) % 3];
      const [own, u, v] = [1 << axis, 1 << next, 1 << last];
      const at = (steps: number, faceAxis: number) => 3 * (corner | steps) + faceAxis;
      // Only the corner with both bits clear draws a face, which gives two faces an axis and none
      // twice.
      if (!(corner & (u | v))) quad(at(0, axis), at(u, axis), at(u | v, axis), at(v, axis));
      // Likewise the lower end of an edge draws its bevel, four an axis. With the eight corner
      // triangles that makes 44 triangles.
      if (!(corner & own)) quad(at(0, next), at(own, next), at(own, last), at(0, last));
    }
  }
  const geometry = new BufferGeometry().setFromPoints(points).setIndex(triangles);
  geometry.computeVertexNormals();
  return geometry;
}

/**
 * Each rounded corner is a curve whose control point is the corner of the plain square. The arrow
 * is a hole in the sticker, so what lies behind shows through it.
 */
function stickerOutline(hasArrow: boolean): Shape {
  const half = STICKER_INNER / 2;
  const straight = half - STICKER_CORNER_RADIUS;
  const shape = new Shape().moveTo(-straight, -half);
  shape.lineTo(straight, -half).quadraticCurveTo(half, -half, half, -straight);
  shape.lineTo(half, straight).quadraticCurveTo(half, half, straight, half);
  shape.lineTo(-straight, half).quadraticCurveTo(-half, half, -half, straight);
  shape.lineTo(-half, -straight).quadraticCurveTo(-half, -half, -straight, -half);
  if (!hasArrow) return shape;
  // With a half of 10, the tip is at 6, the wings reach 4.8 to each side and the shaft 2.4.
  const tip = 0.6 * half;
  const wing = 0.8 * tip;
  // biome-ignore format: one outline
  const arrow = [[0, tip], [-wing, 0], [-wing / 2, 0], [-wing / 2, -tip], [wing / 2, -tip], [wing / 2, 0], [wing, 0]];
  shape.holes.push(new Path(arrow.map(([x, y]) => new Vector2(x, y))));
  return shape;
}

/**
 * Bevels are on by default in three.js and would widen the outline.
 */
const extruded = (shape: Shape) =>
  new ExtrudeGeometry(shape, { depth: _STICKER_DEPTH, bevelEnabled: false, curveSegments });

function darkUnitBox(): BufferGeometry {
  const box = new BoxGeometry(1, 1, 1);
  const core = new Color(COLORS.Core).toArray();
  // The index modulo 3 repeats red, green and blue for each vertex. The colours show only on a
  // material that uses vertex colours.
  const colors = Float32Array.from({ length: 3 * box.getAttribute('position').count }, (_, at) => core[at % 3]!);
  return box.setAttribute('color', new BufferAttribute(colors, 3));
}

/**
 * These geometries are shared by whoever imports them, so changing or disposing of one in place
 * affects all its users.
 */
export const _FRAME = chamferedBox();
export const _FRAME_LOW = new BoxGeometry(SIZE, SIZE, SIZE);
/** Fills the gaps that the bevels leave between pieces. */
export const _INNER = new BoxGeometry(SIZE - 1, SIZE - 1, SIZE - 1);
export const _SPHERE = new SphereGeometry(SPHERE_RADIUS, 32, 24);
export const _STICKER = extruded(stickerOutline(false));
export const _ARROW = extruded(stickerOutline(true));
export const _HINT = new ShapeGeometry(stickerOutline(false), curveSegments);
export const _HINT_ARROW = new ShapeGeometry(stickerOutline(true), curveSegments);
export const _STICKER_LOW = new PlaneGeometry(STICKER_INNER, STICKER_INNER).translate(0, 0, _STICKER_DEPTH / 2);
export const _PANEL = darkUnitBox();
