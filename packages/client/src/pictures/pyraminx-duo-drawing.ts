/** The Pyraminx Duo opened out into a triangle on its point, with the front face in the middle. */

import type { Point } from '../base/plane-points.ts';
import { DUO_CORNER_FACES, duoStateFromAlg, duoStickerColor } from '../puzzles/others/pyraminx-duo.ts';
import { DUO_FACE_COLORS, TRIANGLE_FACE_POLYGONS, TRIANGLE_HEIGHT, triangleWeights } from '../sim/triangle-face.ts';
import { blackOutline, closedPath, svgCanvas, svgElement } from './svg-text.ts';

const side = 144;
const margin = 3;
/**
 * Counts across in sides and down in triangle heights: 0.5 across is 3 + 144 × 0.5 = 75.
 */
const netPoint = (across: number, row: number): Point => [
  margin + side * across,
  margin + side * row * TRIANGLE_HEIGHT,
];

/** Each face with its vertices, in the order of its corners in `DUO_CORNER_FACES`. */
const faces: readonly (readonly [number, readonly Point[]])[] = [
  [3, [netPoint(1, 0), netPoint(0.5, 1), netPoint(1.5, 1)]],
  [2, [netPoint(1, 0), netPoint(0, 0), netPoint(0.5, 1)]],
  [1, [netPoint(1, 0), netPoint(1.5, 1), netPoint(2, 0)]],
  [0, [netPoint(0.5, 1), netPoint(1, 2), netPoint(1.5, 1)]],
];

/**
 * Carries a point of the model triangle over to the face with these vertices, as their weighted
 * mean. A point with all its weight on one corner lands on that vertex, so the order of the
 * vertices decides which sticker goes where.
 */
function placedIn(vertices: readonly Point[], point: Point): Point {
  const weights = triangleWeights(point);
  const along = (axis: 0 | 1) => vertices.reduce((sum, vertex, k) => sum + vertex[axis] * weights[k]!, 0);
  return [along(0), along(1)];
}

export function renderPyraminxDuoSvg(scramble: string): string {
  const state = duoStateFromAlg(scramble);
  const regions = faces.flatMap(([face, vertices]) =>
    TRIANGLE_FACE_POLYGONS.map(({ vertex, points }) => {
      // The centre sticker has no vertex; the undefined corner is passed on to ask for its colour.
      const corner = vertex === undefined ? undefined : DUO_CORNER_FACES[face]![vertex];
      return svgElement('path', {
        d: closedPath(points.map((point) => placedIn(vertices, point))),
        fill: DUO_FACE_COLORS[duoStickerColor(state, face, corner)]!,
        'data-face': face,
        'data-corner': corner ?? 'center',
        ...blackOutline(1.5),
      });
    }),
  );
  // Two sides and two margins: 2 × 144 + 2 × 3 = 294, and two rows high. A change of `side` or
  // `margin` must be carried over here and into the aspect in `previewGrid`.
  return svgCanvas([294, 255.415], {}, regions);
}
