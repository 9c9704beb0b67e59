/**
 * The Square-1. A template cannot change shapes, so every wedge is cut into nine fragments along the outlines of an
 * edge and of both halves of a corner; a piece colours those inside its own outline and leaves the others grey.
 */
import { upTo } from '../definitions/definition-rows.ts';
import { group, type Point, polar, polygon, rectangle, sticker, svgDocument } from './svg-elements.ts';

/** For each fragment whether it shows the top colour, the side colour or grey. */
const edge = 'STSSSSGGG';
const firstHalf = 'STTSTSSGS';
const secondHalf = 'STTTSSSSG';

/** Around each layer three wedges in a row share a side colour: half a corner, an edge, half a corner. */
const layers = [
  { id: 'TOP', center: [180, 132], fill: 'yellow', firstEdge: 2, up: 5, sides: ['#26f', 'orange', 'limegreen', 'red'] },
  {
    id: 'BOTTOM',
    center: [180, 420],
    fill: 'white',
    firstEdge: 0,
    up: 0,
    sides: ['red', 'limegreen', 'orange', '#26f'],
  },
] as const;

/** The fragments of the wedge that points in this direction, by orientation. */
function fragments(center: Point, angle: number): Point[][] {
  // Where an edge and a corner of a square reach the wedge's borders, and where the outlines of the two halves cross.
  const outline = (halfSide: number) => {
    const borders = (radius: number) => [polar(center, radius, angle - 15), polar(center, radius, angle + 15)] as const;
    const cross = polar(center, halfSide / Math.cos(Math.PI / 6), angle);
    return [borders(halfSide / Math.cos(Math.PI / 12)), borders(halfSide * Math.SQRT2), cross] as const;
  };
  const [topEdge, topCorner, topCross] = outline(60);
  const [sideEdge, sideCorner, sideCross] = outline(88);
  return [
    [...topCorner, sideEdge[1], sideEdge[0]],
    [center, ...topEdge],
    [topCross, ...topEdge],
    [topCross, topEdge[0], topCorner[0]],
    [topCross, topEdge[1], topCorner[1]],
    [topCross, ...topCorner],
    [sideCross, ...sideEdge],
    [sideCross, sideEdge[0], sideCorner[0]],
    [sideCross, sideEdge[1], sideCorner[1]],
  ];
}

const wedges = layers.map(({ id, center, fill, firstEdge, up, sides }, layer) => {
  const slots = upTo(12).map((slot) => {
    const piece = 12 * layer + slot;
    const fromFirst = (slot - firstEdge + 13) % 12;
    const kind = [secondHalf, edge, firstHalf][fromFirst % 3]!;
    const fills: Record<string, string> = { T: fill, S: sides[Math.floor(fromFirst / 3)]!, G: '#D8D8D8' };
    const shapes = fragments(center, 30 * (slot - up));
    return group(
      { id: `WEDGES-${piece}` },
      shapes.map((points, i) => polygon(sticker('WEDGES', piece, i, fills[kind[i]!]!), points)),
    );
  });
  return group({ id }, slots);
});

/** In this order of cells, adding 3 to a half's orientation reverses its row. */
const cellOrientations = [3, 4, 5, 2, 1, 0];

const equator = [
  ['orange', 'orange', '#26f', '#26f', '#26f', 'red'],
  ['red', 'red', 'limegreen', 'limegreen', 'limegreen', 'orange'],
].flatMap((fills, half) =>
  fills.map((fill, cell) =>
    polygon(
      sticker('EQUATOR', half, cellOrientations[cell]!, fill),
      rectangle(24 + 168 * half + 24 * cell, 264, 24, 24),
    ),
  ),
);

export const sq1HyperOrbitSVG = svgDocument('sq1-fancy', { width: 360, height: 552, viewBox: '0 0 360 552' }, [
  group({ id: 'sq1-fancy', stroke: '#888', 'stroke-width': 0.25 }, [group({ id: 'EQUATOR' }, equator), ...wedges]),
]);
