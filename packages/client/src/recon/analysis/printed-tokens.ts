import type { ReconLine } from './analysis-results.ts';

/** The moves of a line, each wasted run in parentheses. */
export const printedTokens = ({ moves, wasteGroups = [] }: ReconLine): string[] =>
  moves.map((token, place) => {
    const group = wasteGroups[place];
    if (group === undefined) return token;
    return `${wasteGroups[place - 1] === group ? '' : '('}${token}${wasteGroups[place + 1] === group ? '' : ')'}`;
  });
