/** What the scrambler worker answers: a scramble of any type, or the solution of a scramble. Failures travel as data. */

import type { LibraryContext } from '../context.ts';
import { solveScramble as solveMasterPyraminx } from '../master-pyraminx/scramblers.ts';
import type { CaseState } from '../registry.ts';
import { solveScramble as solveDino } from '../small-puzzles/redi.ts';
import { solveScramble as solveSquare1 } from '../square1/solve.ts';

export interface ScramblerWorkerRequest {
  readonly id?: unknown;
  /** "solve"; anything else asks for a scramble. */
  readonly op?: string;
  readonly key?: string;
  readonly length?: number;
  readonly state?: CaseState;
  readonly scramble?: string;
}

export type ScramblerWorkerReply = { id: unknown; result: string } | { id: unknown; error: string };

/** How often a scrambler that gives nothing is asked again. */
const MAX_POLL = 200000;

/**
 * A Map finds only its own entries, so a key such as `__proto__` gives undefined here, not an
 * inherited property.
 */
const SOLVERS: ReadonlyMap<string, (scramble: string) => string> = new Map([
  ['mpyrso', solveMasterPyraminx],
  ['dinoso', solveDino],
  ['sqrs', solveSquare1],
]);

function generate({ scrMgr }: LibraryContext, key: string, length?: number, state?: CaseState): string {
  const scrambler = scrMgr.scramblers[key];
  if (!scrambler) throw new Error(`unknown scramble key: ${key}`);
  // A scrambler that returns undefined is called again at once with the same arguments. An empty
  // string counts as an answer and ends the loop.
  for (let call = 0; call < MAX_POLL; call++) {
    const text = scrambler(key, length, state);
    if (text !== undefined) return scrMgr.toTxt(text).trim();
  }
  throw new Error(`scramble timed out for key: ${key}`);
}

function solve(key: string, scramble = ''): string {
  const solver = SOLVERS.get(key);
  if (!solver) throw new Error(`no solver for key: ${key}`);
  return solver(scramble).trim();
}

/**
 * Both branches signal failure by throwing, and the catch turns that into a reply with the
 * request's own id, so the caller can still match it.
 */
export function answerRequest(context: LibraryContext, request?: ScramblerWorkerRequest | null): ScramblerWorkerReply {
  // A null or missing request is read as an empty one: its key becomes the text "undefined", which
  // ends in an error reply.
  const { id, op, key, length, state, scramble } = request ?? {};
  try {
    return {
      id,
      result: op === 'solve' ? solve(String(key), scramble) : generate(context, String(key), length, state),
    };
  } catch (error) {
    // An Error with an empty message, like a thrown value that is no Error, is reported through
    // `String`.
    return { id, error: (error instanceof Error && error.message) || String(error) };
  }
}
