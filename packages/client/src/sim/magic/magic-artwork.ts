/**
 * The rings printed on the folding-panel puzzles.
 *
 * They are drawn whole, over the puzzle as it lies at either end of its route, and then cut up into its tiles:
 * so they join up exactly there, and nowhere else.
 */

import { type Point, pointBetween } from '../../base/plane-points.ts';
import type { MagicKind } from '../../puzzles/notation/magic-notation.ts';
import { magicRouteLength } from '../../puzzles/notation/magic-route.ts';
import { magicPoseBounds, magicPoses, type TilePose } from './magic-poses.ts';

export const MAGIC_TILE_COLOR = '#211d24';
export const MAGIC_EDGE_COLOR = '#675e69';

/** In the tile's own frame, with its centre at the origin. Later areas cover earlier ones. */
export interface TileArea {
  readonly color: string;
  readonly polygons: readonly (readonly Point[])[];
}

export interface TileFaces {
  readonly front: readonly TileArea[];
  readonly back: readonly TileArea[];
}

interface Ring {
  readonly center: Point;
  readonly rx: number;
  readonly ry: number;
  readonly tilt: number;
}

/** Half its width, and its colour. */
type Band = readonly [number, string];

// biome-ignore format: widest first
const ringBands: Readonly<Record<MagicKind, readonly Band[]>> = {
  magic: [[0.042, '#735111'], [0.026, '#efbb38'], [0.01, '#fff1aa']],
  mmagic: [[0.042, '#625e78'], [0.026, '#d7daf1'], [0.01, '#ffffff']],
};
const crossingMargin: Band = [0.07, MAGIC_TILE_COLOR];
const printedHalfWidth = 0.484;
const fullTurn = 2 * Math.PI;

function frontRings(kind: MagicKind, poses: readonly TilePose[]): Ring[] {
  const { minX, minY, maxY } = magicPoseBounds(poses);
  const [length, rx] = kind === 'magic' ? [3, 0.39] : [5, 0.67];
  return Array.from({ length }, (_, i) => ({ center: [minX + 1 + i, (minY + maxY) / 2], rx, ry: 0.77, tilt: -0.2 }));
}

/** A circle wherever four tiles meet. */
function backRings(kind: MagicKind, poses: readonly TilePose[]): Ring[] {
  const { minX, maxX, minY, maxY } = magicPoseBounds(poses);
  const radius = kind === 'magic' ? 0.64 : 0.42;
  const isHalf = (distance: number) => Math.abs(Math.abs(distance) - 0.5) < 1e-6;
  const rings: Ring[] = [];
  for (let x = minX + 1; x < maxX - 0.5; x++) {
    for (let y = minY + 1; y < maxY - 0.5; y++) {
      const meeting = poses.filter(({ position }) => isHalf(position[0] - x) && isHalf(position[1] - y));
      if (meeting.length === 4) rings.push({ center: [x, y], rx: radius, ry: radius, tilt: 0 });
    }
  }
  return rings;
}

const tilted = ([x, y]: Point, angle: number): Point => [
  x * Math.cos(angle) - y * Math.sin(angle),
  x * Math.sin(angle) + y * Math.cos(angle),
];

function ringPoint({ center, rx, ry, tilt }: Ring, angle: number, offset = 0): Point {
  const [x, y] = tilted([(rx + offset) * Math.cos(angle), (ry + offset) * Math.sin(angle)], tilt);
  return [center[0] + x, center[1] + y];
}

function isInside({ center, rx, ry, tilt }: Ring, [x, y]: Point): boolean {
  const [u, v] = tilted([x - center[0], y - center[1]], -tilt);
  return (u / rx) ** 2 + (v / ry) ** 2 < 1;
}

/** The angle on one ring at which it first meets another. */
function firstCrossing(ring: Ring, other: Ring): number | undefined {
  const step = fullTurn / 256;
  const startsInside = isInside(other, ringPoint(ring, 0));
  for (let i = 1; i <= 256; i++) {
    if (isInside(other, ringPoint(ring, i * step)) !== startsInside) return (i - 0.5) * step;
  }
  return undefined;
}

function bandArea(ring: Ring, [half, color]: Band, from = 0, to = fullTurn): TileArea {
  const length = Math.max(2, Math.ceil(((to - from) / fullTurn) * 128));
  const at = (i: number, offset: number) => ringPoint(ring, from + ((to - from) * i) / length, offset);
  return {
    color,
    polygons: Array.from({ length }, (_, i) => [at(i, -half), at(i, half), at(i + 1, half), at(i + 1, -half)]),
  };
}

/** All rings; then, where two cross, the first once more with a dark margin, so that it passes over the other. */
function ringAreas(rings: readonly Ring[], bands: readonly Band[]): TileArea[] {
  const areas = rings.flatMap((ring) => bands.map((band) => bandArea(ring, band)));
  rings.forEach((ring, index) => {
    for (const other of rings.slice(index + 1)) {
      const angle = firstCrossing(ring, other);
      if (angle === undefined) continue;
      areas.push(...[crossingMargin, ...bands].map((band) => bandArea(ring, band, angle - 0.15, angle + 0.15)));
    }
  });
  return areas;
}

/** What of a polygon lies within one edge of the printed square. */
function clipped(polygon: readonly Point[], axis: 0 | 1, sign: 1 | -1): Point[] {
  const room = (point: Point) => printedHalfWidth - sign * point[axis];
  return polygon.flatMap((point, index) => {
    const next = polygon[(index + 1) % polygon.length]!;
    const [here, there] = [room(point), room(next)];
    const kept = here >= 0 ? [point] : [];
    return here >= 0 === there >= 0 ? kept : [...kept, pointBetween(point, next, here / (here - there))];
  });
}

function areasOnTile(areas: readonly TileArea[], { position, right, up }: TilePose): TileArea[] {
  const intoTile = (point: Point): Point => {
    const [x, y] = [point[0] - position[0], point[1] - position[1]];
    return [x * right[0] + y * right[1], x * up[0] + y * up[1]];
  };
  const cut = (polygon: readonly Point[]) =>
    clipped(clipped(clipped(clipped(polygon.map(intoTile), 0, 1), 0, -1), 1, 1), 1, -1);
  return areas
    .map(({ color, polygons }) => ({ color, polygons: polygons.map(cut).filter((piece) => piece.length >= 3) }))
    .filter(({ polygons }) => polygons.length > 0);
}

function printTiles(kind: MagicKind): TileFaces[] {
  const [start, end] = [magicPoses(kind, 0), magicPoses(kind, magicRouteLength(kind))];
  const front = ringAreas(frontRings(kind, start), ringBands[kind]);
  const back = ringAreas(backRings(kind, end), ringBands[kind]);
  return start.map((pose, tile) => ({ front: areasOnTile(front, pose), back: areasOnTile(back, end[tile]!) }));
}

const printed: Partial<Record<MagicKind, readonly TileFaces[]>> = {};

export function magicTileFaces(kind: MagicKind): readonly TileFaces[] {
  printed[kind] ??= printTiles(kind);
  return printed[kind];
}
