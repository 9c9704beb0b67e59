/** A folding-panel puzzle as it lies before the attempt: at the start of its route, or at the end. */

import { type MagicKind, parseMagicDirection } from '../puzzles/notation/magic-notation.ts';
import { magicRoutePosition, magicRouteStart } from '../puzzles/notation/magic-route.ts';
import { MAGIC_EDGE_COLOR, MAGIC_TILE_COLOR, magicTileFaces } from '../sim/magic/magic-artwork.ts';
import { magicPoseBounds, magicPoses } from '../sim/magic/magic-poses.ts';
import { magicMargin } from './preview-grid.ts';
import { closedPath, svgCanvas, svgElement, svgNumber } from './svg-text.ts';

const puzzleTitles: Readonly<Record<MagicKind, string>> = {
  magic: 'Magic · 8 tiles',
  mmagic: 'Master Magic · 12 tiles',
};

/**
 * The tile is drawn around the origin, so that each tile's matrix can place this one shared
 * string. With half its stroke it reaches 0.491 + 0.006 = 0.497 from the centre, just inside a
 * unit square.
 */
const tileBody = svgElement('rect', {
  x: -0.491,
  y: -0.491,
  width: 0.982,
  height: 0.982,
  rx: 0.025,
  fill: MAGIC_TILE_COLOR,
  stroke: MAGIC_EDGE_COLOR,
  'stroke-width': 0.012,
});

export function renderMagicSvg(kind: MagicKind, scramble: string): string {
  const direction = parseMagicDirection(scramble, kind);
  const poses = magicPoses(kind, magicRoutePosition(kind, magicRouteStart(direction)));
  const { minX, maxX, minY, maxY } = magicPoseBounds(poses);
  const tiles = poses.map(({ position, right, up, normal }, index) => {
    // A tile whose normal points at the viewer shows its front, a folded one its back; `index`
    // ties the pose to the artwork.
    const side = normal[2] > 0 ? 'front' : 'back';
    const center = [position[0] - minX + magicMargin, maxY - position[1] + magicMargin];
    // The poses count y upwards and SVG counts it downwards, so every y is negated here. An
    // upright tile gives 1, 0, 0, -1: its artwork counts y upwards too.
    const matrix = [right[0], -right[1], up[0], -up[1], ...center].map((value) => svgNumber(value, 5));
    const areas = magicTileFaces(kind)[index]![side].map(({ color, polygons }) =>
      svgElement('path', { d: polygons.map((polygon) => closedPath(polygon, 5)).join(''), fill: color }),
    );
    const attributes = { 'data-tile': index + 1, 'data-side': side, transform: `matrix(${matrix.join(' ')})` };
    return svgElement('g', attributes, [tileBody, ...areas]);
  });
  // These are the proportions that `magicPreviewAspect` promises beforehand: 4 by 2 tiles make
  // 4.14 by 2.14.
  const [width, height] = [maxX - minX + 2 * magicMargin, maxY - minY + 2 * magicMargin];
  const title = `${puzzleTitles[kind]} · ${direction}`;
  return svgCanvas([width, height], { width: 100 * width, height: 100 * height, role: 'img', 'aria-label': title }, [
    svgElement('title', {}, [title]),
    ...tiles,
  ]);
}
