/**
 * Distances over a pair of coordinates: one kept as a class with a symmetry, the other as it is, seen under that symmetry.
 *
 * They are filled in two steps. `spreadDistances` walks outwards from solved and stops early: most positions are far away,
 * and for them one move more than the last is a good enough bound. `finishDistances` works out the rest.
 *
 * Their loops have no inner functions: those would be made, and optimized, anew for each table, a seventh of the time.
 */
export interface CoordinatePair {
  /** `[class * moves + move]` is the class and, in the lowest `symmetryBits`, the symmetry. */
  classMove: Uint16Array;
  /** For each class, as bits, the symmetries that keep its smallest member. */
  selfSymmetries: readonly number[];
  /** `[raw * moves + move]` */
  rawMove: Uint16Array;
  /** `[raw << symmetryBits | symmetry]` */
  rawConjugate: Uint16Array;
  moves: number;
  symmetryBits: number;
}

/** Fills `distances[class * raws + raw]`: up to `depth` exactly, and depth + 1 for all that is farther away. */
export function spreadDistances(distances: Uint8Array, pair: CoordinatePair, depth: number): void {
  const { classMove, selfSymmetries, rawMove, rawConjugate, moves, symmetryBits } = pair;
  const symmetry = (1 << symmetryBits) - 1;
  const raws = distances.length / selfSymmetries.length;
  const farther = depth + 1;
  const queue = new Int32Array(distances.length);
  let end = 1;
  distances.fill(farther);
  distances[0] = 0;

  for (let i = 0; i < end; i++) {
    const position = queue[i]!;
    const distance = distances[position]! + 1;
    if (distance > depth) break;
    const cls = Math.floor(position / raws);
    const raw = position % raws;
    for (let move = 0; move < moves; move++) {
      const next = classMove[cls * moves + move]!;
      const nextClass = next >> symmetryBits;
      const reached = rawConjugate[(rawMove[raw * moves + move]! << symmetryBits) | (next & symmetry)]!;
      const to = nextClass * raws + reached;
      if (distances[to] !== farther) continue;
      distances[to] = distance;
      queue[end++] = to;
      // A class that a symmetry maps onto itself holds the same position more than once.
      for (let self = selfSymmetries[nextClass]! >> 1, s = 1; self > 0; self >>= 1, s++) {
        if (!(self & 1)) continue;
        const same = nextClass * raws + rawConjugate[(reached << symmetryBits) | s]!;
        if (distances[same] !== farther) continue;
        distances[same] = distance;
        queue[end++] = same;
      }
    }
  }
}

/** Makes distances exact that `spreadDistances` filled up to `depth`. */
export function finishDistances(distances: Uint8Array, pair: CoordinatePair, depth: number): void {
  const { classMove, selfSymmetries, rawMove, rawConjugate, moves, symmetryBits } = pair;
  const symmetry = (1 << symmetryBits) - 1;
  const raws = distances.length / selfSymmetries.length;

  for (let distance = depth + 1, raised = true; raised; distance++) {
    raised = false;
    for (let cls = 0, i = 0; cls < selfSymmetries.length; cls++) {
      position: for (let raw = 0; raw < raws; raw++, i++) {
        if (distances[i] !== distance) continue;
        for (let move = 0; move < moves; move++) {
          const next = classMove[cls * moves + move]!;
          const reached = rawConjugate[(rawMove[raw * moves + move]! << symmetryBits) | (next & symmetry)]!;
          if (distances[(next >> symmetryBits) * raws + reached] === distance - 1) continue position;
        }
        // No move leads one nearer, so it is farther away.
        distances[i] = distance + 1;
        raised = true;
      }
    }
  }
}
