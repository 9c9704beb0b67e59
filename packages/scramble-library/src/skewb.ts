/** Random-state scrambles of the Skewb and of the Ivy cube, whose pieces are a part of the Skewb's. */

import { fillFacelet } from '@tavrinel/puzzle-math/library-cubie.ts';
import { acycle, Coord, circle } from '@tavrinel/puzzle-math/permutations.ts';
import { Solver, type Step } from '@tavrinel/puzzle-math/pruning-search.ts';
import type { LibraryContext } from './context.ts';

/**
 * What a third of a turn about each fixed corner carries round.
 * Centres: U R F B L D. Moving corners: URF ULB DRB DLF. Fixed corners: UBR UFL DFR DBL.
 */
const centreCycles = [
  [0, 3, 1],
  [0, 2, 4],
  [1, 5, 2],
  [3, 4, 5],
] as const;
const cornerCycles = [
  [0, 1, 2],
  [0, 3, 1],
  [0, 2, 3],
  [1, 3, 2],
] as const;
/** Every corner that is carried along twists by two thirds. */
const twoThirds = [0, 2, 1, 3] as const;

const centres = new Coord('p', 6, -1);
const movingCorners = new Coord('p', 4, -1);
const movingTwists = new Coord('o', 4, -3);
const fixedTwists = new Coord('o', 4, 3);

const moveCentres = (list: number[], axis: number) => acycle(list, centreCycles[axis]!);
const twistFixed = (list: number[], axis: number) => {
  list[axis]! += 1;
};

function movePieces(index: number, axis: number): number {
  const places = centres.set([], Math.floor(index / 12));
  const corners = movingCorners.set([], index % 12);
  moveCentres(places, axis);
  acycle(corners, cornerCycles[axis]!);
  return centres.get(places) * 12 + movingCorners.get(corners);
}

function moveTwists(index: number, axis: number): number {
  const moving = movingTwists.set([], Math.floor(index / 81));
  const fixed = fixedTwists.set([], index % 81);
  acycle(moving, cornerCycles[axis]!, 1, twoThirds);
  twistFixed(fixed, axis);
  return movingTwists.get(moving) * 81 + fixedTwists.get(fixed);
}

export const solv = new Solver(4, 2, [
  [0, movePieces, 4320],
  [0, moveTwists, 2187],
]);
export const solvivy = new Solver(4, 2, [
  [0, [moveCentres, 'p', 6, -1], 360],
  [0, [twistFixed, 'o', 4, 3], 81],
]);

/** What the fixed corners' twists add up to, for each arrangement of the moving corners. */
const ori = [0, 1, 2, 0, 2, 1, 1, 2, 0, 2, 1, 0] as const;

/** Stickers: face k holds its centre 5k and its corners 5k+1 to 5k+4, faces in the order U R F B L D. */
const fixedCorn = [
  [4, 16, 7],
  [1, 11, 22],
  [26, 14, 8],
  [29, 19, 23],
];
const twstCorn = [
  [3, 6, 12],
  [2, 21, 17],
  [27, 9, 18],
  [28, 24, 13],
];

export function register({ random, scrMgr }: LibraryContext): void {
  const { rn } = random;

  scrMgr.reg(['skbo', 'skbso', 'skbnb'], function getScramble(type) {
    const bound = type === 'skbso' ? 6 : 2;
    for (;;) {
      const state = [rn(4320), rn(2187)] as const;
      if (!isReachable(...state) || solv.search(state, 0, bound)) continue;
      if (type === 'skbnb' && !checkNoBar(...state)) continue;
      return sol2str(solv.search(state, type === 'skbo' ? 0 : 8)!);
    }
  });

  scrMgr.reg(['ivyo', 'ivyso'], function getScrambleIvy(type) {
    for (;;) {
      const state = [rn(360), rn(81)];
      if (solvivy.search(state, 0, 1)) continue;
      const solution = solvivy.search(state, type === 'ivyso' ? 6 : 0)!;
      return solvivy.toStr(solution.reverse(), 'RLDB', ["'", '']);
    }
  });
}

function isReachable(pieces: number, twists: number): boolean {
  const sum = fixedTwists.set([], twists % 81).reduce((total, twist) => total + twist, 0);
  return sum % 3 === ori[pieces % 12];
}

export function stickerColours(pieces: number, twists: number): number[] {
  const colours: number[] = [];
  centres.set([], Math.floor(pieces / 12)).forEach((centre, face) => {
    colours[face * 5] = centre;
  });
  fillFacelet(fixedCorn, colours, [0, 1, 2, 3], fixedTwists.set([], twists % 81), 5);
  const moving = movingCorners.set([], pieces % 12);
  fillFacelet(twstCorn, colours, moving, movingTwists.set([], Math.floor(twists / 81)), 5);
  return colours;
}

/** Whether no corner sticker stands beside a centre of its colour. */
export function checkNoBar(pieces: number, twists: number): boolean {
  const colours = stickerColours(pieces, twists);
  return colours.every((colour, sticker) => sticker % 5 === 0 || colour !== colours[sticker - (sticker % 5)]);
}

/**
 * The inverse of a solution in competition notation. Its B turns the whole puzzle less the corner that the model
 * turns, so the other letters wander round it.
 */
function sol2str(solution: readonly Step[]): string {
  const letters = [...'LRBU'];
  const moves: string[] = [];
  for (const [axis, power] of solution.toReversed()) {
    moves.push(letters[axis]! + (power === 0 ? "'" : ''));
    if (axis !== 2) continue;
    for (let step = power; step < 2; step++) circle(letters, 0, 3, 1);
  }
  return moves.join(' ');
}
