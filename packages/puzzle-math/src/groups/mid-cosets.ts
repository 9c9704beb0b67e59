/**
 * The coordinate of a search in a group: the cosets of a subgroup that is large enough for them to fit in a table.
 *
 * Cosets are walked by the inverses of their elements, for a move then acts on the points of a list one by one. Where
 * the subgroup is a level of the group's own chain, the few points above that level are all that need be followed.
 */

import { maskWordsFor } from './canonical-sequences.ts';
import type { ExtendedMoves } from './extended-moves.ts';
import { type Permutation, permHash, permInv, permMult } from './permutation-product.ts';
import type { SchreierSims } from './schreier-sims.ts';

/**
 * Distances to a target. With insertion there are three layers of cosets: the ordinary ones, those of a search that has
 * yet to pass the target, and those of one that has yet to pass its inverse.
 */
export interface PruningRecord {
  readonly distances: Int16Array;
  /** For each index its moves as bits: those that lead away, and those that lead no closer. */
  readonly farther: Int32Array;
  readonly noCloser: Int32Array;
  /** Where passing the target, and after that where passing its inverse, takes each coset. */
  readonly permMove: Int32Array;
  /** One more than the greatest distance. */
  readonly passes: number;
}

/** The subgroup: a chain of its own, or the elements that fix every point from this one up. */
export type MidGroup = { readonly sgsM: SchreierSims } | { readonly sgsMdepth: number };

export class MidCosets {
  readonly clen: number;
  /** At coset · glen + move. */
  readonly moveTable: Int32Array;
  /** For each coset the inverse of one of its elements, as far as it is followed. */
  private readonly idx2coset: (readonly number[])[];
  private readonly coset2idx = new Map<number | string, number>();
  private readonly midCosetHash: (inverse: readonly number[]) => number | string;

  constructor(
    sgsG: SchreierSims,
    group: MidGroup,
    private readonly moves: ExtendedMoves,
  ) {
    if ('sgsM' in group) {
      this.clen = Number(sgsG.size(true) / group.sgsM.size(true));
      this.idx2coset = [sgsG.e];
      this.midCosetHash = (inverse) => permHash(group.sgsM.minElem(permInv(inverse)));
    } else {
      const points = sgsG.keyIdx.filter((level) => level >= group.sgsMdepth);
      this.clen = points.reduce((count, level) => count * sgsG.i2t[level]!.length, 1);
      this.idx2coset = [points];
      this.midCosetHash = (inverse) => sgsG.isSubgroupMemberByKey(inverse, sgsG);
    }
    this.moveTable = this.walk();
  }

  /** The coset of perm · x, for x in a given coset; coset 0 is that of the identity. */
  indexOf(perm: Permutation, coset = 0): number | undefined {
    return this.coset2idx.get(this.midCosetHash(permMult(this.idx2coset[coset]!, permInv(perm))));
  }

  /** The target must lie in the group. */
  initPrunTable(target: Permutation, withInsertion = false): PruningRecord {
    const { clen, moveTable } = this;
    const { glen } = this.moves;
    const words = maskWordsFor(glen);
    const distances = new Int16Array(withInsertion ? 3 * clen : clen).fill(-1);
    const farther = new Int32Array(distances.length * words);
    const noCloser = new Int32Array(distances.length * words);
    const permMove = new Int32Array(withInsertion ? 2 * clen : 0);
    for (let coset = 0; withInsertion && coset < clen; coset++) {
      permMove[coset] = this.indexOf(target, coset)!;
      permMove[permMove[coset]! + clen] = coset;
    }
    distances[withInsertion ? 0 : this.indexOf(target)!] = 0;

    let passes = 0;
    for (let filled = true; filled; passes++) {
      filled = false;
      for (let index = distances.indexOf(passes); index >= 0; index = distances.indexOf(passes, index + 1)) {
        const coset = index % clen;
        for (let move = 0; move < glen; move++) {
          const next = moveTable[coset * glen + move]! + index - coset;
          if (distances[next] === -1) {
            distances[next] = passes + 1;
            filled = true;
          }
          if (distances[next]! > passes) farther[index * words + (move >> 5)]! |= 1 << (move & 31);
          if (distances[next]! >= passes) noCloser[index * words + (move >> 5)]! |= 1 << (move & 31);
        }
        if (!withInsertion || index >= clen) continue;
        // Passing the target costs no move. These indices lie ahead, so this pass still meets them.
        for (const before of [permMove[coset + clen]! + clen, permMove[coset]! + 2 * clen]) {
          if (distances[before] !== -1) continue;
          distances[before] = passes;
          filled = true;
        }
      }
    }
    return { distances, farther, noCloser, permMove, passes };
  }

  /** Numbers the cosets breadth first by the generators; their higher powers are then read off the table. */
  private walk(): Int32Array {
    const { clen, idx2coset, coset2idx } = this;
    const { genExi, genExMap, glen } = this.moves;
    const moveTable = new Int32Array(clen * glen);
    coset2idx.set(this.midCosetHash(idx2coset[0]!), 0);
    for (let coset = 0; coset < idx2coset.length; coset++) {
      if (coset >= clen) {
        console.warn('ERROR!');
        throw new Error('the middle group does not lie in the group');
      }
      for (let move = 0; move < glen; move++) {
        if (genExMap[move]![1] !== 1) continue;
        const next = permMult(idx2coset[coset]!, genExi[move]!);
        const hash = this.midCosetHash(next);
        let index = coset2idx.get(hash);
        if (index === undefined) {
          index = idx2coset.push(next) - 1;
          coset2idx.set(hash, index);
        }
        moveTable[coset * glen + move] = index;
      }
    }
    genExMap.forEach(([, power], move) => {
      for (let row = 0; power > 1 && row < moveTable.length; row += glen) {
        moveTable[row + move] = moveTable[moveTable[row + move - 1]! * glen + move - power + 1]!;
      }
    });
    return moveTable;
  }
}
