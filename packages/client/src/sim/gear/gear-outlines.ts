/** The flat shapes of the Gear Cube's pieces, all counter-clockwise. */
import { Path } from 'three';
import { type Point, pointAround } from '../../base/plane-points.ts';
import { SIZE } from '../define.ts';

export const HALF = 2 * SIZE;
export const BAND_RADIUS = 43.75;

const GEAR_RADIUS = 44;
const TOOTH = { halfWidth: 8.5, reach: 62, tipRounding: 3.5, rootRounding: 5 };
/** From the middle of an edge to the corners: a spinning gear then passes them, and nothing need be carved out for it. */
const CLEARANCE = 69.5;

const degreesOf = (sine: number): number => (Math.asin(sine) * 180) / Math.PI;

const arc = (center: Point, radius: number, from: number, to: number, segments: number): Point[] =>
  Array.from({ length: segments + 1 }, (_, k) => pointAround(center, radius, from + ((to - from) * k) / segments));

/** In a face's first quadrant, from the notch by the centre past one gear to the corner, and back past the other. */
function cornerOutline(notch: readonly Point[], inner: number, outer: number): Point[] {
  const [from, to] = [180 - degreesOf(inner / CLEARANCE), 90 + degreesOf((HALF - outer) / CLEARANCE)];
  const half = [
    ...notch,
    ...arc([HALF, 0], CLEARANCE, from, to, 8).with(-1, [outer, pointAround([0, 0], CLEARANCE, to)[1]]),
  ];
  return [...half, [outer, outer], ...half.map(([x, y]): Point => [y, x]).reverse()];
}

// biome-ignore format: one outline a line
export const CORNER_BODY = cornerOutline([[62.4, 59.5], [64, 47.9]], 47.9, 118.5);
// biome-ignore format: one outline a line
export const CORNER_STICKER = cornerOutline([[62.4, 59.5], [64.2, 46.7], [65.4, 44.7], [66.6, 44.2]], 44.2, 118.6);
/** Under the sticker, and out to the cube's edges. */
export const CORNER_CAP = CORNER_STICKER.map(([x, y]): Point => [x >= 118 ? HALF : x, y >= 118 ? HALF : y]);

/** The rim of a sixth of a gear about the origin, its tooth along x. */
function toothRim(): Point[] {
  const { halfWidth, reach, tipRounding, rootRounding } = TOOTH;
  const root = Math.sqrt(GEAR_RADIUS ** 2 - halfWidth ** 2);
  const filletStart = -degreesOf((halfWidth + rootRounding) / GEAR_RADIUS);
  const half = new Path()
    .moveTo(...pointAround([0, 0], GEAR_RADIUS, -30))
    .lineTo(...pointAround([0, 0], GEAR_RADIUS, (filletStart - 30) / 2))
    .lineTo(...pointAround([0, 0], GEAR_RADIUS, filletStart))
    .quadraticCurveTo(root, -halfWidth, root + rootRounding, -halfWidth)
    .lineTo(reach - tipRounding, -halfWidth)
    .quadraticCurveTo(reach, -halfWidth, reach, tipRounding - halfWidth)
    .getPoints(3);
  return [...half.map(({ x, y }): Point => [x, y]), ...half.map(({ x, y }): Point => [x, -y]).reverse()];
}

/** The three sixths of a gear that lie on one face. The cube's edge is the x axis. */
export const GEAR_WEDGES: readonly Point[][] = [30, 90, 150].map((degrees) => {
  const [cos, sin] = pointAround([0, 0], 1, degrees);
  return [[0, 0], ...toothRim().map(([x, y]): Point => [x * cos - y * sin, x * sin + y * cos])];
});

export const HALF_GEAR: readonly Point[] = GEAR_WEDGES.flatMap((wedge, k) => wedge.slice(k === 0 ? 1 : 2));

const bandDegrees = degreesOf(9.4 / BAND_RADIUS);
export const HALF_BAND: readonly Point[] = [
  ...arc([0, 0], BAND_RADIUS, 0, bandDegrees, 2),
  ...arc([0, 0], BAND_RADIUS, 180 - bandDegrees, 180, 2),
];

const [armWidth, armReach] = [24, 48];
const armDegrees = degreesOf(armWidth / Math.hypot(HALF - armReach, armWidth));
/** Beside a centre, towards the gear at x = `HALF`, whose curve it follows. */
// biome-ignore format: the outer side, then the notched inner one
export const CENTER_ARM: readonly Point[] = [
  ...arc([HALF, 0], Math.hypot(HALF - armReach, armWidth), 180 + armDegrees, 180 - armDegrees, 6),
  [38.4, armWidth], [38.4, 12], [41.5, 12], [41.5, -12], [38.4, -12], [38.4, -armWidth],
];
