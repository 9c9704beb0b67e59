/** The events' puzzles that have no model of their own: how the generator cuts each, and what it calls their moves. */
import { toVortalNotation } from '@tavrinel/vortal/notation/kilominx-faces.ts';
import type { NativePuzzleId } from '../../catalogue/native-puzzle-aspects.ts';
import { NATIVE_PUZZLES } from '../../catalogue/native-puzzles.ts';

export type GeneratedKind = 'kilominx' | 'mpyram' | NativePuzzleId;

export interface GeneratedPuzzle {
  readonly description: string;
  /** The other pieces are left bare. */
  readonly hasCornersOnly?: boolean;
  /** From a move of the event's scrambles to the generator's name for it. */
  readonly translate?: (word: string) => string;
}

/** A scramble's small letter turns the tip, its capital two layers and "w" three. */
function translateMasterPyraminx(word: string): string {
  const [, tip, corner = '', wide, prime] = /^(?:([ulrb])|([ULRB])(w)?)('?)$/.exec(word) ?? [];
  if (prime === undefined) throw new Error(`Invalid Master Pyraminx move: ${word}`);
  return (tip?.toUpperCase() ?? `${wide ? 3 : ''}${corner.toLowerCase()}`) + prime;
}

export function generatedPuzzle(kind: GeneratedKind): GeneratedPuzzle {
  if (kind === 'kilominx') return { description: 'd f 0.56', hasCornersOnly: true, translate: toVortalNotation };
  if (kind === 'mpyram') return { description: 't v 0 v 1 v 2', translate: translateMasterPyraminx };
  return NATIVE_PUZZLES[kind];
}
