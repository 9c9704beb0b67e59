/** The Ghost Cube's moves: those of a 3x3x3, and a face may also turn by any whole number of degrees. */
import { wordsOf } from '../toolbox/move-words.ts';

export interface GhostMove {
  readonly family: string;
  /** Clockwise. */
  readonly degrees: number;
}

export const isGhostMove = ({ family, degrees }: GhostMove): boolean =>
  /^([UDRLFB]w?|[MESxyz])$/.test(family) && Number.isInteger(degrees) && degrees !== 0 && Math.abs(degrees) < 360;

export function parseGhostMoves(text: string): GhostMove[] {
  return wordsOf(text).map((word) => {
    const [, family = '', half, angle, prime] = /^([A-Za-z]+)(?:(2)|([1-9]\d*)°)?(['’])?$/.exec(word) ?? [];
    const move = { family, degrees: Number(angle ?? (half ? 180 : 90)) * (prime ? -1 : 1) };
    if (!isGhostMove(move) || (angle && !/^[UDRLFB]$/.test(family))) throw new Error(`Invalid Ghost token: ${word}`);
    return move;
  });
}

export function formatGhostMove({ family, degrees }: GhostMove): string {
  const amount = Math.abs(degrees);
  return `${family}${{ 90: '', 180: '2' }[amount] ?? `${amount}°`}${degrees < 0 ? "'" : ''}`;
}
