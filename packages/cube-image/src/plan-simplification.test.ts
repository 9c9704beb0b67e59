/*
 * Spells plan pictures as letters, feeds their colours to planSimplification and puts the returned
 * flags back over the same text, so that an expected picture can be laid over its input letter by
 * letter.
 */
import { expect, test } from 'vitest';
import { CUBE_IMAGE_SCHEME } from './colors.ts';
import { type PlanSimplify, planSimplification } from './plan-simplification.ts';

/** Sides and top are colour letters in the order of their numbers; what is hidden comes back as a dot. */
function simplified(picture: string, options: PlanSimplify): string {
  const [back = '', right = '', front = '', left = '', up = ''] = picture.split(' ');
  const n = back.length;
  // Sticker numbers run against the columns, so each side is turned round here and
  // planSimplification turns it back. The padding fills rows that a plan does not read.
  const face = (row: string) =>
    [...row]
      .reverse()
      .join('')
      .padEnd(n * n, 'n');
  const stickerColors = [...[up, face(right), face(front), face(''), face(left), face(back)].join('')];
  const shown = planSimplification({ stickerColors, cubeSize: n, colorScheme: CUBE_IMAGE_SCHEME, options });
  const flags = [...shown.side, ...shown.up];
  // Flags are used up in the order of the letters, sides before top; blanks take none.
  return picture.replace(/\S/g, (letter) => (flags.shift() ? letter : '.'));
}

// In the second row the best side code is 21, which level 14 does not reach, so the threshold
// becomes 21 + 4 = 25 and "ror" stays. Forced hiding runs after forced showing, and yellow
// outlasts both.
test.each<[PlanSimplify, string, string]>([
  [{ side: 'bar' }, 'ooo ggr brr gbg yyyyyyyyy', 'ooo gg. .rr ... yyyyyyyyy'],
  [{ side: 'bar' }, 'ror gog bgr obr yyyyyyyyy', 'ror ... ... ... yyyyyyyyy'],
  [{ side: 'light' }, 'ooo grg bgr obr yyyyyyyyy', 'ooo g.g ... ... yyyyyyyyy'],
  [{ side: 'oppbar' }, 'ooo grg bgr gro yyyyyyyyy', 'ooo g.g bg. .ro yyyyyyyyy'],
  [{ side: 'cece' }, 'rgr bow brw owg yyyyyyyyy', 'rgr ... ... ..g yyyyyyyyy'],
  [{ side: 'ecec' }, 'grw bow brw wgr yyyyyyyyy', 'gr. ... ... .gr yyyyyyyyy'],
  [{ up: 'bar' }, 'ooo ggg rrr bbb rrgwybwgy', 'ooo ggg rrr bbb rr.wy.w.y'],
  [{ up: 'baroppbar', showYellow: false }, 'ooo ggg rrr bbb rrgwybwgy', 'ooo ggg rrr bbb rrgw.bw..'],
  [{ side: 'bar', forceHide: 'side=1,2,x,9&up=4', forceShow: 'side=1' }, 'oy gr rb bo ryrr', '.y gr rb bo ryr.'],
  [{ hideGrey: true, forceShow: 'side=1' }, 'dy gd dd dd dydd', '.y g. .. .. dydd'],
])('%j turns %s into %s', (options, picture, expected) => expect(simplified(picture, options)).toBe(expected));
