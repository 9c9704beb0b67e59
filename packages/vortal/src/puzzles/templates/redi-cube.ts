/** The Redi Cube as a cross: on each face four square corners, and four edges whose tips meet in the middle. */
import { cubeFaces, cubeNet, stickerTouching } from './cube-stickers.ts';
import { group, type Point, polygon, quarterTurned, rectangle, svgDocument } from './svg-elements.ts';

const fills = { U: '#FFFFFF', L: '#FFA500', F: '#32CD32', R: '#FF0000', B: '#2266FF', D: '#FFFF00' };

const topLeftCorner = rectangle(0, 0, 40, 40);
/**
 * The tip at (60, 60) is the middle of the 120-wide face, so four turned copies of this edge and
 * of the corner fill the face without overlap.
 */
const topEdge: Point[] = [
  [40, 0],
  [80, 0],
  [80, 40],
  [60, 60],
  [40, 40],
];

const stickers = cubeFaces.flatMap((face) => {
  const { at, around } = cubeNet[face];
  return [...around].flatMap((neighbour, side) => {
    const place = (point: Point): Point => {
      // Side 1 takes the corner's (0, 0) to (120, 0); faces start 128 apart, which leaves gaps of
      // 8.
      const [x, y] = quarterTurned(point, side, 120);
      return [128 * at[0] + x, 128 * at[1] + y];
    };
    // On side 0, at(-1) wraps round to the last neighbour.
    return [
      polygon(stickerTouching(face, neighbour + around.at(side - 1), fills[face]), topLeftCorner.map(place)),
      polygon(stickerTouching(face, neighbour, fills[face]), topEdge.map(place)),
    ];
  });
});

export const rediCubeSVG = svgDocument('Redi Cube', { width: 546, height: 418, viewBox: '-20 -20 546 418' }, [
  group({ transform: 'translate(1, 1)', stroke: '#000000', 'stroke-width': 1.6 }, stickers),
]);
