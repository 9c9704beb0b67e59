/**
 * What the small pictures of events and puzzles are made of: SVG text in the colour of the words around them.
 *
 * All are drawn on 24 × 24 units in lines 1.75 wide, thinner where many lines meet. What a puzzle's face looks like is
 * computed from its cuts, so that a picture stays true to the puzzle however small it gets.
 */
import { type Point, pointBetween } from '../../base/plane-points.ts';

const round = (value: number): number => Math.round(value * 100) / 100;
export const line = (...points: Point[]): string => `M${points.map((point) => point.map(round).join(' ')).join('L')}`;
export const outline = (...points: Point[]): string => `${line(...points)}Z`;
export const circle = (x: number, y: number, radius: number): string =>
  `M${round(x - radius)} ${y}a${radius} ${radius} 0 1 0 ${2 * radius} 0a${radius} ${radius} 0 1 0 ${-2 * radius} 0Z`;

export const paths = (lines: string, solid: string): string =>
  `<path d="${lines}"/>${solid && `<path d="${solid}" fill="currentColor"/>`}`;

export const picture = (lines: string, { width = 1.75, solid = '', inset = '' } = {}): string =>
  '<svg viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-linecap="round" stroke-linejoin="round" ' +
  `stroke-width="${width}" aria-hidden="true">${paths(lines, solid)}${inset}</svg>`;

export const square = (left: number, top: number, size: number): string =>
  `M${left + 2} ${top}h${size - 4}a2 2 0 0 1 2 2v${size - 4}a2 2 0 0 1-2 2h${4 - size}a2 2 0 0 1-2-2v${4 - size}a2 2 0 0 1 2-2Z`;
export const face = square(3, 3, 18);

/** The cuts of a cube's face with this many layers. */
export function cuts(layers: number): string {
  const at = Array.from({ length: layers - 1 }, (_, index) => round(3 + (18 * (index + 1)) / layers));
  return at.map((cut) => `M${cut} 3v18M3 ${cut}h18`).join('');
}
const lineWidths = [0, 0, 1.75, 1.75, 1.5, 1.3, 1.1, 0.95];
export const cube = (layers: number): string => picture(face + cuts(layers), { width: lineWidths[layers] ?? 1 });

/** Drawn, not written: text in a picture would count as the words of its button. */
const digits = {
  5: 'M14.5 7.5H10l-.5 4H12a2.5 2.5 0 0 1 0 5H9.5',
  6: 'M14 7.5c-3 0-4.6 2.2-4.6 6.4a2.6 2.6 0 1 0 5.2 0a2.6 2.6 0 1 0-5.2 0',
  7: 'M9.3 7.5h5.4L11 16.5',
};

/** From five layers on nobody can count the cuts of so small a face, so it says their number. */
export const numberedCube = (layers: keyof typeof digits): string => picture(face + digits[layers]);

/** A cube behind a blindfold, whose ends hang out on the right. */
export const blindfold = 'M2 9.5h20v5H2Z';
export const blindCube = (layers: number): string =>
  picture(face + cuts(layers), { width: lineWidths[layers] ?? 1, solid: blindfold });
export const squareCorners: readonly Point[] = [
  [3, 3],
  [21, 3],
  [21, 21],
  [3, 21],
];
export const triangleCorners: readonly Point[] = [
  [12, 2.5],
  [22.5, 20.5],
  [1.5, 20.5],
];
export const pentagon = Array.from({ length: 5 }, (_, corner): Point => {
  const angle = (corner * 2 * Math.PI) / 5;
  return [12 + 11 * Math.sin(angle), 12.8 - 11 * Math.cos(angle)];
});

/** From one place on a face's border to another; 1.5 is halfway from its second corner to its third. */
export type Chord = readonly [from: number, to: number];

/** A face's outline, with each chord drawn once for every side. */
export function cutFace(corners: readonly Point[], ...chords: Chord[]): string {
  const corner = (index: number) => corners[index % corners.length]!;
  const at = (place: number) => pointBetween(corner(Math.floor(place)), corner(Math.floor(place) + 1), place % 1);
  const inner = chords.flatMap(([from, to]) => corners.map((_, side) => line(at(side + from), at(side + to))));
  return outline(...corners) + inner.join('');
}

/** A triangle cut into rows of smaller ones. */
export const triangle = (rows: number): string =>
  cutFace(
    triangleCorners,
    ...Array.from({ length: rows - 1 }, (_, row): Chord => [(row + 1) / rows, 2 - (row + 1) / rows]),
  );

/** Each cut runs beside one edge, from one neighbouring edge to the other. */
export const starFace = cutFace(pentagon, [0.64, 2.36]);

/** From a square's centre to its border, where the twelfths of a turn meet it. */
export const twelfths = [15, 75, 105, 165]
  .map((degrees) => {
    const [x, y] = [Math.cos((degrees * Math.PI) / 180), Math.sin((degrees * Math.PI) / 180)];
    const reach = 9 / Math.max(Math.abs(x), Math.abs(y));
    return line([12 - x * reach, 12 - y * reach], [12 + x * reach, 12 + y * reach]);
  })
  .join('');

export const rings = (radius: number, ...centres: Point[]): string =>
  centres.map(([x, y]) => circle(x, y, radius)).join('');
