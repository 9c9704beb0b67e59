/** The Square-2 and the Square-4: layers of equal wedges, one to a slot, so that nothing ever blocks a slice. */
import { stripLineComments } from '../../puzzles/notation/move-tokens.ts';
import { isInOwnSlots, ownSlots } from '../toolbox/move-words.ts';

/**
 * In both, slotsPerLayer times unitAngle is a full turn, and the slice axis stands half a unit off
 * the x axis.
 */
export const SQUARE_FAMILY_SPECS = Object.freeze({
  sq2: { kind: 'sq2', slotsPerLayer: 12, unitAngle: Math.PI / 6, sliceAxisAngle: Math.PI / 12 },
  sq4: { kind: 'sq4', slotsPerLayer: 20, unitAngle: Math.PI / 10, sliceAxisAngle: Math.PI / 20 },
} as const);

export type SquareFamilySpec = (typeof SQUARE_FAMILY_SPECS)['sq2' | 'sq4'];

/**
 * Amounts count slots, and their sign gives the direction.
 */
export type SquareFamilyMove =
  { readonly kind: 'slice' } | { readonly kind: 'turn'; readonly top: number; readonly bot: number };

export interface SquareFamilyState {
  /** By slot, the top layer first. */
  readonly pieces: readonly number[];
  /**
   * Flipped by each slice, so it is true after an even number of them.
   */
  readonly sliceSolved: boolean;
}

export const solvedSquareFamilyState = (spec: SquareFamilySpec): SquareFamilyState => ({
  pieces: ownSlots(2 * spec.slotsPerLayer),
  sliceSolved: true,
});

/**
 * The length check keeps a state of the other puzzle from passing: 24 pieces in their own slots
 * are not a solved Square-4.
 */
export const isSquareFamilySolved = ({ pieces, sliceSolved }: SquareFamilyState, spec: SquareFamilySpec): boolean =>
  sliceSolved && pieces.length === 2 * spec.slotsPerLayer && isInOwnSlots(pieces);

/** The short way round; a half turn goes forwards. */
export function normalizeSquareTurn(amount: number, { slotsPerLayer }: SquareFamilySpec): number {
  // A fraction, NaN, an infinity or an integer too large to be exact counts as no turn.
  if (!Number.isSafeInteger(amount)) return 0;
  // The remainder takes the sign of `amount`, hence the second step. With 12 slots, -3 becomes 9
  // and then -3 again, while -6 becomes 6 and stays so.
  const forwards = ((amount % slotsPerLayer) + slotsPerLayer) % slotsPerLayer;
  return forwards > slotsPerLayer / 2 ? forwards - slotsPerLayer : forwards;
}

/**
 * Sticky, so matching stops at the first place where no token begins.
 */
const SQUARE_FAMILY_TOKEN_PATTERN = /\s*(?:\(\s*([+-]?\d+)\s*,\s*([+-]?\d+)\s*\)|\/)/gy;
/** "13/-2": one digit a layer, and none for a bottom that stays. */
const COMPACT_TOKEN_PATTERN = /\s*(?:([+-]?[0-6])([+-]?[0-6])?(?![^\s/])|\/)/gy;

function readTokens(text: string, pattern: RegExp, spec: SquareFamilySpec): SquareFamilyMove[] | undefined {
  const tokens = [...text.matchAll(pattern)];
  // Tokens that stopped early join to less than the whole text, which makes it unreadable.
  if (tokens.map(([token]) => token).join('') !== text) return undefined;
  const steps = (amount = '0') => normalizeSquareTurn(Number(amount), spec);
  // A slash captures no `top`. The string "0" is truthy, so a turn by nothing is still a turn.
  return tokens.map(([, top, bot]) => (top ? { kind: 'turn', top: steps(top), bot: steps(bot) } : { kind: 'slice' }));
}

/** Nothing for a text of which any part is unreadable. */
export function parseSquareFamilyMoves(text: string, spec: SquareFamilySpec): SquareFamilyMove[] | undefined {
  // The patterns take white space only before a token, so a trailing blank would make the text
  // unreadable.
  const bare = stripLineComments(text).trim();
  const bracketed = readTokens(bare, SQUARE_FAMILY_TOKEN_PATTERN, spec);
  // Compact digits end at 6, half of the Square-2's 12 slots, while the Square-4 needs up to 10.
  // One text can't mix the two styles. An empty text gives an empty list, not undefined.
  return bracketed ?? (spec.kind === 'sq2' ? readTokens(bare, COMPACT_TOKEN_PATTERN, spec) : undefined);
}

export const formatSquareFamilyMove = (move: SquareFamilyMove): string =>
  move.kind === 'slice' ? '/' : `(${move.top},${move.bot})`;

export const isSquareFamilyMove = (move: SquareFamilyMove): boolean =>
  move.kind === 'slice' || [move.top, move.bot].every(Number.isSafeInteger);

/**
 * A negative `by` works too, as slice then counts from the end: -3 brings the last three to the
 * front.
 */
const rotateList = (list: readonly number[], by: number): number[] => [...list.slice(by), ...list.slice(0, by)];

export function applySquareFamilyMove(
  { pieces, sliceSolved }: SquareFamilyState,
  move: SquareFamilyMove,
  spec: SquareFamilySpec,
): SquareFamilyState {
  const [top, bottom] = [pieces.slice(0, spec.slotsPerLayer), pieces.slice(spec.slotsPerLayer)];
  if (move.kind === 'turn') {
    const turned = (layer: number[], amount: number) => rotateList(layer, normalizeSquareTurn(amount, spec));
    return { pieces: [...turned(top, move.top), ...turned(bottom, move.bot)], sliceSolved };
  }
  // A slice exchanges the second half of the top with the first half of the bottom, in the same
  // order: slots 6 to 11 with 12 to 17 on the Square-2. A second slice undoes it.
  const half = spec.slotsPerLayer / 2;
  return {
    pieces: [...top.slice(0, half), ...bottom.slice(0, half), ...top.slice(half), ...bottom.slice(half)],
    sliceSolved: !sliceSolved,
  };
}
