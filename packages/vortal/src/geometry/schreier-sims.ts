/**
 * The order of a permutation group, by the method of Schreier and Sims.
 *
 * Level k holds the subgroup that leaves every point above k alone, as one representative for each place to which it
 * can send k. The order is the product of the numbers of representatives.
 */
import { Perm } from './perm.ts';

/** A product, kept as its prime factors. */
export class FactorCounter {
  readonly mult = new Map<number, number>();

  multiply(factor: number): void {
    let rest = factor;
    for (let divisor = 2; divisor * divisor <= rest; divisor++) {
      for (; rest % divisor === 0; rest /= divisor) this.#count(divisor);
    }
    if (rest > 1) this.#count(rest);
  }

  #count(prime: number): void {
    this.mult.set(prime, (this.mult.get(prime) ?? 0) + 1);
  }

  toString(): string {
    const primes = [...this.mult].sort(([a], [b]) => a - b);
    return primes.map(([prime, times]) => (times > 1 ? `${prime}^${times}` : prime)).join('*');
  }
}

/** An element, and of how many generators it was multiplied. */
interface Word {
  readonly perm: Perm;
  readonly length: number;
}

interface Level {
  /** By the image of the level's point. */
  readonly representatives: ((Word & { readonly inverse: Perm }) | undefined)[];
  readonly generators: Word[];
}

const product = (a: Word, b: Word): Word => ({ perm: a.perm.mul(b.perm), length: a.length + b.length });

class StabiliserChain {
  readonly levels: readonly Level[];

  constructor(points: number) {
    const identity = Perm.identity(points);
    this.levels = identity.p.map((k) => ({
      representatives: identity.p.map((j) => (j === k ? { perm: identity, inverse: identity, length: 0 } : undefined)),
      generators: [],
    }));
  }

  #contains(perm: Perm): boolean {
    const rest = [...perm.p];
    for (let k = rest.length - 1; k >= 0; k--) {
      if (rest[k] === k) continue;
      const inverse = this.levels[k]!.representatives[rest[k]!]?.inverse.p;
      if (!inverse) return false;
      for (let point = 0; point <= k; point++) rest[point] = inverse[rest[point]!]!;
    }
    return true;
  }

  addGenerator(k: number, generator: Word): void {
    const { representatives, generators } = this.levels[k]!;
    generators.push(generator);
    for (const representative of representatives)
      if (representative) this.#extend(k, product(representative, generator));
  }

  #extend(k: number, word: Word): void {
    const { representatives, generators } = this.levels[k]!;
    const image = word.perm.p[k]!;
    const known = representatives[image];
    if (known) {
      const perm = word.perm.mul(known.inverse);
      if (!this.#contains(perm)) this.addGenerator(k - 1, { perm, length: word.length + known.length });
    } else {
      representatives[image] = { ...word, inverse: word.perm.inv() };
      for (const generator of generators) this.#extend(k, product(word, generator));
    }
  }
}

/** `log` is told after each generator how large the group and its tables have become. */
export function schreierSims(generators: readonly Perm[], log: (line: string) => void): bigint {
  const points = generators[0]?.n ?? 0;
  const chain = new StabiliserChain(points);
  let order = 1n;
  let notIdentity = 0;
  generators.forEach((perm, index) => {
    if (points > 0) chain.addGenerator(points - 1, { perm, length: 1 });
    const factors = new FactorCounter();
    let generatorCount = 0;
    let meanLength = 0;
    order = 1n;
    for (const level of chain.levels) {
      const words = level.representatives.filter((word) => word !== undefined);
      order *= BigInt(words.length);
      factors.multiply(words.length);
      generatorCount += level.generators.length;
      meanLength += words.reduce((sum, word) => sum + word.length, 0) / words.length;
      notIdentity += words.length - 1;
    }
    log(`${index}: sz ${order} T ${generatorCount} sol ${meanLength} none ${notIdentity} mults ${factors}`);
  });
  return order;
}
