/** Random states of any named polyhedral puzzle that is small enough for the general group solver. */

import { identityPerm, permMult } from '@tavrinel/puzzle-math/groups/permutation-product.ts';
import { insertion, SubgroupSolver } from '@tavrinel/puzzle-math/groups/subgroup-solver.ts';
import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { makePuzzle } from './make-puzzle.ts';
import { makePuzzleParser, stickerSources } from './move-parsers.ts';
import { getFamousPuzzle } from './presets.ts';

type MovePrinter = (move: string, power: number) => string;

/**
 * Turns each move text into a sticker permutation and hands these to a group solver. Generator i
 * of the solver is `moves[i]`, so a solution's generator numbers lead straight back to move texts.
 */
export class PolyScrambler {
  readonly solv: SubgroupSolver;

  constructor(
    name: string,
    private readonly moves: readonly string[],
    private readonly move2str: MovePrinter,
  ) {
    const preset = getFamousPuzzle(name);
    if (!preset) throw new Error(`no such puzzle: ${name}`);
    const puzzle = makePuzzle(...preset.polyParam);
    const parser = preset.parser ?? makePuzzleParser(puzzle);
    const identity = identityPerm(puzzle.moveTable[0]!.length);
    // A text may parse to several turns; their permutations are multiplied in reading order, so
    // the whole text counts as one generator.
    const permutationOf = (text: string) =>
      parser.parseScramble(text).reduce((done, turn) => permMult(done, stickerSources(puzzle, [turn])), identity);
    this.solv = new SubgroupSolver(moves.map(permutationOf));
    this.solv.initTables();
  }

  /** A state that needs more moves than the most allowed is drawn again. */
  getScramble({ rn }: RandomSource, minLength: number, maxLength: number): string {
    for (;;) {
      // A state without a solution becomes an empty list, whose empty text fails the length check
      // below and so starts another draw.
      const solution = this.solv.DissectionSolve(this.solv.sgsG.rndElem(rn), minLength, maxLength) ?? [];
      // The solver's `insertion` marker stands among the moves but is no generator and cannot be
      // printed.
      const turns = solution.filter((item) => item !== insertion);
      const text = turns.map(([generator, power]) => this.move2str(this.moves[generator]!, power)).join(' ');
      // Two characters hold at most one move such as U', so such a text is drawn again too.
      if (text.length > 2) return text.replace(/ +/g, ' ');
    }
  }
}

const scramblers = new Map<string, PolyScrambler>();

/** Built at the first request for this puzzle and these moves; that request's printer stays. */
export function getPolyScrambler(name: string, moves: readonly string[], move2str: MovePrinter): PolyScrambler {
  // The order of the moves is part of the key, since generators are numbered by it.
  const key = JSON.stringify([name, moves]);
  if (!scramblers.has(key)) scramblers.set(key, new PolyScrambler(name, moves, move2str));
  return scramblers.get(key)!;
}

/**
 * A face turn here has order 3, so every power that changes something is either one step or its
 * inverse.
 */
export const skewbDiamondScramble = (random: RandomSource): string =>
  getPolyScrambler('dmd', ['U', 'R', 'L', 'F'], (move, power) => (power === 1 ? move : `${move}'`)).getScramble(
    random,
    7,
    10,
  );
