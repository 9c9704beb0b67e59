/** The clock's moves. Dials 0 to 8 are the front's and 9 to 17 the back's, each side in rows as one looks at it. */
import { wordsOf } from '../toolbox/move-words.ts';

export interface ClockMove {
  /** 1 for the back. */
  readonly side: 0 | 1;
  /** The pins, as seen from the front. */
  readonly mask: number;
  /** Hours, 0 to 11. */
  readonly amount: number;
}

export type ClockStep = { readonly kind: 'flip' } | { readonly kind: 'move'; readonly move: ClockMove };

/** In the order of their bits. For a move on each side: the block that turns with it, and the corner that turns against. */
// biome-ignore format: one pin a line
const PINS = [
  { name: 'UL', blocks: [[0, 1, 3, 4], [10, 11, 13, 14]], behind: [11, 0] },
  { name: 'UR', blocks: [[1, 2, 4, 5], [9, 10, 12, 13]], behind: [9, 2] },
  { name: 'DL', blocks: [[3, 4, 6, 7], [13, 14, 16, 17]], behind: [17, 6] },
  { name: 'DR', blocks: [[4, 5, 7, 8], [12, 13, 15, 16]], behind: [15, 8] },
] as const;

const GROUPS = new Map(Object.entries({ U: 3, L: 5, R: 10, D: 12, ALL: 15 }));

const pinsOf = (mask: number) => PINS.filter((_, bit) => mask & (1 << bit));
const seenFrom = (side: number, mask: number): number => (side ? ((mask & 5) << 1) | ((mask & 10) >> 1) : mask);
const signedHours = (amount: number): number => (amount > 6 ? amount - 12 : amount);
export const onDial = (hours: number): number => ((hours % 12) + 12) % 12;
export const swapClockSides = <Dial>(dials: readonly Dial[]): Dial[] => [...dials.slice(9), ...dials.slice(0, 9)];

/** A pin named alone says how the pins are left at the end. */
export const isFinalPin = (word: string): boolean => PINS.some(({ name }) => name === word);

function parseMove(word: string, side: 0 | 1): ClockMove {
  const [, group = '', digits, sign] = /^([A-Z+]+)(\d+)([+-])$/.exec(word) ?? [];
  const bits = group.split('+').map((pin) => PINS.findIndex(({ name }) => name === pin));
  const hours = Number(`${sign}${digits}`);
  if (!Number.isSafeInteger(hours) || (!GROUPS.has(group) && bits.includes(-1)))
    throw new Error(`bad clock token: ${word}`);
  const mask = GROUPS.get(group) ?? bits.reduce((sum, bit) => sum | (1 << bit), 0);
  return { side, mask: seenFrom(side, mask), amount: onDial(hours) };
}

export function parseClockSteps(text: string): ClockStep[] {
  let side: 0 | 1 = 0;
  let hasEnded = false;
  return wordsOf(text).flatMap((word): ClockStep[] => {
    if (hasEnded && !isFinalPin(word)) throw new Error(`bad clock token after final pins: ${word}`);
    hasEnded = isFinalPin(word);
    if (hasEnded || /^[UDud]{4}$/.test(word)) return [];
    if (word !== 'y2') return [{ kind: 'move', move: parseMove(word, side) }];
    side = side ? 0 : 1;
    return [{ kind: 'flip' }];
  });
}

export const parseClockMoves = (text: string): ClockMove[] =>
  parseClockSteps(text).flatMap((step) => (step.kind === 'move' ? step.move : []));

/** As one who faces its side writes it. */
function moveText(move: ClockMove): string {
  const { side, amount } = move;
  const mask = seenFrom(side, move.mask);
  const group =
    [...GROUPS].find(([, pins]) => pins === mask)?.[0] ??
    pinsOf(mask)
      .map(({ name }) => name)
      .join('+');
  return group + (amount > 6 ? `${12 - amount}-` : `${amount}+`);
}

/** The order of moves makes no difference to a clock, so one flip is enough. */
export function formatClockMoves(moves: readonly ClockMove[]): string {
  const on = (side: number) => moves.filter((move) => move.side === side).map(moveText);
  const back = on(1);
  return [...on(0), ...(back.length > 0 ? ['y2', ...back] : [])].join(' ');
}

/** A move on the side that is not shown is written between two flips. */
export function formatClockStep(step: ClockStep, shownSide: 0 | 1): string {
  if (step.kind === 'flip') return 'y2';
  return step.move.side === shownSide ? moveText(step.move) : `y2 ${moveText(step.move)} y2`;
}

/** In hours, the short way round. */
export function clockDialDeltas({ side, mask, amount }: ClockMove): number[] {
  const deltas: number[] = Array(18).fill(0);
  for (const { blocks, behind } of pinsOf(mask)) {
    for (const dial of blocks[side]) deltas[dial] = signedHours(amount);
    deltas[behind[side]] = -signedHours(amount);
  }
  return deltas;
}
