/**
 * For each move, as bits, those that a search skips after it: the move itself, and the earlier ones that commute with
 * it, since the other order has been tried.
 */
export function moveSkipMasks<Move>(moves: readonly Move[], commute: (a: Move, b: Move) => boolean): number[] {
  return moves.map((move, index) =>
    moves.slice(0, index).reduce((mask, other, bit) => (commute(move, other) ? mask | (1 << bit) : mask), 1 << index),
  );
}
