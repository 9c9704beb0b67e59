/** The small pictures of the events that are held outside the official list. */
import { type Point, pointBetween } from '../../base/plane-points.ts';
import {
  blindCube,
  blindfold,
  circle,
  cutFace,
  cuts,
  face,
  line,
  outline,
  paths,
  pentagon,
  picture,
  rings,
  squareCorners,
  starFace,
  triangle,
  triangleCorners,
  twelfths,
} from './picture-strokes.ts';

/** An octahedron from above one of its faces. */
const octahedron = Array.from({ length: 6 }, (_, at): Point => {
  // The corners lie 60 degrees apart, clockwise from the top: the first is (12, 1.5), the second
  // about (21.09, 6.75). Taking those with even indexes gives the triangle of the near face, so
  // the order matters.
  const angle = (at * Math.PI) / 3;
  return [12 + 10.5 * Math.sin(angle), 12 - 10.5 * Math.cos(angle)];
});

/**
 * Eight teeth, 45 degrees apart, reach from radius 4 to 6. They start on the circle of radius 4
 * that the gear picture draws, so the two radii have to change together; the first tooth runs from
 * (16, 12) to (18, 12).
 */
const cog = Array.from({ length: 8 }, (_, tooth) => {
  const angle = (tooth * Math.PI) / 4;
  const at = (radius: number): Point => [12 + radius * Math.cos(angle), 12 + radius * Math.sin(angle)];
  return line(at(4), at(6));
}).join('');

/**
 * Each line joins the middle of an edge to (12, 12.8), the centre around which the pentagon was
 * computed. The remainder by 5 leads the last corner back to the first.
 */
const kiteCuts = pentagon
  .map((from, at) => line(pointBetween(from, pentagon[(at + 1) % 5]!, 0.5), [12, 12.8]))
  .join('');

/**
 * This is path text, not a finished picture, so that it can be shrunk above a mark or joined with
 * more strokes.
 */
const cube3 = face + cuts(3);
/**
 * The uneven cuts make columns 4, 7.5 and 6.5 wide and rows 6.5, 4 and 7.5 high.
 */
const mirrorBlocks = `${face}M7 3v18M14.5 3v18M3 9.5h18M3 13.5h18`;
/**
 * Four shapes, one in each quarter: a square, a triangle, a diamond and a circle.
 */
const guild = `M3 3h8v8H3ZM17 3l4.5 8h-9ZM17 12.5l4.5 4.5l-4.5 4.5l-4.5-4.5Z${circle(7, 17, 4)}`;

/** One bar for each cube of a relay, the next always larger. */
const steps = (cubes: number): string =>
  Array.from({ length: cubes }, (_, at) => {
    // Bars spread from x 3 to 21 and grow from height 5 to 18: three cubes give x 3, 12, 21 and
    // heights 5, 11.5, 18. At least two cubes are needed, as one would divide zero by zero and put
    // NaN in the path.
    const [x, height] = [3 + (18 * at) / (cubes - 1), 5 + (13 * at) / (cubes - 1)];
    // The y axis points down, so a bar rises from the base at 21 by subtracting its height.
    return line([x, 21], [x, 21 - height]);
  }).join('');
const relay = (cubes: number): string => picture(steps(cubes), { width: 2.3 });
/**
 * The solid shape is painted after the lines, so the blindfold covers the cuts beneath it.
 */
const blind = (lines: string): string => picture(lines, { width: 1.4, solid: blindfold });

/** A puzzle drawn smaller, above a mark that tells how it is solved. */
const marked = (lines: string, mark: string, solid = ''): string =>
  picture(mark, {
    width: 1.3,
    inset: `<g transform="translate(3) scale(.75)" stroke-width="1.75">${paths(lines, solid)}</g>`,
  });

/**
 * Marks like this one belong below the shrunken puzzle: scaled by .75, a face that ends at 21 ends
 * at 15.75, and the hand starts at 18.5.
 */
const hand = 'M10.5 21v-2M12.5 21v-2.5M14.5 21v-2M8 20l2.5 3h4v-2';
/**
 * It stands at x 22, clear of the third of three heads, which ends at 18.25. The stroke can simply
 * be appended to the heads, as it begins with its own absolute move.
 */
const raisedHand = 'M22 22v-5';
const speech = 'M20 19.5h2M20 22h2';
const people = (count: number): string => {
  // Heads are 5 apart for up to four people and closer beyond that, so that the row still fits:
  // eight are 2.625 apart.
  const gap = Math.min(5, 21 / count);
  // Subtracting half of the last index centres the row on x 12: two heads lie at 9.5 and 14.5,
  // three at 7, 12 and 17.
  const heads = Array.from({ length: count }, (_, at): Point => [12 + gap * (at - (count - 1) / 2), 21]);
  // The radius follows the gap, so neighbouring heads stay half a gap apart however many there
  // are.
  return rings(gap / 4, ...heads);
};

/**
 * The keys share a prefix that differs from that of the puzzle pictures, so neither set overwrites
 * the other when SIDE_ICONS joins them. The values are whole SVG texts which IconSpan inserts as
 * HTML, so they must remain constants and never take in outside text.
 */
export const UNOFFICIAL_ICONS: ReadonlyMap<string, string> = new Map([
  ...[2, 3, 4, 8].map(
    (count) => [`unofficial-333bf_${count}_person_relay`, marked(cube3, people(count), blindfold)] as const,
  ),
  ['unofficial-222_mirror_blocks', picture(`${face}M9.5 3v18M3 14h18`)],
  ['unofficial-222bf', blindCube(2)],
  ['unofficial-222oh', marked(face + cuts(2), hand)],
  ['unofficial-234567relay', relay(6)],
  ['unofficial-234567relay_2_person', marked(steps(6), people(2))],
  ['unofficial-23456relay', relay(5)],
  ['unofficial-2345relay', relay(4)],
  ['unofficial-234relay', relay(3)],
  ['unofficial-333_linear_fm', marked(cube3, 'M2 22h19M18 20l3 2l-3 1.5')],
  ['unofficial-333_mirror_blocks', picture(mirrorBlocks)],
  ['unofficial-333_mirror_blocks_bld', blind(mirrorBlocks)],
  ['unofficial-333_oh_bld_relay', marked(cube3, hand, blindfold)],
  ['unofficial-333_oh_bld_team_relay', marked(cube3, people(3) + raisedHand, blindfold)],
  ['unofficial-333_oven_mitts', picture('M9 21.5v-5L4.5 12a1.8 1.8 0 0 1 2.6-2.5L9 11V7.5a5 5 0 0 1 10 0v14ZM9 18h10')],
  [
    'unofficial-333_siamese',
    picture('M2 2h12v12H2ZM6 2v12M10 2v20M2 6h12M2 10h20v12H10M14 14v8M18 10v12M14 14h8M10 18h12', { width: 1.4 }),
  ],
  ['unofficial-333_speed_bld', marked(cube3, 'M3 20.5h18M8 23h13', blindfold)],
  ['unofficial-333_team_bld', marked(cube3, people(2) + speech, blindfold)],
  ['unofficial-333_team_factory', marked(cube3, people(3))],
  ['unofficial-333mts', marked(cube3, 'M7 20h10M7 23h10')],
  ['unofficial-444ft', marked(face + cuts(4), 'M6 19v4h12c0-2-6-1.5-8-4')],
  ['unofficial-666bf', blindCube(6)],
  ['unofficial-777bf', blindCube(7)],
  ['unofficial-baby_fto', picture(triangle(2))],
  ['unofficial-cmetrick_mini', picture(rings(4, [7, 7], [17, 7], [7, 17], [17, 17]))],
  ['unofficial-corner_helicopter_222', picture(cutFace(squareCorners, [0.5, 2.5], [0.75, 1.25]), { width: 1.5 })],
  ['unofficial-crazy_333', picture(cube3 + circle(12, 12, 6.3), { width: 1.3 })],
  [
    'unofficial-curvycopter',
    picture(`${face}M3.6 3.6Q12 21 20.4 3.6Q3 12 20.4 20.4Q12 3 3.6 20.4Q21 12 3.6 3.6`, { width: 1.3 }),
  ],
  ['unofficial-dino', picture(cutFace(squareCorners, [0, 2]))],
  ['unofficial-fisher', picture(cutFace(squareCorners, [0.24, 1.76]), { width: 1.5 })],
  ['unofficial-fto', picture(outline(...octahedron) + outline(...octahedron.filter((_, at) => at % 2 === 0)))],
  ['unofficial-gear', picture(face + circle(12, 12, 4) + cog, { width: 1.6 })],
  ['unofficial-ghost', picture(`${face}M6 3l7 18M13 3l6.5 18M3 12l18-6M3 18.5l18-5.5`, { width: 1.5 })],
  ['unofficial-gigaminx', picture(cutFace(pentagon, [0.53, 2.47], [0.76, 2.24]), { width: 1.1 })],
  ['unofficial-helicopter', picture(cutFace(squareCorners, [0.5, 1.5], [0.5, 2.5]), { width: 1.5 })],
  ['unofficial-ivy', picture(`${face}M3.6 20.4A17 17 0 0 1 20.4 3.6A17 17 0 0 1 3.6 20.4`)],
  ['unofficial-kilominx', picture(outline(...pentagon) + kiteCuts)],
  ['unofficial-magic_oh', marked(rings(5, [7, 15], [12, 9], [17, 15]), hand)],
  ['unofficial-miniguild', picture(guild, { width: 1.5 })],
  ['unofficial-miniguild_2_person', marked(guild, people(2))],
  ['unofficial-miniguild_bld', blind(guild)],
  ['unofficial-minx_bld', blind(starFace)],
  ['unofficial-mpyram', picture(triangle(4), { width: 1.25 })],
  ['unofficial-mskewb', picture(cutFace(squareCorners, [0.26, 1.74], [0.74, 1.26]), { width: 1.3 })],
  [
    'unofficial-mtetram',
    picture(
      'M9.4 7h5.2l5.3 9l-2.7 4.5H6.8L4.1 16ZM6.8 11.5h10.4M4.1 16h15.8M9.4 7l7.8 13.5M14.6 7L6.8 20.5M6.8 11.5l5.2 9l5.2-9',
      { width: 1.25 },
    ),
  ],
  ['unofficial-pyraminx_crystal', picture(cutFace(pentagon, [0.28, 2.72]), { width: 1.3 })],
  [
    'unofficial-pyraminx_duo',
    picture(`${outline(...triangleCorners)}M12 10l4 6.8H8ZM12 10V2.5M16 16.8l6.5 3.7M8 16.8l-6.5 3.7`, { width: 1.5 }),
  ],
  ['unofficial-pyramorphix', picture(triangle(2), { solid: 'M6.75 11.5h10.5L12 20.5Z' })],
  ['unofficial-redi', picture(`${face}M9 3v6H3M15 3v6h6M9 21v-6H3M15 21v-6h6M9 9l6 6M15 9l-6 6`, { width: 1.5 })],
  [
    'unofficial-rex',
    picture(
      `${face}M3.6 20.4A17 17 0 0 1 20.4 3.6A17 17 0 0 1 3.6 20.4M3.6 3.6A17 17 0 0 1 20.4 20.4A17 17 0 0 1 3.6 3.6`,
      { width: 1.3 },
    ),
  ],
  ['unofficial-sq1_bld', blind(face + twelfths)],
  ['unofficial-sq2', picture(`${face}${twelfths}M4 4l16 16M20 4L4 20`, { width: 1.25 })],
  ['unofficial-sq4', picture(`${face}${twelfths}M4 4l16 16M20 4L4 20M12 3v18M3 12h18`, { width: 1 })],
  ['unofficial-super_sq1', picture(face + twelfths + circle(12, 12, 5.5), { width: 1.3 })],
  ['unofficial-ufo', picture('M2 13c0-4.5 20-4.5 20 0s-20 4.5-20 0ZM7 10a5 5.5 0 0 1 10 0M12 9.7v6.7')],
]);
