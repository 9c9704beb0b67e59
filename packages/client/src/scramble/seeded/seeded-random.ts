/**
 * The chance behind a seeded scramble: a seed text and a number fix every draw.
 *
 * People compare times on these scrambles across devices and releases, so neither this source nor the order in which
 * the generators of this folder draw from it may ever change.
 */

/** A fraction in [0, 1) at each call. */
export type Random = () => number;

const FNV_PRIME = 0x01000193;

/** Over UTF-16 units, each taken whole. */
export function fnv1a32(text: string): number {
  let hash = 0x811c9dc5;
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), FNV_PRIME);
  return hash >>> 0;
}

/** Xorshift, which would never leave a state of 0. */
export function seededRandomSource(seed: string, index: number): Random {
  let state = fnv1a32(seed) ^ Math.imul(fnv1a32(`#${index}`), FNV_PRIME) || 1;
  return () => {
    state ^= state << 13;
    state ^= state >>> 17;
    state ^= state << 5;
    return (state >>> 0) / 2 ** 32;
  };
}

export const drawBelow = (count: number, random: Random): number => Math.floor(random() * count);

export const drawFrom = <Item>(items: ArrayLike<Item>, random: Random): Item => items[drawBelow(items.length, random)]!;
