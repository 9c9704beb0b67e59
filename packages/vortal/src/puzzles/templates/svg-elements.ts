/**
 * What picture templates are written with.
 *
 * A template is an SVG text in which every sticker of a puzzle is one element, named "ORBIT-l<piece>-o<orientation>"
 * and filled with its solved colour. Shapes are written out, never shared by reference, so that a picture still
 * works once its ids are dropped. All texts here are our own constants: nothing is escaped.
 */
export type Point = readonly [x: number, y: number];
export type Attributes = Readonly<Record<string, string | number>>;

export interface Sticker extends Attributes {
  readonly id: string;
  readonly style: string;
}

export const sticker = (orbit: string, piece: number, orientation: number, fill: string): Sticker => ({
  id: `${orbit}-l${piece}-o${orientation}`,
  style: `fill: ${fill}`,
});

/** For a second element that always shows the colour of this sticker. */
export const copyOf = ({ id, style }: Sticker): Attributes => ({ 'data-copy-id': id, style });

export function element(tag: string, attributes: Attributes, children?: readonly string[]): string {
  const written = Object.entries(attributes).map(([name, value]) => ` ${name}="${value}"`);
  return `<${tag}${written.join('')}${children ? `>${children.join('\n')}</${tag}>` : '/>'}`;
}

export const group = (attributes: Attributes, children: readonly string[]) => element('g', attributes, children);

export const pointText = (point: Point) => point.map((value) => Math.round(value * 1000) / 1000).join(' ');

export const polygon = (attributes: Attributes, points: readonly Point[]) =>
  element('polygon', { ...attributes, points: points.map(pointText).join(' ') });

export const circle = (attributes: Attributes, [cx, cy]: Point, r: number) =>
  element('circle', { ...attributes, cx: cx.toFixed(2), cy: cy.toFixed(2), r });

/** Stickers that a view does not show still tell which colour they bring when a move carries them into it. */
export const hidden = (stickers: readonly Sticker[]) =>
  group(
    { opacity: 0 },
    stickers.map((attributes) => element('rect', { ...attributes, width: 1, height: 1 })),
  );

export function svgDocument(title: string, attributes: Attributes, children: readonly string[]): string {
  const root = { xmlns: 'http://www.w3.org/2000/svg', ...attributes, 'stroke-linejoin': 'round' };
  return element('svg', root, [element('title', {}, [title]), ...children]);
}

export const rectangle = (x: number, y: number, width: number, height: number): Point[] => [
  [x, y],
  [x + width, y],
  [x + width, y + height],
  [x, y + height],
];

/** Angles are degrees clockwise from straight up, as on a clock. */
export function polar([x, y]: Point, distance: number, angle: number): Point {
  const radians = (angle * Math.PI) / 180;
  return [x + distance * Math.sin(radians), y - distance * Math.cos(radians)];
}

export const between = (from: Point, to: Point, share: number): Point => [
  from[0] + share * (to[0] - from[0]),
  from[1] + share * (to[1] - from[1]),
];

/** Turns a point clockwise about the middle of a square that starts at the origin. */
export const quarterTurned = ([x, y]: Point, turns: number, side: number): Point =>
  turns === 0 ? [x, y] : quarterTurned([side - y, x], turns - 1, side);
