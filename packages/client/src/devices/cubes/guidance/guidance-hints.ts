/** How far a cube has followed a scramble, told from its stickers alone, so that it does not matter how it got there. */
import { SOLVED_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import type { FaceletString } from '../../../puzzles/cube/facelet-cube.ts';
import { invertAlgText } from '../../../puzzles/notation/invert-alg-text.ts';
import { rewriteRotationFree } from '../../../puzzles/notation/rotation-free.ts';
import { applyFaceletMove, faceletTokenForMove } from '../../../puzzles/steps/facelet-moves.ts';
import { faceletsToPackedCubie } from '../../../puzzles/training/packed-cubie.ts';

export interface GuidanceToken {
  face: string;
  quarters: number;
  /** As the cube reports it. */
  token: string;
  /** As the person reads it, who may hold the cube another way. */
  displayToken: string;
}

export interface GuidanceHint {
  readonly done: readonly string[];
  readonly current?: string;
  readonly pending: readonly string[];
  readonly complete: boolean;
}

/** The cube's own moves from where it strayed to the scrambled state. */
export interface Correction {
  fromFacelets: FaceletString;
  scramble: string;
}

const suffixes = ['', '2', "'"];

export const faceTurnToken = (face: string, quarters: number): string => face + suffixes[quarters - 1];

const faceTurnsOf = (text: string) => rewriteRotationFree(text)?.match(/\S+/g) ?? undefined;

export function parseGuidanceScramble(scramble: string, orientation = ''): GuidanceToken[] | undefined {
  const shown = faceTurnsOf(scramble);
  const physical = shown && faceTurnsOf(`${orientation} ${shown.join(' ')}`);
  if (!shown || physical?.length !== shown.length) return undefined;
  const tokens = physical.flatMap((move, index) => {
    const token = faceletTokenForMove(move)?.trim();
    if (!token) return [];
    return { face: token[0]!, quarters: suffixes.indexOf(token.slice(1)) + 1, token, displayToken: shown[index]! };
  });
  return tokens.length === shown.length ? tokens : undefined;
}

interface Path {
  shown: readonly string[];
  /** For each state on the way, how many moves are done; a face turned by the wrong amount is still under way. */
  positions: ReadonlyMap<FaceletString, number>;
}

function walk(scramble: string, start: FaceletString, orientation: string): Path | undefined {
  const tokens = parseGuidanceScramble(scramble, orientation);
  if (!tokens || !faceletsToPackedCubie(start)) return undefined;
  const positions = new Map([[start, 0]]);
  let state = start;
  tokens.forEach(({ face, quarters, token }, index) => {
    for (const amount of [1, 2, 3]) {
      const turned = applyFaceletMove(state, faceTurnToken(face, amount));
      if (!positions.has(turned)) positions.set(turned, amount === quarters ? index + 1 : index);
    }
    state = applyFaceletMove(state, token);
  });
  return { shown: tokens.map(({ displayToken }) => displayToken), positions };
}

/** Every turn asks for the same scramble and perhaps a correction, so the last few paths are kept. */
const paths = new Map<string, Path | undefined>();
const PATHS_KEPT = 4;

export function scrambleGuidanceHint(
  scramble: string,
  facelets: FaceletString,
  start: FaceletString = SOLVED_FACELETS,
  orientation = '',
): GuidanceHint | undefined {
  const key = `${start}|${orientation}|${scramble}`;
  if (!paths.has(key)) {
    if (paths.size === PATHS_KEPT) paths.clear();
    paths.set(key, walk(scramble, start, orientation));
  }
  const path = paths.get(key);
  const position = path?.positions.get(facelets);
  if (!path || position === undefined) return undefined;
  const done = path.shown.slice(0, position);
  const [current, ...pending] = path.shown.slice(position);
  return current === undefined ? { done, pending, complete: true } : { done, current, pending, complete: false };
}

export interface GuidanceStep {
  correctionActive: boolean;
  hint: GuidanceHint | undefined;
  match: boolean;
  needsFixup: boolean;
}

export function guidanceStep(
  scramble: string,
  target: FaceletString,
  current: FaceletString,
  correction: Correction | undefined,
  orientation = '',
): GuidanceStep {
  const match = current === target;
  if (correction) {
    const asHeld = rewriteRotationFree(`${invertAlgText(orientation)} ${correction.scramble}`) ?? correction.scramble;
    const hint = scrambleGuidanceHint(asHeld, current, correction.fromFacelets, orientation);
    if (hint && !hint.complete) return { correctionActive: true, hint, match, needsFixup: false };
  }
  const hint = scrambleGuidanceHint(scramble, current, SOLVED_FACELETS, orientation);
  return { correctionActive: false, hint, match, needsFixup: !match && !hint };
}
