/** Random-state scrambles and last-layer cases of the 2x2x2, whose DBL corner stays in place. */

import { fillFacelet } from '@tavrinel/puzzle-math/library-cubie.ts';
import { acycle, getNOri, getNPerm, setNOri, setNPerm } from '@tavrinel/puzzle-math/permutations.ts';
import { Solver } from '@tavrinel/puzzle-math/pruning-search.ts';
import type { LibraryContext } from './context.ts';
import {
  type CornerCase,
  egGroups,
  egll_map,
  egShapes,
  lsall_map,
  tcll_map,
  tclln_map,
  tcllp_map,
} from './cube2x2x2-cases.ts';
import { lastLayerPicture } from './pictures/case-pictures.ts';
import { drawableCase } from './pictures/drawable-case.ts';
import { cubePalette } from './pictures/palette.ts';
import type { CaseState } from './registry.ts';
import type { CasePicture } from './trainer-cases.ts';

/** Places: URF UBR UFL ULB on top, then DFR DRB DLF. A turn of U, R or F carries these round… */
const cycles = [
  [0, 2, 3, 1],
  [0, 1, 5, 4],
  [0, 4, 6, 2],
] as const;
/** …and twists what it carries; the base stands last. */
const twists = [
  [0, 0, 0, 0, 3],
  [0, 1, 0, 1, 3],
  [0, 2, 0, 2, 3],
] as const;

const corners = 7;
const permutations = 5040;
const orientations = 729;

export const solver = new Solver(3, 3, [
  [0, [(list, axis) => acycle(list, cycles[axis]!), 'p', corners], permutations],
  [0, [(list, axis) => acycle(list, cycles[axis]!, 1, twists[axis]!), 'o', corners, -3], orientations],
]);

/** Stickers of each place, four to a face in the order U R F D L B. */
const stickers = [
  [3, 4, 9],
  [1, 20, 5],
  [2, 8, 17],
  [0, 16, 21],
  [13, 11, 6],
  [15, 7, 22],
  [12, 19, 10],
];
const fixedStickers = [14, 18, 23];

const competitionLength = 9;

export function register({ properties, random, scrMgr }: LibraryContext): void {
  const { rn, rndPerm } = random;
  const { reg, fixCase } = scrMgr;

  const drawState = () => [rn(permutations), rn(orientations)] as const;

  reg(['222o', '222so', '222nb'], (type) => {
    // The solver tries one move more than it is told.
    const tooNear = type === '222nb' ? 2 : 3;
    for (;;) {
      let state = drawState();
      while (type === '222nb' && !checkNoBar(...state)) state = drawState();
      if (!solver.search(state, 0, tooNear)) return reach(state, type === '222o' ? 0 : competitionLength);
    }
  });

  const trainer = (type: string, map: readonly CornerCase[], picture: (caseIndex: number) => CasePicture) => {
    const weights = map.map(({ weight }) => weight);
    reg(type, (_type, _length, chosen) => getLLScramble(type, map, weights, chosen), [
      map.map(({ name }) => name),
      weights,
      drawableCase(picture, ([letters, arrows = []]) => lastLayerPicture(letters, arrows, cubePalette(properties))),
    ]);
  };
  for (const type of ['222eg0', '222eg1', '222eg2']) trainer(type, egll_map, getColouredEGLLImage);
  trainer('222tcp', tcllp_map, getLLImage('all', tcllp_map));
  trainer('222tcn', tclln_map, getLLImage('all', tclln_map));
  trainer('222tc', tcll_map, getLLImage('ori', tcll_map));
  trainer('222lsall', lsall_map, getLLImage('ls', lsall_map));

  reg('222eg', (_type, _length, chosen) => getEGScramble(chosen), [
    egGroups.flatMap(([group]) => egShapes.map(([shape]) => `${group}-${shape}`)),
    egGroups.flatMap(() => egShapes.map(([, , weight]) => weight)),
  ]);

  function getEGScramble(chosen: CaseState = 0): string {
    const group = egGroups[Math.floor(Number(chosen) / egShapes.length)];
    const shape = egShapes[Number(chosen) % egShapes.length];
    if (!group || !shape) throw new Error(`no such case: ${chosen}`);
    for (;;) {
      const pieces = [...setNPerm([], rn(24), 4), ...group[1]];
      const twisted = [...shape[1], 0, 0, 0];
      acycle(twisted, cycles[0], rn(4));
      const state = [getNPerm(pieces, corners), getNOri(twisted, corners, -3)] as const;
      if (!solver.search(state, 0, 2)) return reach(state, competitionLength);
    }
  }

  function getLLScramble(
    type: string,
    map: readonly CornerCase[],
    weights: readonly number[],
    chosen: CaseState | undefined,
  ): string {
    const pieces = [0, 1, 2, 3, 4, 5, 6];
    const twisted = [0, 0, 0, 0, 0, 0, 0];
    const slotPieces = type === '222lsall' ? rndPerm(4) : [];
    const caseIndex = fixCase(chosen as number | undefined, weights);
    const row = map[caseIndex];
    if (!row) throw new Error(`no such case: ${caseIndex}`);

    let { from } = row;
    if (type === '222lsall') from = [slotPieces[0]!, slotPieces[1]!, slotPieces[2]!, 4, slotPieces[3]!];
    if (type === '222tc') from = rndPerm(4);
    if (type === '222tcp' || (type === '222tc' && caseIndex < 8)) twisted[4] = 1;
    if (type === '222tcn' || (type === '222tc' && caseIndex >= 8)) twisted[4] = 2;
    if (type === '222eg1') pieces.splice(4, 3, ...egGroups[1 + rn(4)]![1]);
    if (type === '222eg2') pieces.splice(4, 3, ...egGroups[5][1]);

    acycle(pieces, cycles[0], rn(4));
    const before = [...pieces];
    from.forEach((place, i) => {
      pieces[i] = before[place]!;
      twisted[i] = row.twists[i]!;
    });
    const lastTurn = rn(4);
    acycle(pieces, cycles[0], lastTurn);
    acycle(twisted, cycles[0], lastTurn);
    return reach([getNPerm(pieces, corners), getNOri(twisted, corners, -3)], competitionLength);
  }
}

/** The first move sequence of `shortest` moves or more that brings a solved cube to this state. */
function reach(state: readonly [permutation: number, orientation: number], shortest: number): string {
  return solver.toStr(solver.search(state, shortest)!.reverse(), 'URF', ["'", '2', '']);
}

export function stickerColours(permutation: number, orientation: number): number[] {
  const colours: number[] = [];
  for (const sticker of fixedStickers) colours[sticker] = Math.floor(sticker / 4);
  const pieces = setNPerm([], permutation, corners);
  fillFacelet(stickers, colours, pieces, setNOri([], orientation, corners, -3), 4);
  return colours;
}

/** Whether no face shows two stickers of one colour side by side. */
export function checkNoBar(permutation: number, orientation: number): boolean {
  const colours = stickerColours(permutation, orientation);
  for (let face = 0; face < 24; face += 4) {
    for (const corner of [colours[face], colours[face + 3]]) {
      if (corner === colours[face + 1] || corner === colours[face + 2]) return false;
    }
  }
  return true;
}

type ImageKind = 'all' | 'ori' | 'ls';

/** Letters of the faces U R F D L B; G is grey. */
const imageLetters = { all: 'DLFURB', ori: 'DGGUGG' } as const;
/** The top face, then two stickers of the front, right, back and left. */
const shownStickers = [0, 1, 2, 3, 8, 9, 4, 5, 20, 21, 16, 17];

/** What a case's picture shows: the letters of its stickers, no arrows, its name. */
function getLLImage(kind: ImageKind, map: readonly CornerCase[]) {
  return (caseIndex: number): CasePicture => {
    const { name, from, twists: twisted } = map[caseIndex]!;
    const letters: string[] = [];
    for (let place = 0; place < 4; place++) {
      for (let j = 0; j < 3; j++) {
        const own = (j + 3 - twisted[place]!) % 3;
        const letter =
          kind === 'ls'
            ? own !== 0
              ? 'G'
              : place === 3
                ? 'U'
                : 'D'
            : imageLetters[kind][Math.floor(stickers[from[place]!]![own]! / 4)]!;
        letters[stickers[place]![j]!] = letter;
      }
    }
    return [shownStickers.map((sticker) => letters[sticker]).join(''), [], name];
  };
}

/** The picture of an EG last-layer case by its top and bottom colours alone. */
export const getEGLLImage = getLLImage('ori', egll_map);
/** The same with every sticker in its colour. */
export const getColouredEGLLImage = getLLImage('all', egll_map);
