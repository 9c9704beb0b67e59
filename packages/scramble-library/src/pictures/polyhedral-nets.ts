/** Nets of the puzzles that are cut from a regular solid. */

import { ctxDrawPolygon, ctxTransform, type PointList, SVG, type Transform } from '../drawing.ts';
import { makePuzzle } from '../polyhedra/make-puzzle.ts';
import { makePuzzleParser, stickerSources } from '../polyhedra/move-parsers.ts';
import { type Net, renderNet } from '../polyhedra/nets.ts';
import type { PolyhedronPuzzle } from '../polyhedra/polyhedron-puzzle.ts';
import { getFamousPuzzle } from '../polyhedra/presets.ts';
import type { LibraryProperties } from '../properties.ts';
import { grey, labelStyle, paletteOf } from './palette.ts';
import { triangleHeight as h } from './shapes.ts';

/** How many faces, from the first on, carry their names. */
const labelledFaces = new Map(Object.entries({ prc: 2, giga: 2, mgm: 2, klm: 2, fto: 8, ctico: 20 }));
/** A kilominx is cut as a megaminx with very small edges, which are not drawn. */
const leastKilominxArea = 0.1;

/** The skewb is seen from its URF corner, with the hidden faces folded out. U R F D L B, each about its middle. */
const slantedFaces: readonly Transform[] = [
  [h, -h, 4 * h, 0.5, 0.5, 1],
  [h, 0, 5 * h, -0.5, 1, 2.5],
  [h, 0, 3 * h, 0.5, 1, 2.5],
  [h, 0, 3 * h, 0.5, 1, 4.5],
  [h, 0, h, 0.5, 1, 1.5],
  [h, 0, 7 * h, -0.5, 1, 1.5],
];

const puzzles = new Map<string, PolyhedronPuzzle>();

export function polyhedralNet(family: string, scramble: string, properties: LibraryProperties): SVG {
  const { polyParam, parser, pieceGap, colors } = getFamousPuzzle(family, properties)!;
  const puzzle = puzzles.get(family) ?? makePuzzle(...polyParam);
  puzzles.set(family, puzzle);
  const sources = stickerSources(puzzle, (parser ?? makePuzzleParser(puzzle)).parseScramble(scramble));
  const homeFaces = puzzle.facesPolys.flatMap((polygons, face) => polygons.map(() => face));

  const flat = renderNet(puzzle, pieceGap, family === 'klm' ? leastKilominxArea : 0);
  const [[width, height], stickers, faces] = family === 'skb' ? slanted(flat, pieceGap) : flat;
  const fills =
    family === 'skb'
      ? puzzle.faceNames.map(paletteOf(properties, 'colskb', 'UBRDFL'))
      : colors.map((colour) => `#${colour.toString(16).padStart(6, '0')}`);

  const scale = 300 * Math.min(1.6 / width, 1 / height);
  const picture = new SVG(width * scale, height * scale);
  stickers.forEach((sticker, index) => {
    if (sticker)
      ctxDrawPolygon(picture, fills[homeFaces[sources[index]!]!] ?? grey, [sticker[0], sticker[1]], [scale, 0, 0]);
  });
  const style = {
    font: '20px Arial',
    ...labelStyle(properties, { fill: 'col-font', stroke: 'col-board' }),
    'stroke-width': '3px',
  };
  for (const face of faces.slice(0, labelledFaces.get(family) ?? 0)) {
    if (face) picture.addText(face[2].toUpperCase(), [face[0] * scale, face[1] * scale], style);
  }
  return picture;
}

function slanted([, stickers, faces]: Net, gap: number): Net {
  const moved = stickers.map((sticker) => {
    const [xs, ys, face] = sticker!;
    const [x, y] = faces[face]!;
    const aboutMiddle: PointList = ctxTransform([xs, ys], [1 / (1 + gap), -x, -y]);
    return [...ctxTransform(aboutMiddle, slantedFaces[face]!), face] as const;
  });
  return [[8 * h, 6], moved, []];
}
