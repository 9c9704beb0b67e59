/** Notations in which a move is one word, and a word that is no move is skipped. */

export type Direction = 1 | -1;

/** Plain is -1: clockwise, seen from outside the corner. */
export interface CornerMove {
  readonly corner: number;
  readonly dir: Direction;
}

export const wordsOf = (text: string): string[] => text.match(/\S+/g) ?? [];

/** The pattern's first group is the corner's name, its second the prime. */
export function parseCornerMoves(text: string, pattern: RegExp, names: readonly string[]): CornerMove[] {
  return wordsOf(text).flatMap((word): CornerMove[] => {
    const [, name = '', prime] = pattern.exec(word) ?? [];
    return names.includes(name) ? [{ corner: names.indexOf(name), dir: prime ? 1 : -1 }] : [];
  });
}

export const formatCornerMove = ({ corner, dir }: CornerMove, names: readonly string[]): string =>
  `${names[corner]}${dir === 1 ? "'" : ''}`;

/** The slots after each piece of a cycle has gone one place on, or back. `gained` changes what leaves the k-th place. */
export function cycled(
  slots: readonly number[],
  cycle: readonly number[],
  dir: Direction,
  gained: (value: number, k: number) => number = (value) => value,
): number[] {
  const after = slots.slice();
  cycle.forEach((slot, k) => {
    const next = cycle[(k + 1) % cycle.length]!;
    after[dir === 1 ? next : slot] = gained(slots[dir === 1 ? slot : next]!, k);
  });
  return after;
}

export const ownSlots = (length: number): number[] => Array.from({ length }, (_, slot) => slot);

export const isInOwnSlots = (slots: readonly number[]): boolean => slots.every((piece, slot) => piece === slot);
