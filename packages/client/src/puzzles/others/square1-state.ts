/**
 * Square-1 texts, in the bracketed form "(1, 0) / (-3, 3) /" or the compact one "1/-33/", and the state they lead to.
 *
 * The state never asks whether a corner blocks a slice: a caller that judges a solution does that before it slices.
 */

import { stripLineComments } from '../notation/move-tokens.ts';

export type Sq1Token =
  | { kind: 'rotation'; axis: 'x' | 'y' | 'z' }
  | { kind: 'slice' }
  /** Steps of 30 degrees. */
  | { kind: 'turn'; top: number; bot: number };

export interface Sq1State {
  /** The piece over each slot of 30 degrees: 0 to 11 on top, 12 to 23 below. A corner covers two slots. */
  pieces: number[];
  /** The middle layer is square. */
  sliceSolved: boolean;
  /** How the puzzle is held: 1 after x2, 2 after y2, 3 after z2. */
  grip?: 1 | 2 | 3;
  /** The other half of the middle layer has been turned over, by slices made after a y2. */
  smallSliceFlipped?: boolean;
}

// biome-ignore format: one layer a row
export const SQ1_SOLVED_SLOTS: readonly number[] = Object.freeze([
  0, 0, 1, 2, 2, 3, 4, 4, 5, 6, 6, 7,
  8, 9, 9, 10, 11, 11, 12, 13, 13, 14, 15, 15,
]);

/**
 * A rotation, a slice, a pair or a single number. A pair needs no separator, so "10" is (1, 0).
 * The pattern is global: scan with `matchAll` or `replace`, which leave no position behind in it.
 */
export const SQ1_TOKEN_PATTERN =
  /([xyzXYZ])2'?|(\/)|\(?\s*(-?\d+)\s*(?:,\s*|\s+|(?=[-\d]))(-?\d+)\s*\)?|\(?\s*(-?\d+)\s*\)?/g;

const UPSIDE_DOWN = 1;
const TURNED_AROUND = 2;
const GRIP_CHANGE = { x: UPSIDE_DOWN, y: TURNED_AROUND, z: UPSIDE_DOWN | TURNED_AROUND } as const;

/** Skips comments and whatever is no token. */
export function parseSq1(text: string): Sq1Token[] {
  const bare = stripLineComments(text).replace(/\s+/g, ' ');
  return Array.from(bare.matchAll(SQ1_TOKEN_PATTERN), ([, axis, slice, top, bot, single]): Sq1Token => {
    if (axis) return { kind: 'rotation', axis: axis.toLowerCase() as 'x' | 'y' | 'z' };
    if (slice) return { kind: 'slice' };
    return { kind: 'turn', top: Number(top ?? single), bot: Number(bot ?? 0) };
  });
}

export function formatSq1(text: string): string {
  return parseSq1(text)
    .map((token) => {
      if (token.kind === 'turn') return `(${token.top}, ${token.bot})`;
      return token.kind === 'slice' ? '/' : `${token.axis}2`;
    })
    .join(' ');
}

/** For display: a turn beyond nine steps does not read back. */
export function formatSq1Compact(text: string): string {
  const tokens = parseSq1(text);
  const separates = (index: number) => (tokens[index]?.kind ?? 'slice') === 'slice';
  return tokens
    .map((token, index) => {
      if (token.kind === 'slice') return '/';
      if (token.kind === 'rotation') return ` ${token.axis}2 `;
      const standsAlone = token.bot === 0 && separates(index - 1) && separates(index + 1);
      return standsAlone ? `${token.top}` : `${token.top}${token.bot}`;
    })
    .join('')
    .trim()
    .replace(/ +/g, ' ');
}

export function formatScrambleForEvent(eventId: string, text: string): string {
  return eventId === 'sq1' ? formatSq1Compact(text) : text;
}

function turnedLayer(layer: readonly number[], steps: number): number[] {
  const cut = ((-steps % 12) + 12) % 12;
  return [...layer.slice(cut), ...layer.slice(0, cut)];
}

/** Six slots of the top exchanged with six of the bottom. */
function exchanged(pieces: readonly number[], top: number, bottom: number): number[] {
  const result = pieces.slice();
  result.splice(top, 6, ...pieces.slice(bottom, bottom + 6));
  result.splice(bottom, 6, ...pieces.slice(top, top + 6));
  return result;
}

export function applySq1Token(state: Sq1State, token: Sq1Token): Sq1State {
  let { pieces, sliceSolved, smallSliceFlipped } = state;
  let grip: number = state.grip ?? 0;
  if (token.kind === 'rotation') {
    grip ^= GRIP_CHANGE[token.axis];
    pieces = pieces.slice();
  } else if (token.kind === 'slice') {
    pieces = grip & TURNED_AROUND ? exchanged(pieces, 0, 18) : exchanged(pieces, 6, 12);
    sliceSolved = !sliceSolved;
    if (grip & TURNED_AROUND) smallSliceFlipped = !smallSliceFlipped;
  } else {
    const [top, bottom] = grip & UPSIDE_DOWN ? [token.bot, token.top] : [token.top, token.bot];
    pieces = [...turnedLayer(pieces.slice(0, 12), top), ...turnedLayer(pieces.slice(12), bottom)];
  }
  return {
    pieces,
    sliceSolved,
    ...(grip !== 0 && { grip: grip as 1 | 2 | 3 }),
    ...(smallSliceFlipped && { smallSliceFlipped }),
  };
}

export function sq1StateFromAlg(text: string): Sq1State {
  return parseSq1(text).reduce<Sq1State>(applySq1Token, { pieces: SQ1_SOLVED_SLOTS.slice(), sliceSolved: true });
}

/** With both halves of the middle layer flipped, the whole puzzle lies turned over. */
const TURNED_OVER_SLOTS = exchanged(exchanged(SQ1_SOLVED_SLOTS, 0, 18), 6, 12);

/** Exact: square layers that still need a turn are not solved. */
export function isSq1Solved({ pieces, sliceSolved, smallSliceFlipped }: Sq1State): boolean {
  const solved = smallSliceFlipped ? TURNED_OVER_SLOTS : SQ1_SOLVED_SLOTS;
  return sliceSolved && solved.every((piece, slot) => pieces[slot] === piece);
}
