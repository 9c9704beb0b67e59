/**
 * Counts and draws the cubes that look like a pattern.
 *
 * A pattern has 54 characters. The face letters, "-", X, Y and Z each name a class of stickers; any other character
 * fits every sticker. A reference text tells the class of each sticker of the solved cube.
 */

import { SchreierSims } from '@tavrinel/puzzle-math/groups/schreier-sims.ts';
import { CubieCube, cFacelet, eFacelet, SOLVED_FACELET } from '@tavrinel/puzzle-math/library-cubie.ts';
import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { bitCount } from '@tavrinel/puzzle-math/permutations.ts';

const classNames = 'URFDLB-XYZ';

type Candidate = readonly [piece: number, orientation: number];

/** The places filled so far: with which pieces, as bits; the sum of their orientations; the parity still to make up. */
type Progress = readonly [placed: number, sum: number, parity: number];

/** The ways to fill the places of one kind of piece. */
class Fillings {
  /** With an even permutation, and with an odd one. */
  readonly counts: readonly [even: number, odd: number];
  private readonly candidates: Candidate[][];
  private readonly orientations: number;
  private readonly known = new Map<number, number>();

  constructor(facelets: readonly (readonly number[])[], pattern: string, reference: string) {
    const n = facelets[0]!.length;
    const all = facelets.flatMap((stickers, piece) =>
      stickers.map((_, orientation): Candidate => [piece, orientation]),
    );
    const fits = (sticker: number, own: number) =>
      !classNames.includes(pattern[sticker]!) || pattern[sticker] === reference[own];
    this.orientations = n;
    this.candidates = facelets.map((place) =>
      all.filter(([piece, turned]) =>
        place.every((sticker, k) => fits(sticker, facelets[piece]![(n - turned + k) % n]!)),
      ),
    );
    this.counts = [this.count([0, 0, 0]), this.count([0, 0, 1])];
  }

  /** Each filling of this parity is equally likely. */
  draw({ rndProb }: RandomSource, parity: number): Candidate[] {
    let progress: Progress = [0, 0, parity];
    return this.candidates.map((candidates) => {
      const chosen = candidates[rndProb(candidates.map((candidate) => this.countWith(progress, candidate)))]!;
      progress = this.after(progress, chosen);
      return chosen;
    });
  }

  private count(progress: Progress): number {
    const [placed, sum, parity] = progress;
    const candidates = this.candidates[bitCount(placed)];
    if (!candidates) return Number(sum === 0 && parity === 0);
    const key = (placed * this.orientations + sum) * 2 + parity;
    const count =
      this.known.get(key) ?? candidates.reduce((total, candidate) => total + this.countWith(progress, candidate), 0);
    this.known.set(key, count);
    return count;
  }

  private countWith(progress: Progress, candidate: Candidate): number {
    return (progress[0] >> candidate[0]) & 1 ? 0 : this.count(this.after(progress, candidate));
  }

  private after([placed, sum, parity]: Progress, [piece, orientation]: Candidate): Progress {
    return [placed | (1 << piece), (sum + orientation) % this.orientations, parity ^ (bitCount(placed >> piece) & 1)];
  }
}

export interface PatternCounts {
  readonly corners: Fillings;
  readonly edges: Fillings;
}

export const calcPattern = (pattern: string, reference = SOLVED_FACELET): PatternCounts => ({
  corners: new Fillings(cFacelet, pattern, reference),
  edges: new Fillings(eFacelet, pattern, reference),
});

/** Corners and edges are both even or both odd. */
function countCubes({ corners, edges }: PatternCounts) {
  const odd = corners.counts[1] * edges.counts[1];
  const all = corners.counts[0] * edges.counts[0] + odd;
  if (all === 0) throw new Error('no cube matches the pattern');
  return { all, oddShare: odd / all };
}

function drawCube(random: RandomSource, { corners, edges }: PatternCounts, isOdd: boolean): CubieCube {
  return new CubieCube().init(
    corners.draw(random, Number(isOdd)).map(([piece, twist]) => twist * 8 + piece),
    edges.draw(random, Number(isOdd)).map(([piece, flip]) => piece * 2 + flip),
  );
}

/** The stickers of a cube drawn uniformly from those that match. */
export const genPattern = (random: RandomSource, counts: PatternCounts): string =>
  drawCube(random, counts, random.rndHit(countCubes(counts).oddShare)).toFaceCube();

/** The group of the sticker permutations that leave a pattern looking as it does. */
export function genPatternGroup(random: RandomSource, pattern: string): SchreierSims {
  const counts = calcPattern(pattern, pattern);
  const { all, oddShare } = countCubes(counts);
  const element = () => drawCube(random, counts, Math.random() < oddShare).toPerm();
  const group = new SchreierSims([element()]);
  // Both sizes are rounded, and a proper subgroup has half the elements at most.
  while (group.size() < 0.75 * all) group.extend([element()]);
  return group;
}
