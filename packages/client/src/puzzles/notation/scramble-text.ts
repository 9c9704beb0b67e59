const primes = /[\u2018\u2019\u02BC\u2032\u00B4\u0060]/g;
const otherBlanks = /[^\S\r\n]/g;
/** Word processors make one dash of the two signs in "R--". */
const doubleMinuses = /(?<=\b[RD])[\u2013\u2014]+(?!\S)/gi;
/** A dash that stands alone parts words. */
const minuses = /(?<=\S)[\u2010-\u2015\u2212]|[\u2010-\u2015\u2212](?=\d)/g;

/**
 * A scramble in the characters that every reader of moves knows. Word processors, web pages and some keyboards write
 * other signs for a prime, a minus or a bracket, and other blanks. NFKC makes full-width signs plain.
 */
export const normalizeScrambleText = (text: string): string =>
  text
    .replace(primes, "'")
    .normalize('NFKC')
    .replace(otherBlanks, ' ')
    .replace(doubleMinuses, '--')
    .replace(minuses, '-')
    .trim();
