/**
 * Random-state scrambles of the 15 puzzle and the 8 puzzle: the top row is solved, then the left column, then the
 * 3 × 3 that remains, which is all there is of the 8 puzzle. The scramble is that solution backwards.
 *
 * A board is a text of sixteen cells: a tile's home cell in hexadecimal, "-" for the blank, "?" for a tile of no
 * concern, "$" for a cell that must stay. A move takes the blank to a column (V0 to V3) or to a row (H0 to H3).
 */

import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { gSolver } from '@tavrinel/puzzle-math/pruning-search.ts';
import type { LibraryContext } from '../context.ts';

const solvedBoard = '0123456789abcde-';
const lowerRight = [5, 6, 7, 9, 10, 11, 13, 14, 15];

function slide(board: string, move: string): string | undefined {
  const blank = board.indexOf('-');
  const line = Number(move[1]);
  const alongRow = move[0] === 'V';
  const target = alongRow ? (blank & 12) + line : 4 * line + (blank & 3);
  if (board[target] === '$') return undefined;
  const step = Math.sign(target - blank) * (alongRow ? 1 : 4);
  const cells = board.split('');
  for (let cell = blank; cell !== target; cell += step) cells[cell] = board[cell + step]!;
  cells[target] = '-';
  return cells.join('');
}

/** The pattern with the blank on each of its open cells. */
const fixBlank = (pattern: string): string[] =>
  [...pattern].flatMap((cell, i) => (cell === '?' ? [`${pattern.slice(0, i)}-${pattern.slice(i + 1)}`] : []));

const stage = (goals: string[]) =>
  new gSolver(goals, slide, { V0: 0, V1: 0, V2: 0, V3: 0, H0: 1, H1: 1, H2: 1, H3: 1 });
const topRow = stage(fixBlank('0123????????????'));
const leftColumn = stage(fixBlank('$$$$4???8???c???'));
const remainder = stage(['$$$$$567$9ab$de-']);

const after = (board: string, moves: readonly string[]) => moves.reduce((before, move) => slide(before, move)!, board);
const solveColumn = (board: string) => leftColumn.search(board.replace(/[^0-48c-]/g, '?').replace(/[0-3]/g, '$'))!;
const solveRemainder = (board: string) => remainder.search(board.replace(/[0-48c]/g, '$'))!;

/** The value in each cell of a position that can be solved; the highest is the blank. */
function randomPosition({ rndPerm }: RandomSource, size: number): number[] {
  const blank = size * size - 1;
  for (;;) {
    const values = rndPerm(size * size);
    const tiles = values.filter((value) => value !== blank);
    const inversions = tiles.flatMap((tile, i) => tiles.slice(i).filter((later) => later < tile)).length;
    const rowsBelowBlank = size - 1 - Math.floor(values.indexOf(blank) / size);
    if ((rowsBelowBlank * (size - 1) + inversions) % 2 === 0) return values;
  }
}

interface Solution {
  readonly board: string;
  readonly moves: readonly string[];
  /** The board is the drawn one mirrored in its diagonal, because its first row is solved sooner so. */
  readonly mirrored: boolean;
}

const boardOf = (homes: readonly number[]) => homes.map((home) => solvedBoard[home]).join('');
const transposed = (cell: number) => ((cell & 3) << 2) | (cell >> 2);

function solveFifteenPuzzle(homes: readonly number[]): Solution {
  const boards = [homes, homes.map((_, cell) => transposed(homes[transposed(cell)]!))].map(boardOf);
  for (let length = 0; ; length++) {
    for (const [i, board] of boards.entries()) {
      const moves = topRow.search(board.replace(/[^0-3-]/g, '?'), length, length);
      if (!moves) continue;
      moves.push(...solveColumn(after(board, moves)));
      moves.push(...solveRemainder(after(board, moves)));
      return { board, moves, mirrored: i === 1 };
    }
  }
}

function solveEightPuzzle(values: readonly number[]): Solution {
  const homeOf = (cell: number) => (lowerRight.includes(cell) ? lowerRight[values[lowerRight.indexOf(cell)]!]! : cell);
  const board = boardOf(Array.from(solvedBoard, (_, cell) => homeOf(cell)));
  return { board, moves: solveRemainder(board), mirrored: false };
}

/** By the key's ending: the symbols for tiles that slide down, up, right and left. "mp" names the blank's way. */
const symbolsOf = (type: string) => (type.endsWith('ap') ? '￬￪￫￩' : type.endsWith('mp') ? 'UDLR' : 'DURL');

function scrambleText({ board, moves, mirrored }: Solution, symbols: string): string {
  const blank = { V: board.indexOf('-') & 3, H: board.indexOf('-') >> 2 };
  const slides: { vertical: boolean; distance: number }[] = [];
  for (const move of moves) {
    const axis = move[0] as 'V' | 'H';
    const vertical = (axis === 'H') !== mirrored;
    const joined = slides.at(-1)?.vertical === vertical ? slides.pop()!.distance : 0;
    const distance = joined + Number(move[1]) - blank[axis];
    blank[axis] = Number(move[1]);
    if (distance !== 0) slides.push({ vertical, distance });
  }
  const written = slides.map(({ vertical, distance }) => {
    const symbol = symbols[(vertical ? 0 : 2) + (distance > 0 ? 0 : 1)]!;
    return Math.abs(distance) === 1 ? symbol : symbol + Math.abs(distance);
  });
  return written.reverse().join(' ');
}

export function register({ random, scrMgr }: LibraryContext): void {
  const { reg } = scrMgr;
  reg(['15prp', '15prap', '15prmp'], (type) =>
    scrambleText(solveFifteenPuzzle(randomPosition(random, 4)), symbolsOf(type)),
  );
  reg(['8prp', '8prap', '8prmp'], (type) => scrambleText(solveEightPuzzle(randomPosition(random, 3)), symbolsOf(type)));
}
