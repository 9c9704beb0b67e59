/** Where on its route a folding-panel puzzle stands. */
import { type MagicDirection, type MagicKind, type MagicToken, parseMagicNotation } from './magic-notation.ts';

export interface MagicRouteState {
  readonly direction: MagicDirection;
  /**
   * Folds made from the chosen end, so the same step is a different place on the route for each
   * direction.
   */
  readonly step: number;
}

export const magicRouteLength = (kind: MagicKind): number => (kind === 'magic' ? 12 : 23);

export const magicRouteStart = (direction: MagicDirection = 'Forward'): MagicRouteState => ({ direction, step: 0 });

export function applyMagicToken(state: MagicRouteState, token: MagicToken, kind: MagicKind): MagicRouteState {
  // A setup word in the middle of a text discards the progress so far.
  if (token.kind === 'setup') return magicRouteStart(token.direction);
  const step = state.step + token.dir;
  // Both ends are legal steps: on magic, F from 11 reaches 12, but another F would make 13 and
  // throws.
  if (step < 0 || step > magicRouteLength(kind)) throw new Error('Fold is outside the documented Magic route');
  return { direction: state.direction, step };
}

export const applyMagicNotation = (kind: MagicKind, text: string, state = magicRouteStart()): MagicRouteState =>
  parseMagicNotation(text, kind).reduce((reached, token) => applyMagicToken(reached, token, kind), state);

/**
 * Counts from the Forward end whichever way is practised: Backward at step 3 of magic is 12 - 3 =
 * 9.
 */
export const magicRoutePosition = (kind: MagicKind, { direction, step }: MagicRouteState): number =>
  direction === 'Forward' ? step : magicRouteLength(kind) - step;
