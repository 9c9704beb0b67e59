/** The stretches of a solve after which the cube was as it had been before them. */
import { toFaceletString } from '../../puzzles/cube/facelet-cube.ts';
import type { MoveRecord } from '../../records/timer-records.ts';
import { faceletStatesAfterMoves } from './cube-states.ts';

export interface WastedSpan {
  /** Its first and last move in the log. */
  readonly fromIdx: number;
  readonly toIdx: number;
  readonly moves: number;
  /** From the move before it to its last. */
  readonly ms: number;
}

/** Stretches that overlap are one; those that only touch stay two. */
export function findWastedMoveSpans(
  scramble: string,
  moves: readonly MoveRecord[],
): { spans: WastedSpan[] } | undefined {
  if (moves.length === 0) return undefined;
  const movesMadeWhenSeen = new Map<string, number>();
  const spans: WastedSpan[] = [];
  faceletStatesAfterMoves(scramble, moves).forEach((cube, movesMade) => {
    const state = toFaceletString(cube);
    let fromIdx = movesMadeWhenSeen.get(state);
    movesMadeWhenSeen.set(state, movesMade);
    if (fromIdx === undefined) return;
    while (spans.length > 0 && spans.at(-1)!.toIdx >= fromIdx) fromIdx = Math.min(fromIdx, spans.pop()!.fromIdx);
    const toIdx = movesMade - 1;
    const ms = Math.max(0, moves[toIdx]!.ts - moves[Math.max(0, fromIdx - 1)]!.ts);
    spans.push({ fromIdx, toIdx, moves: toIdx - fromIdx + 1, ms });
  });
  return { spans };
}
