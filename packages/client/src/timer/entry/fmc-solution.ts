/** Reads a typed fewest-moves solution and checks that it solves the scramble. */
import { formatMove, moveMetric, parseMoves } from '../../puzzles/notation/move-tokens.ts';
import { normalizeScrambleText } from '../../puzzles/notation/scramble-text.ts';

export type FmcSolution =
  | { kind: 'empty' }
  /** `token`: the first that can't be read. */
  | { kind: 'invalid'; token: string }
  | { kind: 'parsed'; count: number; normalized: string };

export type FmcCheckStatus = 'solved' | 'unsolved' | 'unchecked';

export function parseFmcSolution(text: string): FmcSolution {
  const lines = normalizeScrambleText(text)
    .split(/[\r\n]+/)
    .map((line) => parseMoves(line.replace(/(?:\/\/|#).*$/, '').replaceAll(',', ' ')));
  const token = lines.flatMap(({ junk }) => junk)[0];
  if (token !== undefined) return { kind: 'invalid', token };
  const moves = lines.flatMap((line) => line.moves);
  if (moves.length === 0) return { kind: 'empty' };
  const count = moves.reduce((sum, move) => sum + moveMetric(move, 'htm'), 0);
  return { kind: 'parsed', count, normalized: moves.map(formatMove).join(' ') };
}

/** With no scramble to solve, the solution alone must restore a solved cube. */
const NO_SCRAMBLE = "U U'";

export async function checkFmcSolution(
  scramble: string,
  { normalized }: { normalized: string },
): Promise<FmcCheckStatus> {
  const { checkReconCompletion } = await import('../../puzzles/cube/completion-check.ts');
  const { status } = await checkReconCompletion({
    event: 'fmc',
    scramble: scramble.trim() || NO_SCRAMBLE,
    solution: normalized,
  });
  return status === 'invalid' ? 'unsolved' : status;
}
