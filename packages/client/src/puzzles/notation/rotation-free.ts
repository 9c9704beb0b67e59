/**
 * Move text as plain face turns of a cube that is never turned in the hands.
 *
 * A slice or wide turn is a turn of the outer faces together with a rotation of the whole cube. Rotations are not
 * written: they only change which face the later moves name.
 */

import type { CubeFace } from '../../base/cube-colors.ts';
import { type FaceMap, type RotationAxis, rotateFaceMap, startingFaceMap } from '../cube/face-map.ts';
import { type AlgMoveToken, normalizeAlgText, parseMoves } from './move-tokens.ts';

/** What one clockwise quarter of a move does: 1 is clockwise, -1 the other way. */
interface Rewrite {
  readonly turns: Partial<Record<CubeFace, 1 | -1>>;
  readonly rotation?: readonly [RotationAxis, 1 | -1];
}

const SLICE_REWRITES: Readonly<Record<string, Rewrite>> = Object.freeze({
  M: { turns: { R: 1, L: -1 }, rotation: ['x', -1] },
  E: { turns: { U: 1, D: -1 }, rotation: ['y', -1] },
  S: { turns: { B: 1, F: -1 }, rotation: ['z', 1] },
});

const WIDE_MOVE_REWRITES: Readonly<Record<string, Rewrite>> = Object.freeze({
  U: { turns: { D: 1 }, rotation: ['y', 1] },
  D: { turns: { U: 1 }, rotation: ['y', -1] },
  F: { turns: { B: 1 }, rotation: ['z', 1] },
  B: { turns: { F: 1 }, rotation: ['z', -1] },
  R: { turns: { L: 1 }, rotation: ['x', 1] },
  L: { turns: { R: 1 }, rotation: ['x', -1] },
});

const wideFamily = /^(?:[UDFBRL]w|[udfbrl])$/;
const quarterSuffixes = ['', '', '2', "'"];

function rewriteOf({ family, kind }: AlgMoveToken): Rewrite | undefined {
  if (wideFamily.test(family)) return WIDE_MOVE_REWRITES[family.charAt(0).toUpperCase()];
  if (family.length > 1) return undefined;
  if (kind === 'slice') return SLICE_REWRITES[family.toUpperCase()];
  return kind === 'rotation' ? { turns: {}, rotation: [family as RotationAxis, 1] } : { turns: { [family]: 1 } };
}

/** The face turns, and how the text leaves the cube held; nothing when it holds what a 3x3x3 can't do. */
export function splitOffRotation(text: string): { turns: string; faces: FaceMap } | undefined {
  const { moves, junk } = parseMoves(normalizeAlgText(text));
  if (junk.length > 0) return undefined;
  let faces = startingFaceMap;
  const written: string[] = [];
  for (const move of moves) {
    if (move.layer && !(move.layer === '2' && wideFamily.test(move.family))) return undefined;
    const quarters = move.amount & 3;
    if (quarters === 0) continue;
    const rewrite = rewriteOf(move);
    if (!rewrite) return undefined;
    for (const [face, sense] of Object.entries(rewrite.turns)) {
      written.push(faces[face as CubeFace] + quarterSuffixes[(sense * quarters) & 3]);
    }
    if (rewrite.rotation) faces = rotateFaceMap(faces, rewrite.rotation[0], rewrite.rotation[1] * quarters);
  }
  return { turns: written.join(' '), faces };
}

/** The same pieces moved, up to one rotation at the end. */
export const rewriteRotationFree = (text: string): string | undefined => splitOffRotation(text)?.turns;
