/** All markup is written here, so that no option text reaches a picture unescaped: callers put it into the page. */

import type { CubeImageOptions } from './options.ts';
import type { Point } from './projection.ts';

type Attributes = Readonly<Record<string, string | number>>;

function escaped(value: string | number): string {
  return String(value).replaceAll('&', '&amp;').replaceAll('"', '&quot;').replaceAll('<', '&lt;');
}

export function element(name: string, attributes: Attributes, children: readonly string[] = []): string {
  const written = Object.entries(attributes).map(([key, value]) => ` ${key}="${escaped(value)}"`);
  const opening = `<${name}${written.join('')}`;
  return children.length > 0 ? `${opening}>${children.join('')}</${name}>` : `${opening}/>`;
}

export function polygon(points: readonly Point[], fill: string, stroke: string): string {
  return element('polygon', { points: points.join(' '), fill, stroke });
}

/** The root with its background. Without a colour the background still spans the picture, unseen. */
export function svgRoot(options: CubeImageOptions, box: CubeImageOptions['viewbox'], children: string[]): string {
  const { x, y, width, height } = box;
  const paint = options.backgroundColor ? { fill: options.backgroundColor } : { fill: 'none', opacity: 0 };
  return element(
    'svg',
    {
      xmlns: 'http://www.w3.org/2000/svg',
      width: options.width,
      height: options.height,
      viewBox: `${x} ${y} ${width} ${height}`,
    },
    [element('rect', { x, y, width, height, ...paint }), ...children],
  );
}
