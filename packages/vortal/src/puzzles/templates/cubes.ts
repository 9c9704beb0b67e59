/** The nets of the 2x2x2 and the 3x3x3, and the last layers of the cubes up to the 4x4x4. */
import { cellStickers, lastLayerStickers, netStickers } from './cube-stickers.ts';
import { copyOf, group, polygon, rectangle, svgDocument } from './svg-elements.ts';

const net = (transform: string, children: string[]) =>
  group({ id: 'puzzle', transform, stroke: 'black', 'stroke-width': 0.04 }, children);

const lastLayerCanvas = { width: 288, height: 288, viewBox: '-16 -16 288 288' };

export const cube2x2x2SVG = svgDocument('2x2x2', { viewBox: '0 0 530 394' }, [
  net('translate(5, 5) scale(60)', netStickers(2, 0)),
]);

export const cube2x2x2LLSVG = svgDocument(
  '2x2x2 LL',
  lastLayerCanvas,
  lastLayerStickers({ size: 2, cell: 76, band: 48, strokeWidth: 4 }),
);

/** Pale copies, beside the top face, of the three top rows that the net does not draw next to it. */
const hints = [0, 1, 2].flatMap((column) => {
  const copy = (face: 'R' | 'B' | 'L') => copyOf(cellStickers(3, face, 0, column)[0]!);
  return [
    polygon(copy('R'), rectangle(6.5, 2.1 - column, 0.5, 1)),
    polygon(copy('B'), rectangle(5.3 - column, -0.6, 1, 0.5)),
    polygon(copy('L'), rectangle(2.6, 0.1 + column, 0.5, 1)),
  ];
});

export const cube3x3x3SVG = svgDocument('3x3x3', { viewBox: '0 0 518 440' }, [
  net('translate(5, 40) scale(40)', [group({ class: 'hint-facelet', opacity: 0.3 }, hints), ...netStickers(3, 0.1)]),
]);

export const cube3x3x3LLSVG = svgDocument(
  '3x3x3 LL',
  lastLayerCanvas,
  lastLayerStickers({ size: 3, cell: 64, band: 28, strokeWidth: 4 }),
);

export const cube3x3x3LLFaceSVG = svgDocument('3x3x3 LL', { width: 204, height: 204, viewBox: '30 30 196 196' }, [
  polygon({ fill: 'black', stroke: 'black', 'stroke-width': 16 }, rectangle(32, 32, 192, 192)),
  ...lastLayerStickers({ size: 3, cell: 64, strokeWidth: 4 }),
]);

export const cube4x4x4LLSVG = svgDocument(
  '4x4x4 LL',
  { width: 256, height: 256, viewBox: '0 0 256 256' },
  lastLayerStickers({ size: 4, cell: 36.8, band: 36.8, strokeWidth: 3 }),
);
