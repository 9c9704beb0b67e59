/**
 * Reads cube moves one by one, as people write them: no blank needed between moves, never a failure.
 *
 * Lighter than the notation tree, which refuses a text with a single slip: here what can't be read is handed back.
 */

/** Layer prefix, letter, wide mark, amount, prime. */
export const MOVE_TOKEN_PATTERN = /^(\d+(?:-\d+)?)?([RLUDFBMSExyzrludfbmse])(w)?(\d+)?(')?/;

export interface AlgMoveToken {
  raw: string;
  /** The letter, with its "w". */
  family: string;
  layer?: string;
  /** Negative when turned back. */
  amount: number;
  kind: 'rotation' | 'slice' | 'wide' | 'face';
}

export type MoveMetric = 'etm' | 'stm' | 'sqtm' | 'htm' | 'qtm';

function kindOf(letter: string, isWide: boolean): AlgMoveToken['kind'] {
  if ('xyz'.includes(letter)) return 'rotation';
  if ('MSEmse'.includes(letter)) return 'slice';
  return isWide || 'rludfb'.includes(letter) ? 'wide' : 'face';
}

function readToken(text: string): AlgMoveToken | null {
  const match = MOVE_TOKEN_PATTERN.exec(text);
  if (!match) return null;
  const [raw, layer, letter = '', w = '', digits = '1', prime] = match;
  return {
    raw,
    family: letter + w,
    ...(layer && { layer }),
    amount: prime ? -Number(digits) : Number(digits),
    kind: kindOf(letter, Boolean(w || layer)),
  };
}

export function parseMoves(text: string): { moves: AlgMoveToken[]; junk: string[] } {
  const moves: AlgMoveToken[] = [];
  const junk: string[] = [];
  for (const [word] of text.matchAll(/\S+/g)) {
    let rest = word;
    while (rest) {
      const move = readToken(rest);
      if (!move) {
        junk.push(rest);
        break;
      }
      moves.push(move);
      rest = rest.slice(move.raw.length);
    }
  }
  return { moves, junk };
}

export function formatMove({ layer = '', family, amount }: AlgMoveToken): string {
  const turns = Math.abs(amount);
  return `${layer}${family}${turns === 1 ? '' : turns}${amount < 0 ? "'" : ''}`;
}

/** A slice is two face turns where layers are counted by the faces that move. */
export function moveMetric({ kind, amount }: AlgMoveToken, metric: MoveMetric): number {
  if (metric === 'etm') return 1;
  if (kind === 'rotation') return 0;
  const faces = kind === 'slice' && (metric === 'htm' || metric === 'qtm') ? 2 : 1;
  return metric === 'qtm' || metric === 'sqtm' ? faces * Math.abs(amount) : faces;
}
