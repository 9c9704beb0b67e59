/**
 * Which picture an event has, and its size. Screens ask before anything is drawn, to keep room for it, so nothing
 * here knows a puzzle's geometry.
 */

import { isNativePuzzleId, NATIVE_PUZZLE_ASPECTS, type NativePuzzleId } from '../catalogue/native-puzzle-aspects.ts';
import { eventCubeOrder } from '../catalogue/timer-events.ts';
import { type MagicKind, parseMagicDirection } from '../puzzles/notation/magic-notation.ts';

export type OwnDrawing = 'sphere' | 'sq1' | 'mega' | 'pyraminx_duo' | 'mpyram' | MagicKind | NativePuzzleId;

/** Drawn by the puzzle library under this id, or by the app itself. The size is in grid units. */
export type PreviewGridEntry = { readonly w: number; readonly h: number } & (
  | { readonly vortalPuzzle: string; readonly inlineSvg?: never }
  | { readonly inlineSvg: OwnDrawing; readonly vortalPuzzle?: never }
);

const defaultAspect = 8 / 5;

/** Round the tiles of a folding-panel puzzle, in tiles. */
export const magicMargin = 0.07;

/** Tiles across and down at the end of the route from which the attempt starts. */
const magicLayouts = {
  magic: { Forward: [4, 2], Backward: [3, 3] },
  mmagic: { Forward: [6, 2], Backward: [4, 4] },
} as const;

export function magicPreviewAspect(kind: MagicKind, scramble: string): number {
  const [across, down] = magicLayouts[kind][parseMagicDirection(scramble, kind)];
  return (across + 2 * magicMargin) / (down + 2 * magicMargin);
}

const previewGrid: ReadonlyMap<string, PreviewGridEntry> = new Map<string, PreviewGridEntry>([
  ['222', { vortalPuzzle: '2x2x2', w: 8, h: 6 }],
  ['333', { vortalPuzzle: '3x3x3', w: 12, h: 9 }],
  ['444', { vortalPuzzle: '4x4x4', w: 16, h: 12 }],
  ['555', { vortalPuzzle: '5x5x5', w: 20, h: 15 }],
  ['666', { vortalPuzzle: '6x6x6', w: 24, h: 18 }],
  ['777', { vortalPuzzle: '7x7x7', w: 28, h: 21 }],
  ['clock', { vortalPuzzle: 'clock', w: 14, h: 7 }],
  ['pyra', { vortalPuzzle: 'pyraminx', w: 12, h: 10 }],
  ['skewb', { vortalPuzzle: 'skewb', w: 12, h: 9 }],
  ['fto', { vortalPuzzle: 'fto', w: 16, h: 12 }],
  ['redi', { vortalPuzzle: 'redi_cube', w: 16, h: 12 }],
  ['kilominx', { vortalPuzzle: 'kilominx', w: 18, h: 14 }],
  ['sphere', { inlineSvg: 'sphere', w: 12, h: 9 }],
  ['sq1', { inlineSvg: 'sq1', w: 7, h: 14 }],
  ['mega', { inlineSvg: 'mega', w: 17, h: 8 }],
  ['pyraminx_duo', { inlineSvg: 'pyraminx_duo', w: (10 * 294) / 255.415, h: 10 }],
  ['mpyram', { inlineSvg: 'mpyram', w: 20 / Math.sqrt(3), h: 10 }],
  ['magic', { inlineSvg: 'magic', w: 10 * magicPreviewAspect('magic', ''), h: 10 }],
  ['mmagic', { inlineSvg: 'mmagic', w: 10 * magicPreviewAspect('mmagic', ''), h: 10 }],
]);

export const previewGridEntry = (key: string): PreviewGridEntry | undefined =>
  isNativePuzzleId(key) ? { inlineSvg: key, w: 9 * NATIVE_PUZZLE_ASPECTS[key], h: 9 } : previewGrid.get(key);

export const isRelay = (event: string): boolean => event === 'r3' || event === 'r4' || event === 'r5';

export function previewKeyForEvent(event: string): string | undefined {
  if (previewGridEntry(event)) return event;
  const order = isRelay(event) || event === 'custom' ? 3 : eventCubeOrder(event);
  return order === undefined ? undefined : String(order).repeat(3);
}

/** The 3x3x3's line of a relay scramble, without its label; the whole text when it has none. */
export function relayThreeByThreeLine(scramble: string): string {
  for (const line of scramble.split(/\r?\n/)) {
    const moves = /^\s*3x3\s*[:.-]?\s*(.*)$/i.exec(line)?.[1];
    if (moves) return moves;
  }
  return scramble;
}

/** Width over height of what `ScramblePreview` shows. In 3D all but the folding panels fill a square. */
export function scramblePreviewAspect(event: string, scramble = '', visualization: '2D' | '3D' = '2D'): number {
  const key = previewKeyForEvent(event);
  try {
    if (key === 'magic' || key === 'mmagic') return magicPreviewAspect(key, scramble);
  } catch {
    // A text that names no direction has no picture; its drawing says why.
  }
  if (visualization === '3D') return 1;
  const entry = key && previewGridEntry(key);
  return entry ? entry.w / entry.h : defaultAspect;
}
