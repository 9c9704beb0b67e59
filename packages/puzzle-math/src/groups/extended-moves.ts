/** The moves of a search in a group: every power of every generator, and the orders in which they may be made. */

import { CanonSeqGen } from './canonical-sequences.ts';
import { identityPerm, type Permutation, permHash, permInv, permMult } from './permutation-product.ts';

export interface ExtendedMoves {
  /** The powers of one generator stand together, in rising order. */
  readonly genEx: readonly Permutation[];
  readonly genExi: readonly Permutation[];
  readonly genExMap: readonly (readonly [generator: number, power: number, inverse: number])[];
  readonly glen: number;
  readonly canon: CanonSeqGen;
  /** Allows the sequences that undo those of `canon`. */
  readonly canoni: CanonSeqGen;
}

export function extendMoves(generators: readonly Permutation[]): ExtendedMoves {
  const genEx: Permutation[] = [];
  const origins: [generator: number, power: number][] = [];
  const indexOf = new Map([[permHash(identityPerm(generators[0]!.length)), -1]]);
  generators.forEach((generator, i) => {
    for (let move = generator, power = 1; !indexOf.has(permHash(move)); move = permMult(generator, move), power++) {
      indexOf.set(permHash(move), genEx.push(move) - 1);
      origins.push([i, power]);
    }
  });
  const genExi = genEx.map(permInv);
  const genExMap = origins.map(([generator, power], move) => {
    const inverse = indexOf.get(permHash(genExi[move]!));
    if (inverse === undefined) throw new Error(`the powers of generator ${generator} overlap those of an earlier one`);
    return [generator, power, inverse] as const;
  });

  const canon = new CanonSeqGen(genEx);
  canon.initTrie(2);
  const canoni = new CanonSeqGen(genEx);
  for (const skipped of canon.skipSeqs) canoni.addSkipSeq(skipped.map((move) => genExMap[move]![2]).reverse());
  canoni.refillNext();
  return { genEx, genExi, genExMap, glen: genEx.length, canon, canoni };
}
