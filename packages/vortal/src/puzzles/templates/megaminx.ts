/** The last layer of the megaminx: the top face from above, in a band of the side stickers of its pieces. */
import { upTo } from '../definitions/definition-rows.ts';
import { cornerAfter, dodecahedronCorners, dodecahedronEdges, neighboursFrom } from './dodecahedron-pieces.ts';
import { between, group, hidden, type Point, polar, polygon, sticker, svgDocument } from './svg-elements.ts';

/** In the order of the centres. */
const fills: Readonly<Record<string, string>> = {
  U: 'white',
  R: 'red',
  F: 'limegreen',
  L: '#660099',
  BL: 'yellow',
  BR: 'rgb(34, 102, 255)',
  FR: '#ffffd0',
  FL: '#3399ff',
  DL: '#ff6633',
  DR: '#ff66cc',
  B: '#99ff00',
  D: '#999999',
};

const stickers = Object.entries({
  CORNERS: dodecahedronCorners,
  EDGES: dodecahedronEdges,
  CENTERS: Object.keys(fills).map((face) => upTo(5).map(() => face)),
}).flatMap(([orbit, pieces]) =>
  pieces.flatMap((faces, piece) =>
    faces.map((face, side) =>
      sticker(orbit, piece, side, face === 'L' && faces.includes('U') ? 'purple' : fills[face]!),
    ),
  ),
);

/** The radii of the centre, the top face and the band. */
const [centre, face, band] = [44.6, 136, 181.2];

const vertex = (radius: number, index: number) => polar([179.5, 188.08], radius, 72 * index);

/** Where a corner ends on the side from its vertex to the next or the one before. */
const cut = (radius: number, from: number, to: number) =>
  between(vertex(radius, from), vertex(radius, to), radius === face ? 0.37 : 0.4);

const outlines = new Map<string, Point[]>([['CENTERS-l0-o0', upTo(5).map((i) => vertex(centre, i))]]);

for (const [i, neighbour] of neighboursFrom('U', 'BL').entries()) {
  const { piece, next } = cornerAfter('U', neighbour);
  const edge = dodecahedronEdges.findIndex((faces) => faces.includes('U') && faces.includes(next));
  const inBand = (other: number) => [vertex(face, i), vertex(band, i), cut(band, i, other), cut(face, i, other)];
  const edgeBorder = [cut(face, i, i + 1), cut(face, i + 1, i)];
  outlines
    .set(`CORNERS-l${piece}-o0`, [vertex(face, i), cut(face, i, i + 1), vertex(centre, i), cut(face, i, i - 1)])
    .set(`CORNERS-l${piece}-o1`, inBand(i - 1))
    .set(`CORNERS-l${piece}-o2`, inBand(i + 1))
    .set(`EDGES-l${edge}-o0`, [...edgeBorder, vertex(centre, i + 1), vertex(centre, i)])
    .set(`EDGES-l${edge}-o1`, [...edgeBorder, cut(band, i + 1, i), cut(band, i, i + 1)]);
}

export const megaminxLLSVG = svgDocument('Megaminx LL', { width: 360, height: 343, viewBox: '0 0 360 343' }, [
  group(
    { stroke: '#000', 'stroke-width': 6 },
    stickers.filter(({ id }) => outlines.has(id)).map((shown) => polygon(shown, outlines.get(shown.id)!)),
  ),
  hidden(stickers.filter(({ id }) => !outlines.has(id))),
]);
