/** What the library's pictures are drawn with: polygons and labels as SVG text, and colours of three digits. */

/** The x of every point, then the y of every point. */
export type PointList = readonly [xs: readonly number[], ys: readonly number[]];

/** Two rows of a matrix with the shift last; or a scale, and a shift in scaled units. */
export type Transform =
  | readonly [a11: number, a12: number, a13: number, a21: number, a22: number, a23: number]
  | readonly [scale: number, x: number, y: number];

/** To three decimals, as short as that can be written. */
export const parseNumber = (value: number): string => String(Number(value.toFixed(3)));

export class SVG {
  readonly elems: string[] = [];

  constructor(
    public width: number,
    public height: number,
  ) {}

  addElem(text: string): void {
    this.elems.push(text);
  }

  addPoly([xs, ys]: PointList, fill: string, stroke?: string): void {
    const points = xs.map((x, i) => `${parseNumber(x)},${parseNumber(ys[i]!)}`).join(' ');
    this.addElem(`<polygon points="${points}" style="fill:${quoted(fill)};stroke:${quoted(stroke || '#000')};" />`);
  }

  /** The position is the middle of the text, or with `align` 1 its upper left corner. */
  addText(
    text: string,
    [x, y]: readonly [number, number],
    styles: Readonly<Record<string, string | number>> = {},
    align = 0,
  ): void {
    const style = Object.entries(styles).map(([name, value]) => quoted(`${name}:${value};`));
    const [baseline, anchor] = align === 1 ? ['hanging', 'start'] : ['middle', 'middle'];
    this.addElem(
      `<text x="${parseNumber(x)}" y="${parseNumber(y)}" style="paint-order:stroke;${style.join('')}" ` +
        `dominant-baseline="${baseline}" text-anchor="${anchor}">${encodeURIComponent(text)}</text>`,
    );
  }

  render(): string {
    const size = `width="${parseNumber(this.width)}" height="${parseNumber(this.height)}"`;
    return `<svg ${size} xmlns="http://www.w3.org/2000/svg">${this.elems.join('')}</svg>`;
  }

  /** The drawing as a part of another: as large as fits in this box, and in its middle. */
  renderGroup(x: number, y: number, width: number, height: number): string {
    const scale = Math.min(width / this.width, height / this.height);
    const shift = [x + (width - this.width * scale) / 2, y + (height - this.height * scale) / 2].map(parseNumber);
    return `<g transform="translate(${shift.join(',')}) scale(${parseNumber(scale)})">${this.elems.join('')}</g>`;
  }
}

/** Colours come from settings: none may end its attribute and bring markup of its own. */
const quoted = (text: string) => text.replace(/[&"<]/g, (mark) => `&#${mark.charCodeAt(0)};`);

/** As much of a canvas's drawing context as a polygon needs. */
export interface PolygonContext {
  fillStyle: unknown;
  beginPath(): void;
  moveTo(x: number, y: number): void;
  lineTo(x: number, y: number): void;
  closePath(): void;
  fill(): void;
  stroke(): void;
}

export function ctxDrawPolygon(
  target: SVG | PolygonContext | null | undefined,
  colour: string,
  points: PointList,
  transform: Transform = [1, 0, 0],
): void {
  if (!target) return;
  const [xs, ys] = ctxTransform(points, transform);
  if (target instanceof SVG) {
    target.addPoly([xs, ys], colour);
    return;
  }
  target.beginPath();
  target.fillStyle = colour;
  target.moveTo(xs[0]!, ys[0]!);
  for (let i = 1; i < xs.length; i++) target.lineTo(xs[i]!, ys[i]!);
  target.closePath();
  target.fill();
  target.stroke();
}

export function ctxTransform([xs, ys]: PointList, transform: Transform): PointList {
  const [scale, shiftX, shiftY] = transform;
  const [a11, a12, a13, a21, a22, a23] =
    transform.length === 3 ? [scale, 0, shiftX * scale, 0, scale, shiftY * scale] : transform;
  return [xs.map((x, i) => a11 * x + a12 * ys[i]! + a13), xs.map((x, i) => a21 * x + a22 * ys[i]! + a23)];
}

export function ctxRotate(points: PointList, angle: number): PointList {
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  return ctxTransform(points, [cos, -sin, 0, sin, cos, 0]);
}

/** The nearest colour of three digits, after each channel has been raised by `offset`; `longFormat` doubles them. */
export function nearColor(colour: string, offset = 0, longFormat = false): string {
  const digits = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(colour)?.[1];
  if (!digits) throw new Error(`not a colour: ${colour}`);
  const channels = digits.length === 3 ? [...digits].map((digit) => digit + digit) : digits.match(/../g)!;
  const nearest = channels.map((channel) => {
    const value = Math.max(0, Math.min(255, Number.parseInt(channel, 16) + offset));
    return Math.round(value / 17).toString(16);
  });
  return `#${nearest.map((digit) => (longFormat ? digit + digit : digit)).join('')}`;
}

/** The colours of a scheme such as "#ff0#fa0#00f" as numbers 0xRRGGBB, in the order that `faceMap` names them. */
export function col2std(schemeText: string | undefined, faceMap: readonly number[]): number[] {
  const colours = schemeText?.match(/#[\da-f]{3}/gi) ?? [];
  return colours.map((_, i) => {
    const colour = colours[faceMap[i]!];
    if (!colour) throw new Error(`the colour scheme has no colour ${faceMap[i]}`);
    return Number.parseInt(nearColor(colour, 0, true).slice(1), 16);
  });
}
