/** A smart cube reports a half turn as two quarters, and every slip. Here its log becomes the turns that were meant. */
import type { MoveRecord } from '../records/timer-records.ts';

export interface NetTurn {
  readonly m: string;
  readonly ts: number;
  readonly endTs: number;
  /** Clockwise, 1 to 3. */
  readonly quarters: number;
  /** Its first and last move in the log. */
  readonly startIdx: number;
  readonly endIdx: number;
}

const TURN = /^(?![xyzXYZ])([013-9]?[A-Za-z][^2']*)(2?'?2?)$/;

function readTurn(token: string) {
  const [, layer, amount = ''] = TURN.exec(token.trim()) ?? [];
  if (layer === undefined) return undefined;
  return { layer, signedQuarters: (amount.includes('2') ? 2 : 1) * (amount.includes("'") ? -1 : 1) };
}

/** Each run of turns of one layer as one turn, or as none where it cancels. Anything but a turn ends a run. */
export function groupFaceTurns(moves: readonly MoveRecord[]): NetTurn[] {
  const turns = moves.map(({ m }) => readTurn(m));
  const groups: NetTurn[] = [];
  let [startIdx, sum] = [0, 0];
  turns.forEach((turn, endIdx) => {
    if (turn && turns[endIdx + 1]?.layer === turn.layer) {
      sum += turn.signedQuarters;
      return;
    }
    const net = sum + (turn?.signedQuarters ?? 0);
    const quarters = ((net % 4) + 4) % 4;
    if (turn && quarters > 0) {
      const m = turn.layer + (quarters === 2 ? '2' : '') + (quarters === 3 || (quarters === 2 && net < 0) ? "'" : '');
      groups.push({ m, ts: moves[startIdx]!.ts, endTs: moves[endIdx]!.ts, quarters, startIdx, endIdx });
    }
    [startIdx, sum] = [endIdx + 1, 0];
  });
  return groups;
}

/** Every turn of the log by itself. */
export const singleTurns = (moves: readonly MoveRecord[]): NetTurn[] =>
  moves.flatMap((move, index) => groupFaceTurns([move]).map((turn) => ({ ...turn, startIdx: index, endIdx: index })));

/** By its first and last character alone; nothing for an empty token. */
export function classifyMoveToken(token: string) {
  const text = token.trim();
  const family = text[0];
  if (!family) return undefined;
  const suffix = /['2]$/.exec(text)?.[0] ?? '';
  return { family, suffix, isRotation: 'xyzXYZ'.includes(family), isSlice: 'MES'.includes(family) };
}

/** Neither a slice nor a rotation: what the half and the quarter turn metric count. */
export function isFaceTurn(token: string): boolean {
  const kind = classifyMoveToken(token);
  return kind !== undefined && !kind.isRotation && !kind.isSlice;
}
