const primes = /[\u2018\u2019\u02BC\u2032\u00B4\u0060\uFF07]/g;
const fixedBlanks = /[\u00A0\u202F\u3000]/g;

/**
 * A scramble in the characters that every reader of moves knows. Word processors, web pages and some keyboards write
 * other signs for a prime, and blanks that are not to break.
 */
export const normalizeScrambleText = (text: string): string =>
  text.replace(primes, "'").replace(fixedBlanks, ' ').trim();
