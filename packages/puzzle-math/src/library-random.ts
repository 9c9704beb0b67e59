/**
 * The scramble library's one source of chance.
 *
 * A seed text must give the same scramble on every device and in every later release. Hence an own generator
 * (ISAAC, with 32-bit words) in place of the platform's, and a fixed number of draws for each operation.
 */

const words = 256;

/** The ISAAC generator as published. Results of a block are handed out from the last to the first. */
export class Isaac {
  private m = new Int32Array(words);
  private r = new Int32Array(words);
  private a = 0;
  private b = 0;
  private c = 0;
  /** Results of the block not yet handed out. */
  private g = 0;

  reset(): void {
    this.m.fill(0);
    this.r.fill(0);
    this.a = this.b = this.c = this.g = 0;
  }

  seed(s: number | readonly number[]): void {
    this.reset();
    const { m, r } = this;
    const seeds = typeof s === 'number' ? [s] : s;
    for (let k = 0; k < seeds.length; k++) r[k & 255]! += seeds[k] || 0;
    const mixed = new Int32Array(8).fill(0x9e3779b9);
    for (let i = 0; i < 4; i++) mix(mixed);
    for (const source of [r, m]) {
      for (let i = 0; i < words; i += 8) {
        for (let j = 0; j < 8; j++) mixed[j]! += source[i + j]!;
        mix(mixed);
        m.set(mixed, i);
      }
    }
    this.prng();
    this.g = words;
  }

  /** Runs `n` generation steps, each filling the whole block of results. */
  prng(n = 1): void {
    const { m, r } = this;
    let { a, b, c } = this;
    for (let step = Math.abs(Math.floor(n)); step > 0; step--) {
      c = (c + 1) | 0;
      b = (b + c) | 0;
      for (let i = 0; i < words; i++) {
        const phase = i & 3;
        a ^= phase === 0 ? a << 13 : phase === 1 ? a >>> 6 : phase === 2 ? a << 2 : a >>> 16;
        a = (m[(i + 128) & 255]! + a) | 0;
        const x = m[i]!;
        const y = (m[(x >>> 2) & 255]! + a + b) | 0;
        m[i] = y;
        b = (m[(y >>> 10) & 255]! + x) | 0;
        r[i] = b;
      }
    }
    this.a = a;
    this.b = b;
    this.c = c;
  }

  /** The next 32-bit result. */
  rand(): number {
    if (this.g === 0) {
      this.prng();
      this.g = words;
    }
    this.g -= 1;
    return this.r[this.g]!;
  }

  /** A fraction in [0, 1) with 53 random bits. */
  random(): number {
    const high = this.rand() >>> 5;
    const low = this.rand() >>> 6;
    return (high * 0x4000000 + low) / 0x20000000000000;
  }

  /** A snapshot of the present state; a given snapshot is then taken over. */
  internals(state?: IsaacState): IsaacState {
    const snapshot = { a: this.a, b: this.b, c: this.c, m: this.m.slice(), r: this.r.slice(), g: this.g };
    if (state) {
      this.m = state.m.slice();
      this.r = state.r.slice();
      this.a = state.a;
      this.b = state.b;
      this.c = state.c;
      this.g = state.g;
    }
    return snapshot;
  }
}

export interface IsaacState {
  a: number;
  b: number;
  c: number;
  m: Int32Array;
  r: Int32Array;
  g: number;
}

/** How far each step of the mixing shifts; even steps to the left, odd ones to the right. */
const mixShifts = [11, 2, 8, 16, 10, 4, 8, 9] as const;

function mix(v: Int32Array): void {
  for (let i = 0; i < 8; i++) {
    const next = v[(i + 1) & 7]!;
    v[i]! ^= i & 1 ? next >>> mixShifts[i]! : next << mixShifts[i]!;
    v[(i + 3) & 7]! += v[i]!;
    v[(i + 1) & 7]! += v[(i + 2) & 7]!;
  }
}

/** One random source for each instance of the library; its operations may be taken off the object. */
export interface RandomSource {
  /** A fraction in [0, 1). */
  random(): number;
  /** A whole number 0..n−1. */
  rn(n: number): number;
  rndEl<T>(list: ArrayLike<T>): T;
  /** True with this probability. */
  rndHit(prob: number): boolean;
  /** An index, as likely as its weight says; one draw for each weight but 0. */
  rndProb(weights: readonly number[]): number;
  rndPerm(n: number, isEven?: boolean): number[];
  /** The draws made since the seeding, and the seed text. */
  getSeed(): [rndCnt: number, seedStr: string];
  /** Puts the source at draw number `cnt` of the sequence of `text`; an empty text keeps the present sequence. */
  setSeed(cnt: number, text: string): void;
}

/** A source that starts unpredictably, until `setSeed` fixes its sequence. */
export function createRandomSource(): RandomSource {
  const isaac = new Isaac();
  let rndCnt = 0;
  let seedStr = '';

  const random = () => {
    rndCnt++;
    return isaac.random();
  };
  const rn = (n: number) => (random() * n) | 0;

  const setSeed = (cnt: number, text: string) => {
    if (text && (text !== seedStr || rndCnt > cnt)) {
      isaac.seed(Array.from({ length: text.length }, (_, i) => text.charCodeAt(i)));
      rndCnt = 0;
      seedStr = text;
    }
    while (rndCnt < cnt) random();
  };
  setSeed(words, unpredictableText());

  return {
    random,
    rn,
    rndEl: (list) => list[Math.floor(random() * list.length)]!,
    rndHit: (prob) => random() < prob,
    rndProb(weights) {
      let sum = 0;
      let pick = 0;
      for (let i = 0; i < weights.length; i++) {
        const weight = weights[i]!;
        if (weight === 0) continue;
        if (random() < weight / (sum + weight)) pick = i;
        sum += weight;
      }
      return pick;
    },
    rndPerm(n, isEven = false) {
      const perm = Array.from({ length: n }, (_, i) => i);
      let odd = false;
      const swap = (i: number, j: number) => {
        const item = perm[i]!;
        perm[i] = perm[j]!;
        perm[j] = item;
      };
      for (let i = 0; i < n - 1; i++) {
        const k = rn(n - i);
        swap(i, i + k);
        if (k !== 0) odd = !odd;
      }
      if (isEven && odd) swap(0, 1);
      return perm;
    },
    getSeed: () => [rndCnt, seedStr],
    setSeed,
  };
}

function unpredictableText(): string {
  if (!globalThis.crypto?.getRandomValues) return String(Date.now());
  return String.fromCharCode(...crypto.getRandomValues(new Uint16Array(words)));
}
