/** Random-state Pyraminx scrambles, and cases of its last four edges. */

import { fillFacelet } from '@tavrinel/puzzle-math/library-cubie.ts';
import { acycle, Coord, permOriMult } from '@tavrinel/puzzle-math/permutations.ts';
import { Solver } from '@tavrinel/puzzle-math/pruning-search.ts';
import type { LibraryContext } from './context.ts';
import { pyraminxTipPicture } from './pictures/case-pictures.ts';
import { drawableCase } from './pictures/drawable-case.ts';
import { paletteOf } from './pictures/palette.ts';
import { l4e_map } from './pyraminx-cases.ts';
import type { ScramblerCallback } from './registry.ts';
import type { CasePicture } from './trainer-cases.ts';

/** Edge places that a turn of U, L, R and B carries round, and which of the edges it flips. */
const edgeCycles = [
  [0, 1, 3],
  [1, 2, 5],
  [0, 4, 2],
  [3, 5, 4],
] as const;
const edgeFlips = [
  [0, 1, 0, 2],
  [0, 1, 0, 2],
  [0, 0, 1, 2],
  [0, 0, 1, 2],
] as const;

const edgePlaces = new Coord('p', 6, -1);
const edgeOrientations = new Coord('o', 6, -2);
const cornerTwists = new Coord('o', 4, 3);
const flipStates = 32;

/** A state: where the edges are; then corner twists and edge flips in one number. */
type State = readonly [places: number, orientations: number];

function moveOrientations(index: number, axis: number): number {
  const twists = cornerTwists.set([], Math.floor(index / flipStates));
  const flips = edgeOrientations.set([], index % flipStates);
  twists[axis]! += 1;
  acycle(flips, edgeCycles[axis]!, 1, edgeFlips[axis]!);
  return cornerTwists.get(twists) * flipStates + edgeOrientations.get(flips);
}

export const solver = new Solver(4, 2, [
  [0, [(list, axis) => acycle(list, edgeCycles[axis]!), 'p', 6, -1], 360],
  [0, moveOrientations, 2592],
]);

/** No turn, U and its inverse. */
const aufs: readonly State[] = [
  [0, 0],
  [183, 869],
  [87, 1729],
];

/** Stickers: six to a face, faces F R L D; first the edges' three, then the corners'. */
const cornerStickers = [
  [3, 16, 11],
  [4, 23, 15],
  [5, 9, 22],
  [10, 17, 21],
];
const edgeStickers = [
  [1, 7],
  [2, 14],
  [0, 18],
  [6, 12],
  [8, 20],
  [13, 19],
];
/** The order of a face's stickers round it. */
const roundFace = [4, 2, 3, 1, 5, 0];

const solvedDistance = 7;

export function register({ properties, random, scrMgr }: LibraryContext): void {
  const { rn, rndEl } = random;

  const drawState = (): State => [rn(360), rn(2592)];

  /** Tips in the order l, r, b, u; of `ways` 3 the last leaves a tip alone. */
  const drawTips = (ways: number) => {
    const tips: string[] = [];
    for (const tip of 'lrbu') {
      const way = rn(ways);
      if (way < 2) tips.push(way === 0 ? `${tip} ` : `${tip}' `);
    }
    return tips;
  };

  scrMgr.reg(['pyro', 'pyrso', 'pyrnb', 'pyr4c'], (type) => {
    for (;;) {
      let state = drawState();
      while (type === 'pyrnb' && !checkNoBar(state)) state = drawState();
      const distance = solver.search(state, 0)!.length;
      const tips = drawTips(type === 'pyr4c' ? 2 : 3);
      if (distance + tips.length >= solvedDistance) return `${reach(state, type === 'pyro' ? 0 : 8)} ${tips.join('')}`;
    }
  });

  const weights = l4e_map.map(([, , weight]) => weight);
  const getL4EScramble: ScramblerCallback = (_type, _length, chosen) => {
    const caseIndex = scrMgr.fixCase(chosen as number | undefined, weights);
    const row = l4e_map[caseIndex];
    if (!row) throw new Error(`no such case: ${caseIndex}`);
    const before = rndEl(aufs);
    const after = rndEl(aufs);
    const state = pyrMult(pyrMult(before, caseState(row[1])), after);
    return `${reach(state, 8)} ${drawTips(3).join('')}`;
  };
  const image = drawableCase(getL4EImage, ([letters]) =>
    pyraminxTipPicture(letters, paletteOf(properties, 'colpyr', 'FLRD')),
  );
  scrMgr.reg('pyrl4e', getL4EScramble, [l4e_map.map(([name]) => name), weights, image]);
}

/** The first move sequence of `shortest` moves or more that brings a solved puzzle to this state. */
function reach(state: State, shortest: number): string {
  return solver.toStr(solver.search(state, shortest)!.reverse(), 'ULRB', ["'", '']);
}

/** What a case's picture shows: its stickers, no arrows, its name. */
function getL4EImage(caseIndex: number): CasePicture {
  const [name, , , stickers] = l4e_map[caseIndex]!;
  return [`GGG${stickers}`, undefined, name];
}

/** Bit 0 cycles edges 1 to 3, bits 1 and 2 twist the top corner, the others flip edges 1 to 3. */
function caseState(code: number): State {
  const places = code & 1 ? [0, 2, 3, 1, 4, 5] : [0, 1, 2, 3, 4, 5];
  return [edgePlaces.get(places), ((code >> 1) & 3) * 27 * flipStates + (code >> 3)];
}

/** The first state followed by the second. */
export function pyrMult(first: State, second: State): State {
  const places: number[] = [];
  const flips: number[] = [];
  permOriMult(
    edgePlaces.set([], first[0]),
    edgePlaces.set([], second[0]),
    places,
    edgeOrientations.set([], first[1] % flipStates),
    edgeOrientations.set([], second[1] % flipStates),
    flips,
    2,
  );
  const added = cornerTwists.set([], Math.floor(second[1] / flipStates));
  const twists = cornerTwists.set([], Math.floor(first[1] / flipStates)).map((twist, i) => twist + added[i]!);
  return [edgePlaces.get(places), cornerTwists.get(twists) * flipStates + edgeOrientations.get(flips)];
}

export function stickerColours([places, orientations]: State): number[] {
  const colours: number[] = [];
  fillFacelet(cornerStickers, colours, [0, 1, 2, 3], cornerTwists.set([], Math.floor(orientations / flipStates)), 6);
  const flips = edgeOrientations.set([], orientations % flipStates);
  fillFacelet(edgeStickers, colours, edgePlaces.set([], places), flips, 6);
  return colours;
}

/** Whether no edge matches a corner beside it on both its faces. */
export function checkNoBar(state: State): boolean {
  const colours = stickerColours(state);
  const beside = (sticker: number, step: number) => {
    const place = roundFace.indexOf(sticker % 6);
    return sticker - (sticker % 6) + roundFace[(place + step + 6) % 6]!;
  };
  const bar = (s1: number, s2: number) =>
    colours[beside(s1, -1)] === colours[s1] && colours[beside(s2, 1)] === colours[s2];
  return !edgeStickers.some(([s1, s2]) => bar(s1!, s2!) || bar(s2!, s1!));
}
