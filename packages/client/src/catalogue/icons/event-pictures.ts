/** The small pictures of the events that competitions hold or have held. */
import {
  blindCube,
  circle,
  cube,
  face,
  numberedCube,
  picture,
  rings,
  square,
  starFace,
  triangle,
  twelfths,
} from './picture-strokes.ts';

/**
 * The front square and the blindfold both run from 2 to 17; the open line shows only the top and
 * right edges of the cube behind.
 */
const blindCubes = picture(`${square(2, 7, 15)}M7 3h12a2 2 0 0 1 2 2v12`, { solid: 'M2 12.5h15v4H2Z' });

/**
 * Fingers are thick strokes with round ends. The palm is 10.2 wide, twice its arc's radius of 5.1,
 * so it closes in a half circle.
 */
const hand = picture('M8.5 11V6M11.9 11V3.5M15.3 11V4.5M18.7 12V7.5M8.5 16.5L4.5 12', {
  width: 2.3,
  solid: 'M8.5 11.5h10.2v3.5a5.1 5.1 0 0 1-10.2 0Z',
});
/**
 * Each toe is a stroke of length .01, which the round line caps turn into a dot.
 */
const foot = picture('M7 7.5h.01M9.8 4.9h.01M13 4h.01M16.2 4.6h.01M18.8 6.6h.01', {
  width: 2.3,
  solid: 'M9 12.5c0-4 8.5-4.5 8.5 0c0 3-2 4-2 6.5c0 3-4 3-4 0c0-2.5-2.5-3.5-2.5-6.5Z',
});

/**
 * EventIcon looks here before it loads the side pictures, so these keys draw at once. Repeating
 * the layer digit makes the key: 5 gives 'event-555'.
 */
export const EVENT_ICONS: ReadonlyMap<string, string> = new Map([
  ...[2, 3, 4].map((layers) => [`event-${`${layers}`.repeat(3)}`, cube(layers)] as const),
  ...([5, 6, 7] as const).map((layers) => [`event-${`${layers}`.repeat(3)}`, numberedCube(layers)] as const),
  ...[3, 4, 5].map((layers) => [`event-${`${layers}`.repeat(3)}bf`, blindCube(layers)] as const),
  ['event-333mbf', blindCubes],
  ['event-333mbo', blindCubes],
  ['event-333fm', picture('M6 2.5h8.5L19 7v14.5H6ZM14 3v4.5h4.5M9.5 12h6M9.5 16.5h3')],
  ['event-333oh', hand],
  ['event-333ft', foot],
  ['event-minx', picture(starFace, { width: 1.5 })],
  ['event-pyram', picture(triangle(3), { width: 1.5 })],
  ['event-clock', picture(`${circle(12, 12, 10)}M12 13V7M7.5 8h.01M16.5 8h.01M7.5 16.5h.01M16.5 16.5h.01`)],
  ['event-skewb', picture(`${face}M12 3l9 9l-9 9l-9-9Z`)],
  ['event-sq1', picture(face + twelfths, { width: 1.5 })],
  ['event-magic', picture(rings(5, [7, 15], [12, 9], [17, 15]))],
  ['event-mmagic', picture(rings(3.6, [5, 15], [8.5, 9.5], [12, 15], [15.5, 9.5], [19, 15]), { width: 1.5 })],
]);
