/** What a blindfolded solver memorises: the targets of each cycle from the buffer on, and what is turned in place. */
import { BldCube, CORNERS, EDGES, type PieceKind, pieceOf, turnLetter } from './bld-cube.ts';
import type { BldHelperConfig } from './bld-helper-config.ts';

export interface BldMemoCell {
  readonly letter: string;
  readonly role: 'start' | 'end' | 'normal';
}

export interface BldMemo {
  readonly edges: readonly BldMemoCell[];
  readonly corners: readonly BldMemoCell[];
  /** Pairs of letters, a blank between them. */
  readonly flips: string;
  readonly twists: string;
}

export const EMPTY_BLD_MEMO: BldMemo = Object.freeze({ edges: [], corners: [], flips: '', twists: '' });

/** How one kind of piece is traced. */
interface Method {
  readonly kind: PieceKind;
  readonly buffer: string;
  /** The letters at which new cycles are broken into: at least one of every piece. */
  readonly order: readonly string[];
  /** A new cycle starts turned as far as the cycles before it have turned the buffer. */
  readonly keepHue: boolean;
  /** The first piece of the order serves as a second buffer, and is solved last. */
  readonly fixedBuffer: boolean;
}

function methodOf(kind: PieceKind, buffer: string, orderText: string, keepHue: boolean, skip: 0 | 1): Method {
  const needed = kind.pieces.length - 1;
  const named = [...orderText.toUpperCase()].slice(0, needed);
  if (named.length < needed) throw new Error(`An order needs ${needed} letters`);
  // An order written for another buffer lacks that buffer's piece, which has to be solved all the same.
  const unnamed = kind.pieces.filter((piece) => !named.some((letter) => piece.includes(letter)));
  const order = [...named, ...unnamed.map((piece) => piece.charAt(0))];
  return { kind, buffer: buffer.toUpperCase(), order, keepHue, fixedBuffer: skip === 1 };
}

/** The targets from a sticker until its piece comes round again, and by how many stickers it is turned then. */
function cycleFrom(cube: BldCube, kind: PieceKind, start: string): { targets: string[]; offset: number } {
  const piece = pieceOf(kind, start);
  const targets: string[] = [];
  let letter = cube.track(kind, start);
  for (; !piece.includes(letter); letter = cube.track(kind, letter)) targets.push(letter);
  return { targets, offset: (piece.indexOf(letter) - piece.indexOf(start) + piece.length) % piece.length };
}

function memoCycles(cube: BldCube, { kind, buffer, order, keepHue, fixedBuffer }: Method): BldMemoCell[] {
  const first = cycleFrom(cube, kind, buffer);
  const cells = first.targets.map((letter): BldMemoCell => ({ letter, role: 'normal' }));
  const visited = new Set([buffer, ...first.targets].map((letter) => pieceOf(kind, letter)));
  let turned = first.offset;
  let solvedLast: string | undefined;

  for (const [place, start] of order.entries()) {
    const piece = pieceOf(kind, start);
    const { targets, offset } = cycleFrom(cube, kind, start);
    if (visited.has(piece) || targets.length === 0) continue;
    const isFixed = fixedBuffer && place === 0;
    const add = (letter: string, role: BldMemoCell['role']) =>
      cells.push({ letter: turnLetter(kind, letter, keepHue || isFixed ? turned : 0), role });
    add(start, 'start');
    for (const letter of targets) add(letter, 'normal');
    if (isFixed) solvedLast = piece.charAt(0);
    else add(turnLetter(kind, start, offset), 'end');
    for (const letter of [start, ...targets]) visited.add(pieceOf(kind, letter));
    turned += offset;
  }
  if (solvedLast) cells.push({ letter: turnLetter(kind, solvedLast, turned), role: 'end' });
  return cells;
}

/** For each piece but the buffer that is home and turned: where its letter lies, then the letter. */
function memoTurnedInPlace(cube: BldCube, { kind, buffer, order }: Method): string {
  const visited = new Set([pieceOf(kind, buffer)]);
  const pairs: string[] = [];
  for (const letter of order) {
    const piece = pieceOf(kind, letter);
    if (visited.has(piece)) continue;
    visited.add(piece);
    const { targets, offset } = cycleFrom(cube, kind, letter);
    if (targets.length === 0 && offset > 0) pairs.push(turnLetter(kind, letter, piece.length - offset) + letter);
  }
  return pairs.join(' ');
}

/** Throws for an order that is too short, and for a letter that names no sticker. */
export function computeBldHelperMemo(scramble: string, config: BldHelperConfig): BldMemo {
  const cube = new BldCube(scramble);
  const edges = methodOf(EDGES, config.eBuf, config.eOrder, config.keepHueE, config.skipE);
  const corners = methodOf(CORNERS, config.cBuf, config.cOrder, config.keepHueC, config.skipC);
  return {
    edges: memoCycles(cube, edges),
    corners: memoCycles(cube, corners),
    flips: memoTurnedInPlace(cube, edges),
    twists: memoTurnedInPlace(cube, corners),
  };
}

/** The scramble of each cube of a multi-blind attempt, without its label; any other scramble whole. */
export function splitMultiScramble(text: string): string[] {
  const lines = text.split('\n').flatMap((line) => line.trim() || []);
  return lines.length <= 1
    ? [text.trim()]
    : lines.map((line) => line.replace(/^Solve\s+\d+\s+of\s+\d+\s*[:：]\s*/i, ''));
}
