/** The Rex Cube's stickers on a face that reaches from -1 to 1. Four circles, each through two of its corners, part them. */
import type { Point } from '../../base/plane-points.ts';
import { arcPoints, circleIntersections, distance, roundPolygonCorners, vertexAt } from '../toolbox/polygons.ts';

/** How far out, on each axis, a corner's cut has its centre. */
export const REX_CUT_CENTER = 1.3;
const RADIUS = Math.hypot(REX_CUT_CENTER + 1, REX_CUT_CENTER - 1);
/** Where the circles cross the face's axes. */
const TIP = Math.sqrt(REX_CUT_CENTER ** 2 + 2) - REX_CUT_CENTER;
const INSET = 0.032;

export interface RexOutline {
  /** The middle, the corner or the side of the face at which it lies. */
  readonly at: Point;
  readonly points: readonly Point[];
}

/** Bounds a sticker, which lies inside it for a `side` of -1 and outside for 1. */
const circle = (x: number, y: number, side: 1 | -1) => ({
  center: [x * REX_CUT_CENTER, y * REX_CUT_CENTER] as Point,
  radius: RADIUS + side * INSET,
});
type Circle = ReturnType<typeof circle>;

const crossingNear = (near: Point, a: Circle, b: Circle): Point =>
  circleIntersections(a.center, a.radius, b.center, b.radius).sort((p, q) => distance(p, near) - distance(q, near))[0]!;

/** The k-th arc runs from near the k-th corner to near the next. */
function betweenArcs(corners: readonly Point[], arcs: readonly Circle[]): Point[] {
  const inset = corners.map((corner, k) => crossingNear(corner, arcs.at(k - 1)!, arcs[k]!));
  return arcs.flatMap(({ center }, k) => arcPoints(center, inset[k]!, vertexAt(inset, k + 1), 16));
}

function rightEdge(): Point[] {
  const [upper, lower] = [circle(-1, 1, 1), circle(-1, -1, 1)];
  const x = 1 - INSET;
  const y = upper.center[1] - Math.sqrt(upper.radius ** 2 - (x - upper.center[0]) ** 2);
  const tip = crossingNear([TIP, 0], upper, lower);
  return [...arcPoints(upper.center, [x, y], tip, 16), ...arcPoints(lower.center, tip, [x, -y], 16), [x, -y]];
}

const quarterTurned = ([x, y]: Point): Point => [-y, x];

function allRound(outline: RexOutline): RexOutline[] {
  const outlines = [outline];
  while (outlines.length < 4) {
    const { at, points } = outlines.at(-1)!;
    outlines.push({ at: quarterTurned(at), points: points.map(quarterTurned) });
  }
  return outlines;
}

export function rexFaceStickerOutlines(): RexOutline[] {
  // biome-ignore format: corners, then arcs
  const center = betweenArcs(
    [[TIP, 0], [0, TIP], [-TIP, 0], [0, -TIP]],
    [circle(-1, -1, -1), circle(1, -1, -1), circle(1, 1, -1), circle(-1, 1, -1)],
  );
  // biome-ignore format: corners, then arcs
  const petal = betweenArcs(
    [[1, 1], [TIP, 0], [0, TIP]],
    [circle(-1, 1, -1), circle(-1, -1, 1), circle(1, -1, -1)],
  );
  const rounded = (points: Point[]) => roundPolygonCorners(points, 0.07, 26, 6);
  return [
    { at: [0, 0], points: rounded(center) },
    ...allRound({ at: [1, 1], points: rounded(petal) }),
    ...allRound({ at: [1, 0], points: rounded(rightEdge()) }),
  ];
}
