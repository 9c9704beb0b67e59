const words = new Uint32Array(256);
let next = words.length;

function word(): number {
  if (next === words.length) {
    crypto.getRandomValues(words);
    next = 0;
  }
  const value = words[next]!;
  words[next++] = 0;
  return value;
}

const values = 2 ** 53;

/** A whole number from 0 to below `bound` (1 to 2^53), each as likely, from the platform's secure source. */
export function randomBelow(bound: number): number {
  if (!Number.isInteger(bound) || bound < 1 || bound > values) throw new Error(`invalid random bound: ${bound}`);
  const even = values - (values % bound);
  let value: number;
  do value = (word() >>> 11) * 2 ** 32 + word();
  while (value >= even);
  return value % bound;
}

export const randomChoice = <T>(list: readonly T[]): T => list[randomBelow(list.length)]!;
