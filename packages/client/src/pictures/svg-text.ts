/** The few pieces of SVG that all drawings are made of. Attribute values are escaped, numbers rounded. */
import type { Point } from '../base/plane-points.ts';

export type SvgAttributes = Readonly<Record<string, string | number>>;

export const svgNumber = (value: number, decimals = 3): number => Number(value.toFixed(decimals));

const escaped = (value: string | number) =>
  typeof value === 'number' ? svgNumber(value, 5) : value.replace(/[&<"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

export function svgElement(name: string, attributes: SvgAttributes, children: readonly string[] = []): string {
  const written = Object.entries(attributes).map(([key, value]) => ` ${key}="${escaped(value)}"`);
  return `<${name}${written.join('')}>${children.join('')}</${name}>`;
}

/** A picture that is scaled to its box and centred in it. */
export function svgCanvas([width, height]: Point, attributes: SvgAttributes, children: readonly string[]): string {
  const viewBox = `0 0 ${svgNumber(width, 5)} ${svgNumber(height, 5)}`;
  return svgElement('svg', { xmlns: 'http://www.w3.org/2000/svg', viewBox, ...attributes }, children);
}

export const svgPoints = (points: readonly Point[], decimals = 3): string =>
  points.map(([x, y]) => `${svgNumber(x, decimals)},${svgNumber(y, decimals)}`).join(' ');

export const closedPath = (points: readonly Point[], decimals = 3): string => `M${svgPoints(points, decimals)}Z`;

/** The plastic between stickers. */
export const blackOutline = (width: number): SvgAttributes => ({
  stroke: '#000000',
  'stroke-width': width,
  'stroke-linejoin': 'round',
});
