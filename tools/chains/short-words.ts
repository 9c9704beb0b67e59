/**
 * Finds a stabiliser chain whose members are short sequences of turns.
 *
 * Sequences are sifted through the table: one that takes a level's point to a new place, or there in fewer turns, is
 * stored; divided by the stored one it leaves that point alone, and goes on to the next level. Short sequences and
 * their commutators fill the table, products and conjugates of what is stored then shorten it. Nothing is random.
 */

export interface Turn {
  readonly face: string;
  /** From 1 to below the order. */
  readonly amount: number;
  readonly order: number;
}

/** A sequence of turns, and where it takes each point. */
export interface Word {
  readonly turns: readonly Turn[];
  readonly images: Uint8Array;
}

export function product(a: Word, b: Word): Word {
  const turns = [...a.turns];
  for (const turn of b.turns) {
    const amount = (turn.amount + (turns.at(-1)?.face === turn.face ? turns.pop()!.amount : 0)) % turn.order;
    if (amount !== 0) turns.push(amount === turn.amount ? turn : { ...turn, amount });
  }
  const images = new Uint8Array(a.images.length);
  for (let point = 0; point < images.length; point++) images[point] = b.images[a.images[point]!]!;
  return { turns, images };
}

function inverse({ turns, images }: Word): Word {
  const back = new Uint8Array(images.length);
  for (let point = 0; point < back.length; point++) back[images[point]!] = point;
  return { turns: turns.map((turn) => ({ ...turn, amount: turn.order - turn.amount })).reverse(), images: back };
}

/** How many of the shortest sequences are tried, and how often the table is then gone through. */
const SEEDS = 30_000;
const ROUNDS = 4;
/** Longer sequences are not followed. */
const MAX_TURNS = 30;

/** For each point of the base, a sequence to every place that it can reach while the earlier ones stay. */
export function shortWords(moves: readonly Word[], base: readonly number[]): Word[][] {
  const identity: Word = { turns: [], images: moves[0]!.images.map((_, point) => point) };
  const levels = base.map((point) => new Map([[point, { word: identity, undo: identity }]]));

  function sift(offered: Word): void {
    let word = offered;
    for (let level = 0; level < base.length && word.turns.length <= MAX_TURNS; level++) {
      const place = word.images[base[level]!]!;
      const known = levels[level]!.get(place);
      if (!known || word.turns.length < known.word.turns.length) {
        const undo = inverse(word);
        levels[level]!.set(place, { word, undo });
        sift(undo);
      }
      if (!known) return;
      if (known.word !== identity) word = product(word, known.undo);
    }
  }

  const seeds = [identity];
  for (let i = 0; seeds.length < SEEDS; i++) {
    const last = seeds[i]!.turns.at(-1)?.face;
    for (const move of moves) if (move.turns[0]!.face !== last) seeds.push(product(seeds[i]!, move));
  }
  for (const seed of seeds) sift(seed);
  for (const seed of seeds.slice(0, (10 * SEEDS) / moves.length)) {
    for (const move of moves) sift(product(product(seed, move), inverse(product(move, seed))));
  }

  const stored = () => levels.map((level) => [...level.values()].map(({ word }) => word));
  for (let round = 0; round < ROUNDS; round++) {
    const table = stored();
    for (const [level, words] of table.entries()) {
      const partners = table.slice(level, level + 8).flat();
      for (const word of words) {
        for (const move of moves) sift(product(product(move, word), inverse(move)));
        for (const partner of partners) sift(product(partner, word));
      }
    }
  }
  return stored();
}

/** The whole group that the last levels make, each member as the shortest product of them that is found. */
export function wholeGroup(generators: readonly Word[]): Word[] {
  const members = new Map(generators.map((word) => [word.images.join(), word]));
  for (let hasChanged = true; hasChanged; ) {
    hasChanged = false;
    for (const member of members.values()) {
      for (const generator of generators) {
        const word = product(member, generator);
        const key = word.images.join();
        if (word.turns.length >= (members.get(key)?.turns.length ?? Number.POSITIVE_INFINITY)) continue;
        members.set(key, word);
        hasChanged = true;
      }
    }
  }
  return [...members.values()];
}
