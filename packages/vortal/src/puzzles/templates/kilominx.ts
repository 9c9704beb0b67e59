/** The kilominx, unfolded into two flowers around F and B. */
import { cornerAfter, neighboursFrom } from './dodecahedron-pieces.ts';
import { element, group, type Point, polar, polygon, sticker, svgDocument } from './svg-elements.ts';

const fills = {
  U: '#ffffff',
  F: '#008800',
  L: '#8800dd',
  BL: '#ffff00',
  BR: '#0000ff',
  R: '#ff0000',
  FR: '#ffffd0',
  FL: '#3399ff',
  DL: '#ff6633',
  B: '#99ff00',
  DR: '#ff66cc',
  D: '#999999',
};

/** Each of these faces lies already when its turn comes, and the others are unfolded from it. */
const unfolding = { F: ['U', 'R', 'FR', 'FL', 'L'], R: ['DR'], DR: ['B'], B: ['BR', 'BL', 'DL', 'D'] };

/** From the middle of a face to the middle of a side; faces are drawn smaller than that, to leave gaps. */
const apothem = 64.5;
const drawnApothem = 0.92 * apothem;
const drawnRadius = drawnApothem / Math.cos(Math.PI / 5);

interface Placed {
  center: Point;
  /** Clockwise, the first of them lying in the direction of `angle`. */
  neighbours: string[];
  angle: number;
}

const placed = new Map<string, Placed>([['F', { center: [209, 270], neighbours: neighboursFrom('F', 'U'), angle: 0 }]]);
for (const [parent, children] of Object.entries(unfolding)) {
  const { center, neighbours, angle } = placed.get(parent)!;
  for (const child of children) {
    const direction = angle + 72 * neighbours.indexOf(child);
    placed.set(child, {
      center: polar(center, 2 * apothem, direction),
      neighbours: neighboursFrom(child, parent),
      angle: direction + 180,
    });
  }
}

const faces = Object.entries(fills).map(([face, fill]) => {
  const { center, neighbours, angle } = placed.get(face)!;
  const kites = neighbours.map((neighbour, side) => {
    const { piece, orientation } = cornerAfter(face, neighbour);
    const from = angle + 72 * side;
    return polygon({ ...sticker('CORNERS', piece, orientation, fill), class: 'sticker' }, [
      center,
      polar(center, drawnApothem, from),
      polar(center, drawnRadius, from + 36),
      polar(center, drawnApothem, from + 72),
    ]);
  });
  return group({}, [element('title', {}, [face]), ...kites]);
});

export const kilominxSVG = svgDocument('Kilominx', { id: 'svg', viewBox: '0 0 800 500' }, [
  element('style', { type: 'text/css' }, ['.sticker { stroke: #000000; stroke-width: 1px; }']),
  ...faces,
]);
