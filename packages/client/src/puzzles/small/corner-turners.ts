/** What the pyraminx and the skewb share: four corners that turn by thirds, and states read off their stickers. */

/** A move is its place here; its inverse is its neighbour. */
export const CORNER_MOVES: readonly string[] = Object.freeze(['R', "R'", 'U', "U'", 'L', "L'", 'B', "B'"]);

/** Letters may be small. Two thirds clockwise are one third back. */
export function cornerMoveOf(word: string): number {
  const move = CORNER_MOVES.indexOf(word.toUpperCase().replace('2', "'"));
  if (move < 0) throw new Error(`No turn of a corner: ${word}`);
  return move;
}

/** A turn carries the sticker at each place of a cycle to the next. */
export type CornerTurn = readonly (readonly [number, number, number])[];

/** For each of the eight moves, where each place gets its sticker from. */
export const sourcesOfMoves = (turns: readonly CornerTurn[], placeCount: number): number[][] =>
  turns.flatMap((cycles) =>
    [1, 2].map((amount) => {
      const sources = Array.from({ length: placeCount }, (_, place) => place);
      for (const cycle of cycles) for (let k = 0; k < 3; k++) sources[cycle[(k + amount) % 3]!] = cycle[k]!;
      return sources;
    }),
  );

/** Paints over every sticker but some. */
export const keepStickers = (stickers: string, isKept: (place: number) => boolean): string =>
  stickers.replace(/./g, (color, place) => (isKept(place) ? color : '?'));

export interface Colorings {
  /** Numbered as they are found, breadth first; the start is 0. */
  readonly numbers: ReadonlyMap<string, number>;
  /** At `number * 8 + move`. */
  readonly moved: Uint16Array;
}

export function listColorings(start: string, moves: readonly (readonly number[])[]): Colorings {
  const numbers = new Map([[start, 0]]);
  const moved: number[] = [];
  const colors = moves[0]!.map(() => 0);
  for (const stickers of numbers.keys()) {
    for (const sources of moves) {
      for (let place = 0; place < colors.length; place++) colors[place] = stickers.charCodeAt(sources[place]!);
      const next = String.fromCharCode(...colors);
      const number = numbers.get(next) ?? numbers.size;
      if (number === numbers.size) numbers.set(next, number);
      moved.push(number);
    }
  }
  return { numbers, moved: Uint16Array.from(moved) };
}

/** The moves of the scramble that a solution undoes. */
export const undoingMoves = (solution: readonly number[]): string[] =>
  solution.toReversed().map((move) => CORNER_MOVES[move ^ 1]!);
