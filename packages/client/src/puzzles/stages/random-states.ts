/** Whole cubes of which some pieces are given and the rest is left to chance. */
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';

export type Random = () => number;

export interface PiecePin {
  readonly piece: number;
  readonly slot: number;
  readonly ori: number;
}

export const randomBelow = (count: number, random: Random): number => Math.floor(random() * count);

export const edgePin = (piece: number, code: number): PiecePin => ({ piece, slot: code >> 1, ori: code & 1 });
export const cornerPin = (piece: number, code: number): PiecePin => ({
  piece,
  slot: Math.floor(code / 3),
  ori: code % 3,
});

function parityOf(pieces: readonly number[]): number {
  let parity = 0;
  for (let i = 1; i < pieces.length; i++) for (let j = 0; j < i; j++) if (pieces[j]! > pieces[i]!) parity ^= 1;
  return parity;
}

/** One kind of piece: the last free place is turned so that the sum comes out. */
function scatter(pins: readonly PiecePin[], count: number, ways: number, random: Random) {
  const pieces = new Array<number>(count).fill(-1);
  const turns = new Array<number>(count).fill(0);
  let pinned = 0;
  let sum = 0;
  for (const { piece, slot, ori } of pins) {
    pieces[slot] = piece;
    turns[slot] = ori;
    pinned |= 1 << piece;
    sum += ori;
  }
  const loose: number[] = [];
  const free: number[] = [];
  for (let i = 0; i < count; i++) {
    if (!(pinned & (1 << i))) loose.push(i);
    if (pieces[i] === -1) free.push(i);
  }
  for (const place of free) {
    const pick = randomBelow(loose.length, random);
    pieces[place] = loose[pick]!;
    loose[pick] = loose[loose.length - 1]!;
    loose.pop();
    turns[place] = loose.length > 0 ? randomBelow(ways, random) : (ways - (sum % ways)) % ways;
    sum += turns[place];
  }
  return { pieces, turns, free };
}

/** Any of the solvable cubes with these pins, each as likely. Either two corners are free, or the pins are a whole cube. */
export function completeRandomState(
  edgePins: readonly PiecePin[],
  cornerPins: readonly PiecePin[],
  random: Random,
): CubieState {
  const { pieces: ep, turns: eo } = scatter(edgePins, 12, 2, random);
  const { pieces: cp, turns: co, free } = scatter(cornerPins, 8, 3, random);
  if (parityOf(cp) !== parityOf(ep)) {
    const [a, b] = free;
    if (a === undefined || b === undefined) throw new Error('pinned pieces make no solvable cube');
    [cp[a], cp[b]] = [cp[b]!, cp[a]!];
  }
  return { cp, co, ep, eo };
}
