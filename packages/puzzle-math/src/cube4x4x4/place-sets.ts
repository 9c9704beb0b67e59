/**
 * Sets of up to 24 places, kept as the bits of a number: the centres of one colour, say.
 *
 * A set is ranked among all sets of its size, and moved through a permutation a byte at a time.
 */
import { bitCount, Cnk } from '../permutations.ts';
import type { Permutation } from './moves.ts';

/** What 12 places add to a rank, for each number of chosen places below them. */
const rankParts = (firstPlace: number, below: number) =>
  Int32Array.from({ length: 4096 }, (_, set) => {
    let [rank, chosen] = [0, below];
    for (let place = 0; place < 12; place++) if ((set >> place) & 1) rank += Cnk[firstPlace + place]![++chosen]!;
    return rank;
  });
const sizes = Uint8Array.from({ length: 4096 }, (_, set) => bitCount(set));
const lowRanks = rankParts(0, 0);
const highRanks = Array.from({ length: 13 }, (_, below) => rankParts(12, below));

/** The rank of a set among the sets of its size: its highest places weigh most. */
export const rankOfSet = (set: number): number => {
  const low = set & 4095;
  return lowRanks[low]! + highRanks[sizes[low]!]![set >> 12]!;
};

export function setOfRank(rank: number, size: number): number {
  let [set, left, rest] = [0, size, rank];
  for (let place = 23; left > 0; place--)
    if (rest >= Cnk[place]![left]!) {
      rest -= Cnk[place]![left--]!;
      set |= 1 << place;
    }
  return set;
}

/** Where a permutation carries every set, prepared for `carry`. */
export function carrier(permutation: Permutation): Int32Array {
  const table = new Int32Array(768);
  for (let byte = 0; byte < 3; byte++)
    for (let bits = 1; bits < 256; bits++) {
      const lowest = 31 - Math.clz32(bits & -bits);
      table[byte * 256 + bits] =
        table[byte * 256 + (bits & (bits - 1))]! | (1 << permutation.indexOf(byte * 8 + lowest));
    }
  return table;
}

export const carry = (table: Int32Array, set: number): number =>
  table[set & 255]! | table[256 + ((set >> 8) & 255)]! | table[512 + (set >> 16)]!;
