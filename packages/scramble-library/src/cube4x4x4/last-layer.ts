/**
 * The 4x4x4 types that only the classic worker has: the last-layer trainers, and the last eight edges with the cross
 * below. A scramble reaches its state any way up, so these end with the rotation that brings the U colour back on top.
 */

import { centerFacelet, solvedPieces } from '@tavrinel/puzzle-math/cube4x4x4/facelets.ts';
import { FullCube } from '@tavrinel/puzzle-math/cube4x4x4/full-cube.ts';
import { moveNames } from '@tavrinel/puzzle-math/cube4x4x4/moves.ts';
import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import type { LibraryContext } from '../context.ts';
import { type GridPoint, lastLayerPicture } from '../pictures/case-pictures.ts';
import { drawableCase } from '../pictures/drawable-case.ts';
import { cubePalette } from '../pictures/palette.ts';
import type { ScramblerCallback } from '../registry.ts';
import { type CasePicture, caseAt, caseData, chooseCase, withReturns } from '../trainer-cases.ts';
import { poll_map, ppll_map } from './last-layer-cases.ts';
import { drawColourMap, lettersOf, partialSolvedState } from './partial-state.ts';
import { all } from './scramblers.ts';
import { genFacelet } from './solver.ts';

/** An entry for each of the four slots on top; `eo` is 1 where an edge's two wings are exchanged. */
type LastLayer = Readonly<Record<'ep' | 'eo' | 'cp' | 'co', readonly number[]>>;

const oriented = [0, 0, 0, 0];

export function register({ properties, random, scrMgr }: LibraryContext): void {
  const getPPLLScramble: ScramblerCallback = (_type, _length, chosen, neut) =>
    get444LLScramble(random, { ...chooseCase(scrMgr, ppll_map, chosen), eo: oriented, co: oriented }, neut);
  const getPOLLScramble: ScramblerCallback = (_type, _length, chosen, neut) => {
    const { eo, co } = chooseCase(scrMgr, poll_map, chosen);
    return get444LLScramble(random, { ep: anyOrder(random), cp: anyOrder(random), eo, co }, neut);
  };

  const { reg } = scrMgr;
  reg('444l8e', (_type, _length, _state, neut) =>
    appendRotationFix(genFacelet(partialSolvedState(random, [0, 0xf0ff0f, all], neut))),
  );
  const drawable = (picture: (index: number) => Picture) =>
    drawableCase(picture, ([letters, arrows = []]) => lastLayerPicture(letters, arrows, cubePalette(properties)));
  reg('444ppll', getPPLLScramble, caseData(ppll_map, drawable(getPPLLImage)));
  reg('444poll', getPOLLScramble, caseData(poll_map, drawable(getPOLLImage)));
}

/** Shuffled from the end, unlike `rndPerm`: a seed gives other orders here. */
function anyOrder({ rn }: RandomSource): number[] {
  const order = [0, 1, 2, 3];
  for (let i = 3; i > 0; i--) {
    const j = rn(i + 1);
    [order[i], order[j]] = [order[j]!, order[i]!];
  }
  return order;
}

/** The case is seen from any side, and then U is turned at random. */
function get444LLScramble(random: RandomSource, { ep, eo, cp, co }: LastLayer, neut: number | undefined): string {
  const [side, turn] = [random.rn(4), random.rn(4)];
  const renamed = (piece: number) => (piece + 4 - side) % 4;
  const pieces = solvedPieces();
  for (let slot = 0; slot < 4; slot++) {
    const from = (slot + side + turn) % 4;
    pieces.cp[slot] = renamed(cp[from]!);
    pieces.co[slot] = co[from]!;
    pieces.wings[slot] = renamed(ep[from]!) + 12 * eo[from]!;
    pieces.wings[slot + 12] = renamed(ep[from]!) + 12 * (1 - eo[from]!);
  }
  return appendRotationFix(genFacelet(lettersOf(pieces, drawColourMap(random, neut))));
}

/** What brings each of U R F D L B to the top. */
const rotationsToTop = ['', "z'", 'x', 'z2', 'z', "x'"] as const;

function appendRotationFix(scramble: string): string {
  const cube = new FullCube();
  cube.push(...(scramble.match(/\S+/g) ?? []).map((move) => moveNames.indexOf(move)));
  const face = centerFacelet[cube.center.indexOf(0)]! >> 4;
  return `${scramble}${rotationsToTop[face]}`.trim();
}

/** A picture has the sixteen top stickers, then the top rows of F, R, B and L; its arrows join points of the top's grid. */
type Picture = CasePicture<readonly [from: GridPoint, to: GridPoint]>;

const pointOf = (place: number): GridPoint => [1.5 * (place % 3), 1.5 * Math.floor(place / 3)];

function getPPLLImage(index: number): Picture {
  const { name, sides, arrows } = caseAt(ppll_map, index);
  return [
    'D'.repeat(16) + sides.replace(/(.)(.)(.)/g, '$1$2$2$3'),
    withReturns(arrows).map(([from, to]) => [pointOf(from), pointOf(to)]),
    name,
  ];
}

/** Where each slot shows the top colour, by its orientation. */
// biome-ignore format: a row each
const topStickers = {
  centers: [5, 6, 9, 10],
  corners: [[15, 20, 19], [12, 16, 31], [0, 28, 27], [3, 24, 23]],
  edges: [[[13, 14], [17, 18]], [[4, 8], [30, 29]], [[1, 2], [26, 25]], [[7, 11], [21, 22]]],
};

function getPOLLImage(index: number): Picture {
  const { name, eo, co } = caseAt(poll_map, index);
  const shown = [
    ...topStickers.centers,
    ...co.map((twist, slot) => topStickers.corners[slot]![twist]),
    ...eo.flatMap((flip, slot) => topStickers.edges[slot]![flip]),
  ];
  return [Array.from({ length: 32 }, (_, place) => (shown.includes(place) ? 'D' : 'G')).join(''), undefined, name];
}
