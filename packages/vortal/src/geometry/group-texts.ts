/** A puzzle's group in words: as input for GAP and Mathematica, and as counts of its move sequences. */
import { type OrbitsDef, withoutPrime } from './orbits-def.ts';
import type { Perm } from './perm.ts';

/** Move names start with digits and hold signs, so each gets a prefix, and what is no letter or digit is replaced. */
function generatorsOf(def: OrbitsDef, identifier: (name: string) => string): [name: string, perm: Perm][] {
  return def.movenames.map((moveName, i) => {
    const [name, move] = withoutPrime(moveName, def.moveops[i]!);
    return [identifier(name.replaceAll('+', 'p').replaceAll('-', 'm')), move.toPerm()];
  });
}

export function gapText(def: OrbitsDef): string {
  const generators = generatorsOf(def, (name) => `M_${name}`);
  const identical = def.solved.identicalPieces().map((group) => `[${group.map((point) => point + 1).join(',')}]`);
  return [
    ...generators.map(([name, perm]) => `${name}:=${perm.toGap() || '()'};`),
    `Gen:=[${generators.map(([name]) => name).join(',')}];`,
    `ip:=[${identical.join(',')}];`,
    '# Size(Group(Gen));',
    '# Size(Stabilizer(Group(Gen), ip, OnTuplesSets));',
    '',
  ].join('\n');
}

export function mathematicaText(def: OrbitsDef): string {
  // An underscore would make a pattern of the name.
  const generators = generatorsOf(def, (name) => `m${name.replaceAll('_', '$')}`);
  return [
    ...generators.map(([name, perm]) => `${name}=${perm.toMathematica()};`),
    `gen={${generators.map(([name]) => name).join(',')}};`,
    '',
  ].join('\n');
}

/**
 * For each length, how many sequences there are when moves that commute are written in one order only and never
 * twice. A state is the set of moves that could still be swapped with the next one.
 */
export function logCanonicalCounts({ moveops }: OrbitsDef, log: (line: string) => void): void {
  if (moveops.length > 30) throw new Error('Canon info too big for bitmask');
  const moves = moveops.map((move, i) => ({
    bit: 1 << i,
    amounts: BigInt(move.order() - 1),
    commuting: moveops.reduce(
      (set, other, j) => (i !== j && move.mul(other).equal(other.mul(move)) ? set | (1 << j) : set),
      0,
    ),
  }));
  let counts = new Map([[0, 1n]]);
  for (let depth = 0; depth < 100; depth++) {
    log(`${depth}: canonseq ${[...counts.values()].reduce((sum, count) => sum + count, 0n)} states ${counts.size}`);
    const next = new Map<number, bigint>();
    for (const [state, count] of counts) {
      for (const { bit, amounts, commuting } of moves) {
        if (state & bit || state & commuting & (bit - 1)) continue;
        const after = (state & commuting) | bit;
        next.set(after, (next.get(after) ?? 0n) + amounts * count);
      }
    }
    counts = next;
  }
}
