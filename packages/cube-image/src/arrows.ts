/** Arrows between the middles of stickers, straight or bent past a third one: "U0U2,U2U8U4-s8-red". */

import { CUBE_IMAGE_NAMED_COLORS, cubeImageColor } from './colors.ts';
import { FACE, type Face, type FaceLetter, type PerFace } from './cube-faces.ts';
import { cellCenter, type FaceGrid, midpoint, scaledAbout } from './projection.ts';
import { element } from './svg-markup.ts';

export interface ArrowSticker {
  face: Face;
  /** Row by row from 0 within the face. */
  number: number;
}

export interface ArrowSpec {
  s1: ArrowSticker;
  s2: ArrowSticker;
  /** The sticker that bends the arrow. */
  s3?: ArrowSticker;
  color?: string;
  /** The length, in tenths of the way between the two middles. */
  scale?: number;
  /** How far `s3` pulls: 5 puts the curve's control point on it, 10 twice as far out. */
  influence?: number;
}

const STICKER = '([URFDLB]\\d+)';
const COLOR = '(black|dgrey|grey|silver|white|yellow|red|orange|blue|green|purple|pink|(?:[0-9a-fA-F]{3}){1,2})';
const ARROW = new RegExp(`^${STICKER}${STICKER}${STICKER}?(?:-s(?:(\\d+)|\\+))?(?:-i(?:(\\d+)|\\+))?(?:-${COLOR})?`);

const HEAD = 'M 5.77,0 L -2.88,5 L -2.88,-5 Z';

function readSticker(text: string): ArrowSticker {
  return { face: FACE[text[0] as FaceLetter], number: Number(text.slice(1)) };
}

/** What is no arrow is dropped. */
export function parseArrowList(text: string): ArrowSpec[] {
  return text.split(',').flatMap((spec) => {
    const [, from, to, via, scale = 10, influence = 10, color] = ARROW.exec(spec) ?? [];
    if (!from || !to) return [];
    return {
      s1: readSticker(from),
      s2: readSticker(to),
      ...(via && { s3: readSticker(via) }),
      ...(color && { color: cubeImageColor(color) }),
      scale: Number(scale),
      influence: Number(influence),
    };
  });
}

/** Nothing for an arrow that names a sticker the cube doesn't have. */
export function drawArrow(grids: PerFace<FaceGrid>, spec: ArrowSpec, n: number, defaultColor?: string): string {
  const { s1, s2, s3, scale = 10, influence = 10 } = spec;
  if ([s1, s2, s3 ?? s1].some(({ number }) => number < 0 || number >= n * n)) return '';
  const centerOf = ({ face, number }: ArrowSticker) => cellCenter(grids[face], Math.floor(number / n), number % n);
  const middle = midpoint(centerOf(s1), centerOf(s2));
  const start = scaledAbout(middle, scale / 10, centerOf(s1));
  const end = scaledAbout(middle, scale / 10, centerOf(s2));
  const control = s3 && scaledAbout(middle, influence / 5, centerOf(s3));

  const [fromX, fromY] = control ?? start;
  const degrees = (Math.atan2(end[1] - fromY, end[0] - fromX) * 180) / Math.PI;
  const color = spec.color || defaultColor || CUBE_IMAGE_NAMED_COLORS.gray;
  const line = `M ${start} ${control ? `Q ${control}` : 'L'} ${end}`;
  const transform = `translate(${end}) scale(${0.033 / n}) rotate(${degrees})`;
  return (
    element('path', { d: line, fill: 'none', stroke: color }) +
    element('path', { d: HEAD, transform, fill: color, stroke: 'none' })
  );
}
