/** Many turns of a cube at once, over flat arrays. The compiled kernel does the same, and must give the same bytes. */

/** For each piece, by its instance: where it is, from the middle, and which of the 24 orientations it has. */
export interface Placement {
  readonly vecX: Float32Array;
  readonly vecY: Float32Array;
  readonly vecZ: Float32Array;
  readonly rotIdx: Uint8Array;
}

/** The placement and `occupants` are changed in place. */
export interface RotationJob extends Placement {
  readonly order: number;
  /** Pairs of a turn's code (axis × 4 + quarter turns) and its layer's key (axis × order + layer). */
  readonly rotatesDesc: Uint32Array;
  /** The cells of all layers; those of one lie from `offsets[key]` to `offsets[key + 1]`. */
  readonly flat: Int32Array;
  readonly offsets: Uint32Array;
  /** For each cell, its piece's instance plus one. */
  readonly occupants: Int32Array;
  readonly compose: Uint8Array;
}

export function applyRotationsInScript(job: RotationJob): Placement {
  const { order, rotatesDesc, flat, offsets, occupants, compose, vecX, vecY, vecZ, rotIdx } = job;
  const vectors = [vecX, vecY, vecZ];
  const middle = (order - 1) / 2;
  const scratch = new Int32Array(order * order);
  for (let at = 0; at < rotatesDesc.length; at += 2) {
    const code = rotatesDesc[at]!;
    const key = rotatesDesc[at + 1]!;
    const first = offsets[key]!;
    const count = offsets[key + 1]! - first;
    // The whole layer is read before any of it is written: its pieces move into each other's cells.
    for (let i = 0; i < count; i++) scratch[i] = occupants[flat[first + i]!]! - 1;

    // A quarter turn takes (a, b) to (b, -a), where a and b are the two axes after the layer's own.
    const alongA = vectors[((code >> 2) + 1) % 3]!;
    const alongB = vectors[((code >> 2) + 2) % 3]!;
    const quarters = code & 3;
    for (let i = 0; i < count; i++) {
      const piece = scratch[i]!;
      const a = alongA[piece]!;
      const b = alongB[piece]!;
      alongA[piece] = quarters === 1 ? b : quarters === 2 ? -a : -b;
      alongB[piece] = quarters === 1 ? -a : quarters === 2 ? -b : a;
      occupants[((vecZ[piece]! + middle) * order + vecY[piece]! + middle) * order + vecX[piece]! + middle] = piece + 1;
      rotIdx[piece] = compose[rotIdx[piece]! * 12 + code]!;
    }
  }
  return { vecX, vecY, vecZ, rotIdx };
}
