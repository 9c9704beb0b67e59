/**
 * How far a 3x3x3 is solved by the steps of a method, and which case its last layer shows.
 *
 * Stickers are compared with each other, never with fixed colours, so any colour scheme and any way up will do.
 */

import { CubieCube, SOLVED_FACELET } from '@tavrinel/puzzle-math/library-cubie.ts';
import { getColouredEGLLImage, getEGLLImage } from '../cube2x2x2.ts';
import { getCOLLImage, getOLLImage, getPLLImage, getZBLLImage } from './last-layer.ts';

type Stickers = ArrayLike<string | number>;
/** Pieces, or 54 stickers of any kind. */
export type Cube = CubieCube | Stickers;

const stickersOf = (cube: Cube): Stickers => (cube instanceof CubieCube ? cube.toFaceCube() : cube);

/** The faces at the bottom and in front; the first six ways have each face at the bottom once. */
const waysToHold = 'DF RF BR UR LU FU UF LF BL DL RD FD DB LB FL UL RU BU UB RB FR DR LD BD'.split(' ');

/** For each way to hold the cube, the sticker that is seen at each place. */
const orientations = waysToHold
  .map((_, ori) => Object.assign(new CubieCube(), { ori }).toPerm(undefined, undefined, undefined, true))
  .map((seen) => ({ seen, way: waysToHold.indexOf(`${SOLVED_FACELET[seen[31]!]}${SOLVED_FACELET[seen[22]!]}`) }))
  .sort((a, b) => a.way - b.way)
  .map(({ seen }) => seen);

/** Pairs of places that must show one colour. */
type Pattern = readonly (readonly [number, number])[];

/** In a mask all places with the same character show one colour; "-" asks for nothing. */
const patternOf = (mask: string): Pattern =>
  [...mask].flatMap((group, place) => {
    const first = mask.indexOf(group);
    return group === '-' || first === place ? [] : [[first, place] as const];
  });

const cross = patternOf('----U--------R--R-----F--F--D-DDD-D-----L--L-----B--B-');
const pairs = [
  '----U-------RR-RR-----FF-FF-DDDDD-D-----L--L-----B--B-',
  '----U--------R--R----FF-FF-DD-DDD-D-----LL-LL----B--B-',
  '----U--------RR-RR----F--F--D-DDD-DD----L--L----BB-BB-',
  '----U--------R--R-----F--F--D-DDDDD----LL-LL-----BB-BB',
].map(patternOf);
const f2l = patternOf('----U-------RRRRRR---FFFFFFDDDDDDDDD---LLLLLL---BBBBBB');
const oll = patternOf('UUUUUUUUU---RRRRRR---FFFFFFDDDDDDDDD---LLLLLL---BBBBBB');
const eoll = patternOf('-U-UUU-U----RRRRRR---FFFFFFDDDDDDDDD---LLLLLL---BBBBBB');
const cpll = patternOf('UUUUUUUUUr-rRRRRRRf-fFFFFFFDDDDDDDDDl-lLLLLLLb-bBBBBBB');
const fb = patternOf('---------------------F--F--D--D--D-----LLLLLL-----B--B');
const sb = patternOf('------------RRRRRR---F-FF-FD-DD-DD-D---LLLLLL---B-BB-B');
const cmll = patternOf('U-U---U-Ur-rRRRRRRf-fF-FF-FD-DD-DD-Dl-lLLLLLLb-bB-BB-B');
const firstCorners = patternOf('---------------R-R------F-FD-D---D-D------L-L------B-B');
const solved = patternOf(SOLVED_FACELET);

/** Tells whether the cube, held one way, shows a pattern. */
type View = (pattern: Pattern) => boolean;

function viewsOf(cube: Cube, count: number): View[] {
  const stickers = stickersOf(cube);
  return orientations
    .slice(0, count)
    .map((seen) => (pattern) => pattern.every(([a, b]) => stickers[seen[a]!] === stickers[seen[b]!]));
}

/** How many of these steps are left, from the first one that is not done. */
function stepsLeft(shows: View, ...steps: Pattern[]): number {
  const open = steps.findIndex((step) => !shows(step));
  return open < 0 ? 0 : steps.length - open;
}

const openPairs = (shows: View) => pairs.filter((pair) => !shows(pair)).length;

/** The cross, four pairs in any order, then these steps. */
function pairByPair(shows: View, ...lastLayer: Pattern[]): number {
  if (!shows(cross)) return lastLayer.length + 5;
  return shows(f2l) ? stepsLeft(shows, ...lastLayer) : lastLayer.length + openPairs(shows);
}

/** The last pair is done only once the edges on top are oriented too. */
function orientingLastPair(shows: View): number {
  if (!shows(cross)) return 6;
  return shows(eoll) ? stepsLeft(shows, solved) : 1 + Math.max(1, openPairs(shows));
}

interface Method {
  /** The last step first. */
  readonly names: string;
  readonly ways: number;
  left(shows: View): number;
}

const pairSteps = 'f2l-4 f2l-3 f2l-2 f2l-1 cross';

// biome-ignore format: one method a line
const methods = new Map<string, Method>([
  ['cfop', { names: 'pll oll f2l cross', ways: 6, left: (shows) => stepsLeft(shows, cross, f2l, oll, solved) }],
  ['fp', { names: 'op cf', ways: 6, left: (shows) => stepsLeft(shows, f2l, solved) }],
  ['cf4op', { names: `pll oll ${pairSteps}`, ways: 6, left: (shows) => pairByPair(shows, oll, solved) }],
  ['roux', { names: 'l6e cmll sb fb', ways: 24, left: (shows) => stepsLeft(shows, fb, sb, cmll, solved) }],
  ['cf4o2p2', { names: `pll cpll oll eoll ${pairSteps}`, ways: 6, left: (shows) => pairByPair(shows, eoll, oll, cpll, solved) }],
  ['cf3zb', { names: 'zbll zbf2l f2l-3 f2l-2 f2l-1 cross', ways: 6, left: orientingLastPair }],
  ['n', { names: 'solve', ways: 1, left: (shows) => stepsLeft(shows, solved) }],
]);

/** The steps still to do, with the cube held the best way; nothing for an unknown method. */
export function getProgress(cube: Cube, method: string): number | undefined {
  const known = methods.get(method);
  return known && Math.min(...viewsOf(cube, known.ways).map(known.left));
}

/** The last step first: the one in progress stands at the progress less one. */
export const getStepNames = (method: string): string[] | undefined => methods.get(method)?.names.split(' ');
export const getStepCount = (method: string): number => getStepNames(method)?.length ?? 0;

const steps = new Map<string, readonly [Pattern, ways: number]>([
  ['cross', [cross, 6]],
  ['f2l', [f2l, 6]],
  ['oll', [oll, 6]],
  ['eoll', [eoll, 6]],
  ['cpll', [cpll, 6]],
  ['fb', [fb, 24]],
  ['sb', [sb, 24]],
  ['cmll', [cmll, 24]],
]);

/** 0 when the step is done in one of the first `count` ways to hold the cube, else 1. Any other name asks for a solved cube. */
export function getStepProgress(step: string, cube: Cube, count?: number): 0 | 1 {
  const [pattern, ways] = steps.get(step) ?? [solved, 1];
  return viewsOf(cube, count ?? ways).some((shows) => shows(pattern)) ? 0 : 1;
}

/** Digits and small letters stand for the stickers of a case's picture. */
const layerTemplate = '012345678cdeRRRRRR9abFFFFFFDDDDDDDDDijkLLLLLLfghBBBBBB';
const cornersTemplate = '0-1---2-36-7---R-R4-5---F-FD-D---D-Da-b---L-L8-9---B-B';

type Image = (index: number) => readonly [stickers: string, ...rest: unknown[]];

/** Finds the first of `count` cases that the cube shows where `base` is solved; −1 when it shows none. */
function identifier(base: Pattern, count: number, image: Image, template = layerTemplate) {
  let cases: Pattern[] | undefined;
  const patternOfCase = (index: number) => {
    const groups = image(index)[0].replaceAll('G', '-').toLowerCase();
    return patternOf(template.replace(/[0-9a-z]/g, (digit) => groups[Number.parseInt(digit, 36)]!));
  };
  return (cube: Cube): number => {
    cases ??= Array.from({ length: count }, (_, index) => patternOfCase(index));
    const views = viewsOf(cube, 24).filter((shows) => shows(base));
    return cases.findIndex((pattern) => views.some((shows) => shows(pattern)));
  };
}

const getCornersImage = (index: number) => getCOLLImage('D', index);

const identPLL = identifier(oll, 22, (index) => (index < 21 ? getPLLImage(index) : ['UUUUUUUUUFFFRRRBBBLLL']));
const identOLL = identifier(f2l, 58, getOLLImage);
const identCOLL = identifier(eoll, 43, getCornersImage);
const identZBLL = identifier(eoll, 493, getZBLLImage);
// Cases of one shape differ in their side colours alone, which the plain picture leaves grey.
const identC2CLL = identifier(firstCorners, 40, getColouredEGLLImage, cornersTemplate);

const identifiers = new Map([
  ['PLL', identPLL],
  ['OLL', identOLL],
  ['COLL', identCOLL],
  ['ZBLL', identZBLL],
  ['C2CLL', identC2CLL],
]);

/** The index of the case that the cube shows, −1 for none; nothing for an unknown family. */
export const identStep = (family: string, cube: Cube): number | undefined => identifiers.get(family)?.(cube);

/** The real cases are those from `first` to below `end`: the others need no algorithm of the set. */
type IdentData = readonly [identify: (cube: Cube) => number, image: Image, first: number, end: number, flag: number];

const identData: Readonly<Record<string, IdentData>> = {
  PLL: [identPLL, getPLLImage, 0, 21, 0],
  OLL: [identOLL, getOLLImage, 1, 58, 1],
  COLL: [identCOLL, getCornersImage, 0, 40, 1],
  ZBLL: [identZBLL, getZBLLImage, 0, 493, 0],
  CLL: [identC2CLL, getEGLLImage, 0, 40, 1],
};

export function getIdentData(): typeof identData;
export function getIdentData(family: string): IdentData | undefined;
export function getIdentData(family?: string) {
  if (family === undefined) return identData;
  return Object.hasOwn(identData, family) ? identData[family] : undefined;
}
