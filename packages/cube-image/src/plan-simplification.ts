/**
 * Thins a plan view out to the stickers by which a last-layer case is recognised: bars first, then headlights and
 * opposite colours. Every pattern has a code, the lower the plainer to see; a level keeps the codes below its value,
 * and always the best that the case has.
 */

import { type ColorScheme, CUBE_IMAGE_NAMED_COLORS, normalizeCubeImageColor } from './colors.ts';
import { FACE, type Face, stickerIndex } from './cube-faces.ts';

export interface PlanSimplify {
  /** "all", "bar", "oppline", "cece", "light", "oppbar" or "ecec"; an unknown name hides nothing. */
  side?: string;
  /** "all", "bar" or "baroppbar". */
  up?: string;
  /** Stickers of the U colour stay, whatever hid them. On unless false. */
  showYellow?: boolean;
  /** Sticker numbers, as in "side=1,2,3&up=5". */
  forceShow?: string;
  forceHide?: string;
  hideGrey?: boolean;
}

/** Whether each sticker is drawn; number 1 is at index 0. */
export interface PlanVisibility {
  side: boolean[];
  up: boolean[];
}

const SIDE_LEVELS = new Map(Object.entries({ bar: 14, oppline: 23, cece: 33, light: 43, oppbar: 53, ecec: 63 }));
const UP_LEVELS = new Map(Object.entries({ bar: 12, baroppbar: 22 }));

const SIDES_CLOCKWISE: readonly Face[] = [FACE.B, FACE.R, FACE.F, FACE.L];

/** The top row around the cube is numbered from 1, clockwise from the back left. */
export function sideStickerNumber(n: number, face: Face, column: number): number {
  return SIDES_CLOCKWISE.indexOf(face) * n + n - column;
}

/** A colour's class is its place in this list, from 1; opposite faces stand side by side. */
const CLASS_FACES = [FACE.U, FACE.D, FACE.R, FACE.L, FACE.F, FACE.B];
const YELLOW = 1;
const OTHER = 7;

const opposite = (a: number, b: number) => a !== b && Math.ceil(a / 2) === Math.ceil(b / 2);
const noYellow = (...classes: number[]) => !classes.includes(YELLOW);

/** The last sticker of the side before, a side's own three, and the first two of the next. */
type Stretch = [number, number, number, number, number, number];

/** The first that fits counts. In a mask 1 shows, 0 hides and * leaves alone. */
const SIDE_PATTERNS: readonly { code: number; mask: string; fits: (c: Stretch) => boolean }[] = [
  { code: 11, mask: '*111**', fits: (c) => c[1] === c[2] && c[2] === c[3] && noYellow(c[1]) },
  { code: 12, mask: '*110**', fits: (c) => c[1] === c[2] && noYellow(c[1]) },
  { code: 13, mask: '*011**', fits: (c) => c[2] === c[3] && noYellow(c[2]) },
  { code: 21, mask: '*111**', fits: (c) => c[1] === c[3] && opposite(c[1], c[2]) && noYellow(c[1]) },
  { code: 31, mask: '1111**', fits: (c) => c[0] === c[2] && c[1] === c[3] && noYellow(c[1], c[2]) },
  { code: 32, mask: '*1111*', fits: (c) => c[1] === c[3] && c[2] === c[4] && noYellow(c[1], c[2]) },
  { code: 41, mask: '*101**', fits: (c) => c[1] === c[3] && noYellow(c[1]) },
  { code: 51, mask: '*110**', fits: (c) => opposite(c[1], c[2]) && noYellow(c[1], c[2]) },
  { code: 52, mask: '*011**', fits: (c) => opposite(c[2], c[3]) && noYellow(c[2], c[3]) },
  { code: 61, mask: '**1111', fits: (c) => c[2] === c[4] && c[3] === c[5] && noYellow(c[2], c[3]) },
  { code: 71, mask: '000000', fits: () => true },
];

/** Each corner of U with the edges beside it, by sticker number. */
// biome-ignore format: one corner after the other
const UP_PAIRS = [[1, 2], [1, 4], [3, 2], [3, 6], [7, 4], [7, 8], [9, 6], [9, 8]] as const;

function thresholdFor(level: number, codes: number[], margin: number): number {
  const best = Math.min(...codes);
  return level > best ? level : best + margin;
}

function sidesOfLevel(level: number, classes: number[]): boolean[] {
  // The ring is cut open, with one sticker repeated before it and two after; the copies are joined at the end.
  const row = [...classes.slice(-1), ...classes, ...classes.slice(0, 2)];
  const patterns = [0, 3, 6, 9].map((at) => SIDE_PATTERNS.find(({ fits }) => fits(row.slice(at, at + 6) as Stretch))!);
  const codes = patterns.map(({ code }) => code);
  const threshold = thresholdFor(level, codes, 4);
  const shown = row.map(() => false);
  patterns.forEach(({ code, mask }, side) => {
    if (code >= threshold) return;
    for (const [offset, mark] of [...mask].entries()) if (mark !== '*') shown[3 * side + offset] = mark === '1';
  });
  return classes.map((_, index) => shown.some((isShown, at) => isShown && (at + 11) % 12 === index));
}

function pairCode(a: number, b: number): number {
  if (!noYellow(a, b)) return 31;
  if (a === b) return 11;
  return opposite(a, b) ? 21 : 31;
}

function upOfLevel(level: number, classes: number[]): boolean[] {
  const codes = UP_PAIRS.map(([corner, edge]) => pairCode(classes[corner - 1]!, classes[edge - 1]!));
  const threshold = thresholdFor(level, codes, 3);
  const shown = new Set<number>(UP_PAIRS.filter((_, pair) => codes[pair]! < threshold).flat());
  return classes.map((_, index) => shown.has(index + 1));
}

function force(visibility: PlanVisibility, lists: string | undefined, isShown: boolean): void {
  for (const part of lists?.split('&') ?? []) {
    const [, key, numbers = ''] = /^(side|up)=(.*)/.exec(part) ?? [];
    if (key !== 'side' && key !== 'up') continue;
    for (const number of numbers.split(',').map(Number)) {
      if (number - 1 in visibility[key]) visibility[key][number - 1] = isShown;
    }
  }
}

interface PlanColors {
  stickerColors: readonly string[];
  cubeSize: number;
  colorScheme: ColorScheme;
  maskColor?: string;
  options: PlanSimplify;
}

/** With empty options everything is shown. The levels know the 3x3x3 alone. */
export function planSimplification(plan: PlanColors): PlanVisibility {
  const { stickerColors, cubeSize: n, colorScheme, maskColor = CUBE_IMAGE_NAMED_COLORS.darkGray, options } = plan;
  const topRow = (face: Face) => stickerColors.slice(stickerIndex(n, face, 0, 0), stickerIndex(n, face, 1, 0));
  const sideColors = SIDES_CLOCKWISE.flatMap((face) => topRow(face).reverse()).map(normalizeCubeImageColor);
  const upColors = stickerColors.slice(0, n * n).map(normalizeCubeImageColor);
  const classColors = CLASS_FACES.map((face) => normalizeCubeImageColor(colorScheme[face]));
  const classOf = (color: string) => classColors.indexOf(color) + 1 || OTHER;

  const sideLevel = n === 3 && SIDE_LEVELS.get(options.side ?? 'all');
  const upLevel = n === 3 && UP_LEVELS.get(options.up ?? 'all');
  const shown: PlanVisibility = {
    side: sideLevel ? sidesOfLevel(sideLevel, sideColors.map(classOf)) : sideColors.map(() => true),
    up: upLevel ? upOfLevel(upLevel, upColors.map(classOf)) : upColors.map(() => true),
  };
  force(shown, options.forceShow, true);
  force(shown, options.forceHide, false);

  const hiddenGrey = options.hideGrey ? normalizeCubeImageColor(maskColor) : null;
  const alwaysShown = (color: string) => options.showYellow !== false && classOf(color) === YELLOW;
  return {
    side: sideColors.map((color, index) => alwaysShown(color) || (shown.side[index]! && color !== hiddenGrey)),
    up: upColors.map((color, index) => alwaysShown(color) || shown.up[index]!),
  };
}
