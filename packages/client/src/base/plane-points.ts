export type Point = readonly [x: number, y: number];

/** The point at this fraction of the way from one point to another. */
export const pointBetween = (from: Point, to: Point, fraction: number): Point => [
  from[0] + (to[0] - from[0]) * fraction,
  from[1] + (to[1] - from[1]) * fraction,
];

/** On a screen, whose y axis points down, the angle runs clockwise from the right. */
export function pointAround([x, y]: Point, radius: number, degrees: number): Point {
  const angle = (degrees * Math.PI) / 180;
  return [x + radius * Math.cos(angle), y + radius * Math.sin(angle)];
}
