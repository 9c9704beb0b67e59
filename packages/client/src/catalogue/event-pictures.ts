/**
 * The small pictures of the events, as SVG text in the colour of the words around them.
 *
 * All are drawn on 24 × 24 units in lines 1.75 wide, thinner where many lines meet. What a puzzle's face looks like is
 * computed from its cuts, so that a picture stays true to the puzzle however small it gets.
 */
type Point = readonly [x: number, y: number];

const round = (value: number): number => Math.round(value * 100) / 100;
const line = (...points: Point[]): string => `M${points.map((point) => point.map(round).join(' ')).join('L')}`;
const outline = (...points: Point[]): string => `${line(...points)}Z`;
const between = ([x, y]: Point, [toX, toY]: Point, part: number): Point => [x + (toX - x) * part, y + (toY - y) * part];
const circle = (x: number, y: number, radius: number): string =>
  `M${round(x - radius)} ${y}a${radius} ${radius} 0 1 0 ${2 * radius} 0a${radius} ${radius} 0 1 0 ${-2 * radius} 0Z`;

const picture = (lines: string, { width = 1.75, solid = '' } = {}): string =>
  '<svg viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-linecap="round" stroke-linejoin="round" ' +
  `stroke-width="${width}" aria-hidden="true"><path d="${lines}"/>` +
  `${solid && `<path d="${solid}" fill="currentColor"/>`}</svg>`;

const square = (left: number, top: number, size: number): string =>
  `M${left + 2} ${top}h${size - 4}a2 2 0 0 1 2 2v${size - 4}a2 2 0 0 1-2 2h${4 - size}a2 2 0 0 1-2-2v${4 - size}a2 2 0 0 1 2-2Z`;
const face = square(3, 3, 18);

/** The cuts of a cube's face with this many layers. */
function cuts(layers: number): string {
  const at = Array.from({ length: layers - 1 }, (_, index) => round(3 + (18 * (index + 1)) / layers));
  return at.map((cut) => `M${cut} 3v18M3 ${cut}h18`).join('');
}
const lineWidths = [0, 0, 1.75, 1.75, 1.5, 1.3, 1.1, 0.95];
const cube = (layers: number): string => picture(face + cuts(layers), { width: lineWidths[layers] ?? 1 });

/** A cube behind a blindfold, whose ends hang out on the right. */
const blindfold = 'M2 9.5h20v5H2Z';
const blindCube = (layers: number): string =>
  picture(face + cuts(layers), { width: lineWidths[layers] ?? 1, solid: blindfold });
const blindCubes = picture(`${square(2, 7, 15)}M7 3h12a2 2 0 0 1 2 2v12`, { solid: 'M2 12.5h15v4H2Z' });

const hand = picture('M8.5 11V6M11.9 11V3.5M15.3 11V4.5M18.7 12V7.5M8.5 16.5L4.5 12', {
  width: 2.3,
  solid: 'M8.5 11.5h10.2v3.5a5.1 5.1 0 0 1-10.2 0Z',
});
const foot = picture('M7 7.5h.01M9.8 4.9h.01M13 4h.01M16.2 4.6h.01M18.8 6.6h.01', {
  width: 2.3,
  solid: 'M9 12.5c0-4 8.5-4.5 8.5 0c0 3-2 4-2 6.5c0 3-4 3-4 0c0-2.5-2.5-3.5-2.5-6.5Z',
});

/** An octahedron from above one of its faces. */
const octahedron = Array.from({ length: 6 }, (_, at): Point => {
  const angle = (at * Math.PI) / 3;
  return [12 + 10.5 * Math.sin(angle), 12 - 10.5 * Math.cos(angle)];
});

/** A triangle cut into rows of smaller ones. */
function triangle(rows: number): string {
  const [top, left, right]: [Point, Point, Point] = [
    [12, 2.5],
    [1.5, 20.5],
    [22.5, 20.5],
  ];
  const parts = Array.from({ length: rows - 1 }, (_, index) => (index + 1) / rows);
  const inner = parts.map(
    (part) =>
      line(between(top, left, part), between(top, right, part)) +
      line(between(left, top, part), between(left, right, part)) +
      line(between(right, top, part), between(right, left, part)),
  );
  return outline(top, left, right) + inner.join('');
}

const pentagon = Array.from({ length: 5 }, (_, corner): Point => {
  const angle = (corner * 2 * Math.PI) / 5;
  return [12 + 11 * Math.sin(angle), 12.8 - 11 * Math.cos(angle)];
});
const corner = (index: number): Point => pentagon[(index + 5) % 5]!;
/** Each cut runs beside one edge, from one neighbouring edge to the other. */
const starCuts = pentagon
  .map((from, at) => line(between(from, corner(at - 1), 0.36), between(corner(at + 1), corner(at + 2), 0.36)))
  .join('');
const kiteCuts = pentagon.map((from, at) => line(between(from, corner(at + 1), 0.5), [12, 12.8])).join('');

/** From a square's centre to its border, where the twelfths of a turn meet it. */
const twelfths = [15, 75, 105, 165]
  .map((degrees) => {
    const [x, y] = [Math.cos((degrees * Math.PI) / 180), Math.sin((degrees * Math.PI) / 180)];
    const reach = 9 / Math.max(Math.abs(x), Math.abs(y));
    return line([12 - x * reach, 12 - y * reach], [12 + x * reach, 12 + y * reach]);
  })
  .join('');

const cog = Array.from({ length: 8 }, (_, tooth) => {
  const angle = (tooth * Math.PI) / 4;
  const at = (radius: number): Point => [12 + radius * Math.cos(angle), 12 + radius * Math.sin(angle)];
  return line(at(4), at(6));
}).join('');

const rings = (radius: number, ...centres: Point[]): string => centres.map(([x, y]) => circle(x, y, radius)).join('');

export const EVENT_ICONS: ReadonlyMap<string, string> = new Map([
  ...[2, 3, 4, 5, 6, 7].map((layers) => [`event-${`${layers}`.repeat(3)}`, cube(layers)] as const),
  ...[3, 4, 5].map((layers) => [`event-${`${layers}`.repeat(3)}bf`, blindCube(layers)] as const),
  ['event-333mbf', blindCubes],
  ['event-333mbo', blindCubes],
  ['event-333fm', picture('M6 2.5h8.5L19 7v14.5H6ZM14 3v4.5h4.5M9.5 12h6M9.5 16.5h3')],
  ['event-333oh', hand],
  ['event-333ft', foot],
  ['event-minx', picture(outline(...pentagon) + starCuts, { width: 1.5 })],
  ['event-pyram', picture(triangle(3), { width: 1.5 })],
  ['event-clock', picture(`${circle(12, 12, 10)}M12 13V7M7.5 8h.01M16.5 8h.01M7.5 16.5h.01M16.5 16.5h.01`)],
  ['event-skewb', picture(`${face}M12 3l9 9l-9 9l-9-9Z`)],
  ['event-sq1', picture(face + twelfths, { width: 1.5 })],
  ['event-magic', picture(rings(5, [7, 15], [12, 9], [17, 15]))],
  ['event-mmagic', picture(rings(3.6, [5, 15], [8.5, 9.5], [12, 15], [15.5, 9.5], [19, 15]), { width: 1.5 })],
]);

export const UNOFFICIAL_ICONS: ReadonlyMap<string, string> = new Map([
  ['unofficial-333_mirror_blocks', picture(`${face}M7 3v18M14.5 3v18M3 9.5h18M3 13.5h18`)],
  ['unofficial-fto', picture(outline(...octahedron) + outline(...octahedron.filter((_, at) => at % 2 === 0)))],
  ['unofficial-gear', picture(face + circle(12, 12, 4) + cog, { width: 1.6 })],
  ['unofficial-ivy', picture(`${face}M3.6 20.4A17 17 0 0 1 20.4 3.6A17 17 0 0 1 3.6 20.4`)],
  ['unofficial-kilominx', picture(outline(...pentagon) + kiteCuts)],
  ['unofficial-mpyram', picture(triangle(4), { width: 1.25 })],
  ['unofficial-redi', picture(`${face}M9 3v6H3M15 3v6h6M9 21v-6H3M15 21v-6h6M9 9l6 6M15 9l-6 6`, { width: 1.5 })],
]);
