/** The Square-1 from above and from below, both with the front towards the middle slice that lies between them. */

import type { CubeFace } from '../base/cube-colors.ts';
import { type Point, pointAround } from '../base/plane-points.ts';
import { sq1StateFromAlg } from '../puzzles/others/square1-state.ts';
import { blackOutline, closedPath, svgCanvas, svgElement, svgNumber } from './svg-text.ts';

type FaceColors = Readonly<Record<CubeFace, string>>;

export const SQ1_FACE_COLORS: FaceColors = Object.freeze({
  L: '#0000FF',
  B: '#FF8000',
  R: '#00FF00',
  F: '#FF0000',
  U: '#FFFF00',
  D: '#FFFFFF',
});

/** By piece: its top or bottom face, then its sides clockwise. */
const pieceFaces = 'UFL UL ULB UB UBR UR URF UF DF DFR DR DRB DB DBL DL DLF'.split(' ');

const radius = 32;
/** The sides are shown as strips round the layer, which they enlarge by this much. */
const growth = 1.4;
const halfSide = radius * Math.cos(Math.PI / 12);
const width = 2 * Math.SQRT2 * halfSide * growth;

const origin: Point = [0, 0];
const edgeRim = [pointAround(origin, radius, 0), pointAround(origin, radius, 30)];
const cornerRim = [edgeRim[0]!, pointAround(origin, halfSide * Math.SQRT2, 30), pointAround(origin, radius, 60)];
const outwards = ([x, y]: Point): Point => [x * growth, y * growth];

function drawPiece(faces: string, transform: string, colors: FaceColors): string {
  const rim = faces.length === 3 ? cornerRim : edgeRim;
  const strips = rim.slice(1).map((end, side) => [rim[side]!, outwards(rim[side]!), outwards(end), end]);
  const parts = [[origin, ...rim], ...strips].map((outline, part) =>
    svgElement('path', {
      d: closedPath(outline),
      fill: colors[faces[part] as CubeFace],
      transform,
      ...blackOutline(2),
    }),
  );
  return parts.reverse().join('');
}

/** Each piece at the slot where it begins, which for a corner across the last and the first slot is the last. */
function drawLayer(slots: readonly number[], y: number, firstAngle: number, colors: FaceColors): string[] {
  const center = `translate(${svgNumber(width / 2)} ${svgNumber(y)})`;
  return slots.flatMap((piece, slot) =>
    piece === slots.at(slot - 1)
      ? []
      : drawPiece(pieceFaces[piece]!, `${center} rotate(${firstAngle + 30 * slot})`, colors),
  );
}

/** From the front: a slice leaves the left part where it is, and shows the back of the right one. */
function drawMiddle(isSquare: boolean, colors: FaceColors): string[] {
  const height = radius * (growth - 1);
  const edgeWidth = 2 * radius * growth * Math.sin(Math.PI / 12);
  const cornerWidth = halfSide * growth - edgeWidth / 2;
  const left = { x: width / 2 - halfSide * growth, y: width - height / 2, width: cornerWidth, height };
  const whole = { ...left, width: (isSquare ? 2 : 1) * cornerWidth + edgeWidth };
  return [
    { ...whole, fill: isSquare ? colors.F : colors.B },
    { ...left, fill: colors.F },
    { ...whole, fill: 'none', ...blackOutline(2) },
    { ...left, fill: 'none', ...blackOutline(2) },
  ].map((rectangle) => svgElement('rect', rectangle));
}

export function renderSq1Svg(scramble: string, colors: FaceColors): string {
  const { pieces, sliceSolved } = sq1StateFromAlg(scramble);
  return svgCanvas([width, 2 * width], { 'stroke-linecap': 'round' }, [
    ...drawMiddle(sliceSolved, colors),
    ...drawLayer(pieces.slice(0, 12), width / 2, 105, colors),
    ...drawLayer(pieces.slice(12), (3 * width) / 2, -105, colors),
  ]);
}
