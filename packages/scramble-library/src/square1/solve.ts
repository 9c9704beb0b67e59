/** Solves a Square-1 scramble: the search finds a way to its state, and that way is written backwards. */

import { SqCubie } from './model.ts';
import { Search_solution } from './search.ts';

/** A slice, or a turn of both layers in slots, clockwise as each is looked at. */
type Token = '/' | readonly [top: number, bottom: number];

const amounts = Array.from({ length: 13 }, (_, i) => i - 6);

/** The turns that may bring a scramble's last position to where it can be sliced, the smallest first. */
const SQ1_ALIGN = amounts
  .flatMap((top) => amounts.map((bottom) => [top, bottom] as const))
  .sort(([a, b], [c, d]) => Math.abs(a) + Math.abs(b) - Math.abs(c) - Math.abs(d));

const slotsOf = (amount: number) => ((amount % 12) + 12) % 12;

/** From −5 to 6. */
const sq1Norm12 = (amount: number) => slotsOf(amount + 5) - 5;

/** Whatever stands between slices and brackets is passed over. */
const sq1ParseTokens = (text: string): Token[] =>
  Array.from(text.matchAll(/\/|\(\s*(-?\d+)\s*,\s*(-?\d+)\s*\)/g), ([, top, bottom]) =>
    top && bottom ? [Number(BigInt(top) % 12n), Number(BigInt(bottom) % 12n)] : '/',
  );

const sq1InvertTokens = (tokens: readonly Token[]): Token[] =>
  tokens.toReversed().map((token) => (token === '/' ? token : [-token[0], -token[1]]));

const sq1TokensToString = (tokens: readonly Token[]): string =>
  tokens.map((token) => (token === '/' ? token : `(${token.map(sq1Norm12)})`)).join('');

/** Neighbouring turns are joined, neighbouring slices cancel. */
function sq1Simplify(tokens: readonly Token[]): Token[] {
  const kept: Token[] = [];
  for (const token of tokens) {
    const last = kept.at(-1);
    if (token === '/') {
      if (last === '/') kept.pop();
      else kept.push(token);
      continue;
    }
    const before = last && last !== '/' ? last : undefined;
    if (before) kept.pop();
    const turn = [sq1Norm12(token[0] + (before?.[0] ?? 0)), sq1Norm12(token[1] + (before?.[1] ?? 0))] as const;
    if (turn.some(Boolean)) kept.push(turn);
  }
  return kept;
}

/** Asks the pieces themselves: by its shape alone, a row of corners looks whole wherever it is cut. */
const canSlice = (state: SqCubie): boolean =>
  [0, 12].every(
    (first) =>
      state.pieceAt(first) !== state.pieceAt(first + 11) && state.pieceAt(first + 5) !== state.pieceAt(first + 6),
  );

/** The solved puzzle after these moves; nothing if one of them slices through a corner. */
function sq1ApplyTokens(tokens: readonly Token[]): SqCubie | undefined {
  const state = new SqCubie();
  for (const token of tokens) {
    if (token === '/') {
      if (!canSlice(state)) return undefined;
      state.doMove(0);
      continue;
    }
    if (slotsOf(token[0])) state.doMove(slotsOf(token[0]));
    if (slotsOf(token[1])) state.doMove(-slotsOf(token[1]));
  }
  return state;
}

/** The solution has no blanks, such as "(0,-1)/(3,0)/"; it is tried on the scramble before it is given out. */
export function solveScramble(text: string): string {
  const scramble = sq1Simplify(sq1ParseTokens(text));
  for (const alignment of SQ1_ALIGN) {
    const state = sq1ApplyTokens([...scramble, alignment]);
    if (!state) break;
    const way = canSlice(state) ? Search_solution(state) : undefined;
    if (way === undefined) continue;
    const solution = sq1Simplify([alignment, ...sq1InvertTokens(sq1ParseTokens(way))]);
    if (isSolvedBy([...scramble, ...solution])) return sq1TokensToString(solution);
  }
  throw new Error('sq1 solveScramble: no solution found');
}

/** Whether the scramble followed by its solution, as that is written, leaves the puzzle solved. */
export const selfCheck = (text: string): boolean => isSolvedBy(sq1Simplify(sq1ParseTokens(text + solveScramble(text))));

const isSolvedBy = (tokens: readonly Token[]) => sq1ApplyTokens(tokens)?.toString() === new SqCubie().toString();
