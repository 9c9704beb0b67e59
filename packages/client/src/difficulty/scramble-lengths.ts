/** How long a scramble or a solution is, counted as its event counts. */

const tokensOf = (text: string): string[] => text.match(/\S+/g) ?? [];

function countMoves(event: string, scramble: string): number[] {
  if (event === '333mbf' || event === '333mbo') return scramble.split('\n').map((line) => tokensOf(line).length);
  if (event === 'minx') return [scramble.match(/[RD](\+\+|--)|U'?/g)?.length ?? 0];
  if (event !== 'sq1') return [tokensOf(scramble).length];
  const turns = scramble.match(/\(\s*[+-]?\d+\s*,\s*[+-]?\d+\s*\)/g);
  return turns ? [turns.length + scramble.split('/').length - 1] : [];
}

/** One length for each cube that the text scrambles; by WCA event id. */
export const scrambleLengths = (event: string, scramble: string): number[] =>
  countMoves(event, scramble).filter((length) => length > 0);

/** In quarter turns; turning the whole cube is free. */
export const countQtm = (moves: string): number =>
  tokensOf(moves)
    .filter((token) => !/^[xyz][2']?$/.test(token))
    .reduce((sum, token) => sum + (token.endsWith('2') ? 2 : 1), 0);
