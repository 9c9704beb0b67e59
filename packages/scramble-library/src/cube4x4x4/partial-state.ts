/** States of the 4x4x4 in which some pieces change places at random and the others stay solved. */

import { type Pieces, solvedPieces, toFacelet } from '@tavrinel/puzzle-math/cube4x4x4/facelets.ts';
import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { acycle } from '@tavrinel/puzzle-math/permutations.ts';

/**
 * A bit for each place that is left to chance. Centres come four to a face, U D F B R L; wings are the first ones of
 * UF UL UB UR DB DL DF DR FL BL BR FR, then the second ones; corners are URF UFL ULB UBR DFR DLF DBL DRB.
 */
export type FreePlaces = readonly [centers: number, wings: number, corners: number];

type Draws = Pick<RandomSource, 'rn' | 'rndPerm'>;

const tries = 100;

/** For each colour neutrality, how many ways there are to hold the cube. */
const waysToHold: Readonly<Record<number, number>> = { 1: 4, 2: 8, 6: 24 };

/** The colour that takes the place of each. */
export function drawColourMap({ rn }: Draws, neut: number | undefined): number[] {
  const way = neut ? rn(waysToHold[neut] ?? 1) : 0;
  const colours = [0, 1, 2, 3, 4, 5];
  acycle(colours, [0, 1, 2], way >> 3)(colours, [3, 4, 5], way >> 3);
  acycle(colours, [0, 1, 3, 4], way & 4 ? 2 : 0)(colours, [1, 2, 4, 5], way & 3);
  return colours;
}

export const lettersOf = (pieces: Pieces, colourMap: readonly number[]): string =>
  toFacelet(pieces)
    .map((colour) => 'URFDLB'[colourMap[colour]!])
    .join('');

/** 96 letters; those of a solved cube only where the free places allow nothing else. */
export function partialSolvedState(random: Draws, free: FreePlaces, neut?: number): string {
  const colourMap = drawColourMap(random, neut);
  for (let attempt = 1; ; attempt++) {
    const letters = lettersOf(drawPieces(random, free), colourMap);
    const isSolved = [...letters].every((letter, sticker) => letter === letters[sticker & ~15]);
    if (!isSolved || attempt === tries) return letters;
  }
}

function drawPieces({ rn, rndPerm }: Draws, [centers, wings, corners]: FreePlaces): Pieces {
  const pieces = solvedPieces();
  const shuffle = (list: number[], mask: number) => {
    const places = list.filter((place) => (mask >> place) & 1);
    rndPerm(places.length).forEach((from, i) => {
      list[places[i]!] = places[from]!;
    });
    return places;
  };
  shuffle(pieces.centers, centers);
  shuffle(pieces.wings, wings);
  const [first, ...others] = shuffle(pieces.cp, corners);
  if (first === undefined) return pieces;
  // The first twist is drawn too, though the others decide it: seeded scrambles count on the draw.
  for (const place of [first, ...others]) pieces.co[place] = rn(3);
  pieces.co[first] = others.reduce((twist, place) => twist - pieces.co[place]!, 24) % 3;
  return pieces;
}
