/**
 * Tells whether a typed solution solves a typed scramble.
 *
 * Both are read as people write them, with remarks, marks and groups; what still isn't a move is left out.
 */
import type { KPattern } from '@tavrinel/vortal/model/kpuzzle.ts';
import { experimental3x3x3KPuzzle } from '@tavrinel/vortal/puzzles/cube3x3x3.ts';
import { parseMoves } from '../notation/move-tokens.ts';

export interface CompletionRequest {
  event: string;
  scramble: string;
  solution: string;
}

export interface CompletionResult {
  /** "unchecked": no check was possible; "invalid": the moves can't be applied. */
  status: 'unchecked' | 'invalid' | 'solved' | 'unsolved';
}

const placeholders: ReadonlySet<string> = new Set([
  ...['', '?', '??', '???', '-', '--', '.', 'n/a', 'na', 'tbd', 'none', 'unknown'],
]);

const annotations = /(?<!\S)\[(?:regrip|lockup|freePair|free_pair|yRot|y_rot|sMove|s_move)\](?!\S)/g;
const decorations = /[.·↑↓⅓⅔]|\u200B|\u200C|\u200D|\uFEFF/g;
const primeBeforeCount = /([RLUDFBMSExyzrludfbmse]w?)'(\d+)/g;
const moveBeforeMove = /([RUFLDBMESrufldbmesxyz]w?\d*'?)(?=[RUFLDBMESrufldbmesxyz])/g;

/** Far more moves than anyone writes; a group repeated a billion times must not freeze the app. */
const MAX_TEXT_LENGTH = 100_000;

function expandGroups(text: string): string {
  let before = '';
  let expanded = text;
  while (expanded !== before) {
    before = expanded;
    expanded = before.replace(/\(([^()]*)\)(\d*)/, (_, content: string, digits: string) => {
      const times = Number(digits || 1);
      const part = `${content.trim()} `;
      if (part.length * times > MAX_TEXT_LENGTH) throw new RangeError('Repeated too often');
      return part.repeat(times);
    });
    if (expanded.length > MAX_TEXT_LENGTH) throw new RangeError('Too many moves');
  }
  return expanded.replace(/[()]/g, '');
}

function readMoves(text: string): string {
  const lines = text.split(/\r\n|[\r\n]/).map((line) => line.replace(/\/\/.*/, '').replace(primeBeforeCount, "$1$2'"));
  const plain = expandGroups(lines.join('\n').replace(annotations, '').replace(decorations, ''));
  const words = plain.replace(moveBeforeMove, '$1 ').split(/\s+/);
  return words
    .map((word) => parseMoves(word.replace(/[XYZ]/g, (letter) => letter.toLowerCase())))
    .filter(({ junk }) => junk.length === 0)
    .flatMap(({ moves }) => moves.map(({ raw }) => raw.replace("2'", '2')))
    .join(' ');
}

export async function checkReconCompletion({
  event,
  scramble,
  solution,
}: CompletionRequest): Promise<CompletionResult> {
  const isKnown = event.trim().toLowerCase() === 'fmc';
  if (!isKnown || placeholders.has(scramble.trim().toLowerCase())) return { status: 'unchecked' };
  let end: KPattern;
  try {
    end = experimental3x3x3KPuzzle.defaultPattern().applyAlg(`${readMoves(scramble)} ${readMoves(solution)}`.trim());
  } catch {
    return { status: 'invalid' };
  }
  const solved = end.experimentalIsSolved({ ignorePuzzleOrientation: true, ignoreCenterOrientation: true });
  return { status: solved ? 'solved' : 'unsolved' };
}
