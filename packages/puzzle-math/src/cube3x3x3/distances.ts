/** A pair of coordinates: one as a class with a symmetry, the other as it is, seen under that symmetry. */
export interface PairOfCoordinates {
  /** `[class * moves + move]` is class · symmetries + symmetry. */
  classMove: Uint16Array;
  /** For each class, as bits, the symmetries that keep its smallest member. */
  selfSymmetries: readonly number[];
  /** `[raw * moves + move]` */
  rawMove: Uint16Array | Uint8Array;
  /** `[raw * symmetries + symmetry]` */
  rawConjugate: Uint16Array | Uint8Array;
  moves: number;
  symmetries: number;
}

const UNKNOWN = 255;

/**
 * Fills `distances[class * raws + raw]` with the number of moves to solved, breadth first.
 *
 * While few positions are known, each new one looks at where it leads; later the unknown ones look for a known
 * neighbour, and most find it at once.
 */
export function distancesToSolved(distances: Uint8Array, pair: PairOfCoordinates): void {
  const { classMove, selfSymmetries, rawMove, rawConjugate, moves, symmetries } = pair;
  const classes = selfSymmetries.length;
  const raws = distances.length / classes;

  // Row (move, symmetry) of `led` leads each raw value through the move and then under the symmetry.
  const led = new Uint16Array(moves * symmetries * raws);
  for (let move = 0; move < moves; move++) {
    for (let s = 0; s < symmetries; s++) {
      const row = (move * symmetries + s) * raws;
      for (let raw = 0; raw < raws; raw++)
        led[row + raw] = rawConjugate[rawMove[raw * moves + move]! * symmetries + s]!;
    }
  }

  distances.fill(UNKNOWN);
  distances[0] = 0;
  const rows = new Int32Array(moves);
  const bases = new Int32Array(moves);
  let unknown = distances.length - 1;
  for (let depth = 0, fresh = 1; fresh > 0 && unknown > 0; depth++) {
    const backward = fresh * 4 > unknown;
    fresh = 0;
    for (let cls = 0; cls < classes; cls++) {
      for (let move = 0; move < moves; move++) {
        const next = classMove[cls * moves + move]!;
        rows[move] = (move * symmetries + (next % symmetries)) * raws;
        bases[move] = Math.floor(next / symmetries) * raws;
      }
      const base = cls * raws;
      if (backward) {
        for (let raw = 0; raw < raws; raw++) {
          if (distances[base + raw] !== UNKNOWN) continue;
          for (let move = 0; move < moves; move++) {
            if (distances[bases[move]! + led[rows[move]! + raw]!] === depth) {
              distances[base + raw] = depth + 1;
              fresh++;
              break;
            }
          }
        }
        continue;
      }
      for (let raw = 0; raw < raws; raw++) {
        if (distances[base + raw] !== depth) continue;
        for (let move = 0; move < moves; move++) {
          const reached = led[rows[move]! + raw]!;
          const to = bases[move]!;
          if (distances[to + reached] !== UNKNOWN) continue;
          distances[to + reached] = depth + 1;
          fresh++;
          // A class that a symmetry maps onto itself holds the same position more than once.
          for (let self = selfSymmetries[to / raws]! >> 1, s = 1; self > 0; self >>= 1, s++) {
            if (!(self & 1)) continue;
            const same = to + rawConjugate[reached * symmetries + s]!;
            if (distances[same] !== UNKNOWN) continue;
            distances[same] = depth + 1;
            fresh++;
          }
        }
      }
    }
    unknown -= fresh;
  }
}
