/** The last-layer cases of the 4x4x4. Edges stand in the order UF UL UB UR, corners URF UFL ULB UBR. */

import type { Arrow } from '../pictures/case-pictures.ts';

/**
 * One row of ppll_map, whose pieces change places only: the scrambler spreads the row, then sets
 * eo and co to zeros itself. In a row with parity just one of ep and cp is an odd permutation,
 * which a 3x3x3 cannot reach; EPLL-Opp swaps two edges and no corners. Elsewhere both are even or
 * both odd, as in PLL-T with a swap in each.
 */
interface PermutationCase {
  /**
   * Goes into the picture as its third item, after the letters and arrows; the state drawn does
   * not depend on it.
   */
  readonly name: string;
  /**
   * Entry i names the edge that stands in slot i, not where edge i goes: in EPLL-O+ slot UF holds
   * edge 1, UL. Both wings travel together, because with eo at 0 an edge e is written as wing e in
   * the slot and as e + 12 twelve slots on. The numbers 0 to 3 occur once each, or a wing would be
   * doubled and another lost.
   */
  readonly ep: readonly number[];
  /**
   * Read like ep, from slot to piece. Corners and edges are numbered the same way round, so
   * get444LLScramble can shift both lists alike. In PLL-Aa, with side 1 and turn 0, slot 0 takes
   * entry 1, and its piece 2 becomes (2 + 4 - 1) % 4 = 1.
   */
  readonly cp: readonly number[];
  /**
   * How many different states the case gives from the four sides, turns of U aside: EPLL-O+ looks
   * alike from all four and has 1, EPLL-Opp repeats after a half turn and has 2. The parity rows
   * add up to 72 and the others to 71, as the solved layer is no case.
   */
  readonly weight: number;
  /** The side stickers and the arrows, as on a 3x3x3. */
  readonly sides: string;
  /**
   * Pairs of places on a 3x3 grid, counted row by row from the back left: 1 is UB, 3 UL, 5 UR and
   * 7 UF, which pointOf turns into [1.5, 3]. An arrow leads from where a piece stands to where it
   * belongs; in PLL-Ua slot UL holds the UF edge, hence [3, 7]. The view may differ from that of
   * ep and cp: PLL-Aa cycles places 8, 6 and 0 there, but its arrows join 0, 2 and 6.
   */
  readonly arrows: readonly Arrow[];
}

/** First the 22 cases with parity, then those that a 3x3x3 has too. */
// biome-ignore format: one case a line
export const ppll_map: readonly PermutationCase[] = [
  { name: 'EPLL-Opp', ep: [2, 1, 0, 3], cp: [0, 1, 2, 3], weight: 2, sides: 'BFBRRRFBFLLL', arrows: [[7, 1], [1, 7]] },
  { name: 'EPLL-Adj', ep: [0, 1, 3, 2], cp: [0, 1, 2, 3], weight: 4, sides: 'LBLBLBRRRFFF', arrows: [[7, 5], [5, 7]] },
  { name: 'EPLL-O-', ep: [3, 0, 1, 2], cp: [0, 1, 2, 3], weight: 1, sides: 'BRBRFRFLFLBL', arrows: [[1, 3], [3, 7], [7, 5], [5, 1]] },
  { name: 'EPLL-O+', ep: [1, 2, 3, 0], cp: [0, 1, 2, 3], weight: 1, sides: 'BLBRBRFRFLFL', arrows: [[1, 5], [5, 7], [7, 3], [3, 1]] },
  { name: 'EPLL-W', ep: [2, 3, 1, 0], cp: [0, 1, 2, 3], weight: 4, sides: 'BRBRLRFBFLFL', arrows: [] },
  { name: 'CPLL-pN', ep: [0, 1, 2, 3], cp: [2, 1, 0, 3], weight: 2, sides: 'LLRFBBRRLBFF', arrows: [[0, 8], [8, 0]] },
  { name: 'CPLL-pJ', ep: [0, 1, 2, 3], cp: [3, 1, 2, 0], weight: 4, sides: 'RRFLFRFLLBBB', arrows: [[2, 8], [8, 2]] },
  { name: 'CPLL-M', ep: [2, 3, 0, 1], cp: [3, 1, 2, 0], weight: 4, sides: 'RLFLBRFRLBFB', arrows: [] },
  { name: 'Diag-Sa', ep: [1, 2, 0, 3], cp: [2, 1, 0, 3], weight: 4, sides: 'LRRFLBRBLBFF', arrows: [] },
  { name: 'Diag-Sb', ep: [3, 1, 0, 2], cp: [0, 3, 2, 1], weight: 4, sides: 'FFBRBLBRFLLR', arrows: [] },
  { name: 'Diag-Q', ep: [0, 3, 2, 1], cp: [3, 2, 1, 0], weight: 1, sides: 'RFLBRFLBRFLB', arrows: [] },
  { name: 'Diag-X', ep: [2, 1, 0, 3], cp: [3, 2, 1, 0], weight: 1, sides: 'RBLBLFLFRFRB', arrows: [] },
  { name: 'Adj-Ka', ep: [1, 0, 3, 2], cp: [0, 2, 1, 3], weight: 4, sides: 'RRLBBRFLFLFB', arrows: [] },
  { name: 'Adj-Kb', ep: [3, 2, 1, 0], cp: [0, 2, 1, 3], weight: 4, sides: 'RLLBFRFRFLBB', arrows: [] },
  { name: 'Adj-Pa', ep: [3, 1, 0, 2], cp: [3, 1, 2, 0], weight: 4, sides: 'BRRFFBRBFLLL', arrows: [] },
  { name: 'Adj-Pb', ep: [2, 1, 3, 0], cp: [3, 1, 2, 0], weight: 4, sides: 'FBLBFFLLBRRR', arrows: [] },
  { name: 'Adj-Ba', ep: [0, 1, 3, 2], cp: [0, 2, 3, 1], weight: 4, sides: 'BRRFLBRFFLBL', arrows: [] },
  { name: 'Adj-Bb', ep: [0, 2, 1, 3], cp: [3, 1, 0, 2], weight: 4, sides: 'RRFLBRFFLBLB', arrows: [] },
  { name: 'Adj-Ca', ep: [0, 3, 1, 2], cp: [1, 0, 2, 3], weight: 4, sides: 'BLFLRBRFRFBL', arrows: [] },
  { name: 'Adj-Cb', ep: [0, 2, 3, 1], cp: [1, 0, 2, 3], weight: 4, sides: 'FRBRBFLFLBLR', arrows: [] },
  { name: 'Adj-Da', ep: [2, 0, 1, 3], cp: [0, 1, 3, 2], weight: 4, sides: 'BFBRRFLLRFBL', arrows: [] },
  { name: 'Adj-Db', ep: [2, 1, 3, 0], cp: [0, 1, 3, 2], weight: 4, sides: 'LRLBLRFBBRFF', arrows: [] },
  { name: 'PLL-H', ep: [2, 3, 0, 1], cp: [0, 1, 2, 3], weight: 1, sides: 'BFBRLRFBFLRL', arrows: [[1, 7], [3, 5]] },
  { name: 'PLL-Ua', ep: [3, 0, 2, 1], cp: [0, 1, 2, 3], weight: 4, sides: 'BRBRLRFFFLBL', arrows: [[3, 7], [7, 5], [5, 3]] },
  { name: 'PLL-Ub', ep: [1, 3, 2, 0], cp: [0, 1, 2, 3], weight: 4, sides: 'BLBRBRFFFLRL', arrows: [[3, 5], [5, 7], [7, 3]] },
  { name: 'PLL-Z', ep: [3, 2, 1, 0], cp: [0, 1, 2, 3], weight: 2, sides: 'LFLBRBRBRFLF', arrows: [[1, 5], [3, 7]] },
  { name: 'PLL-Aa', ep: [0, 1, 2, 3], cp: [1, 2, 0, 3], weight: 4, sides: 'LBBRRLBFRFLF', arrows: [[0, 2], [2, 6], [6, 0]] },
  { name: 'PLL-Ab', ep: [0, 1, 2, 3], cp: [2, 0, 1, 3], weight: 4, sides: 'RBFLRRFFLBLB', arrows: [[0, 6], [6, 8], [8, 0]] },
  { name: 'PLL-E', ep: [0, 1, 2, 3], cp: [1, 0, 3, 2], weight: 2, sides: 'LBRFRBRFLBLF', arrows: [[0, 6], [2, 8]] },
  { name: 'PLL-F', ep: [0, 3, 2, 1], cp: [1, 0, 2, 3], weight: 4, sides: 'BFRFRBRBFLLL', arrows: [[1, 7], [2, 8]] },
  { name: 'PLL-Ga', ep: [2, 0, 1, 3], cp: [1, 2, 0, 3], weight: 4, sides: 'BRRFLBRBFLFL', arrows: [] },
  { name: 'PLL-Gb', ep: [1, 2, 0, 3], cp: [2, 0, 1, 3], weight: 4, sides: 'BFRFBBRLFLRL', arrows: [] },
  { name: 'PLL-Gc', ep: [1, 3, 2, 0], cp: [2, 0, 1, 3], weight: 4, sides: 'BFRFLBRRFLBL', arrows: [] },
  { name: 'PLL-Gd', ep: [3, 0, 2, 1], cp: [1, 2, 0, 3], weight: 4, sides: 'BLRFFBRBFLRL', arrows: [] },
  { name: 'PLL-Ja', ep: [3, 1, 2, 0], cp: [1, 0, 2, 3], weight: 4, sides: 'BBRFFBRRFLLL', arrows: [[1, 5], [2, 8]] },
  { name: 'PLL-Jb', ep: [1, 0, 2, 3], cp: [1, 0, 2, 3], weight: 4, sides: 'LBBRLLBRRFFF', arrows: [[2, 8], [5, 7]] },
  { name: 'PLL-Na', ep: [2, 1, 0, 3], cp: [2, 1, 0, 3], weight: 1, sides: 'FBBRLLBFFLRR', arrows: [[2, 6], [3, 5]] },
  { name: 'PLL-Nb', ep: [0, 3, 2, 1], cp: [2, 1, 0, 3], weight: 1, sides: 'BBFLLRFFBRRL', arrows: [[0, 8], [3, 5]] },
  { name: 'PLL-Ra', ep: [0, 1, 3, 2], cp: [1, 0, 2, 3], weight: 4, sides: 'LLBRBLBFRFRF', arrows: [[1, 3], [2, 8]] },
  { name: 'PLL-Rb', ep: [0, 2, 1, 3], cp: [1, 0, 2, 3], weight: 4, sides: 'RBFLFRFLLBRB', arrows: [[2, 8], [3, 7]] },
  { name: 'PLL-T', ep: [2, 1, 0, 3], cp: [1, 0, 2, 3], weight: 4, sides: 'BBRFLBRFFLRL', arrows: [[2, 8], [3, 5]] },
  { name: 'PLL-V', ep: [1, 0, 2, 3], cp: [2, 1, 0, 3], weight: 4, sides: 'BBFLFRFRBRLL', arrows: [[0, 8], [1, 5]] },
  { name: 'PLL-Y', ep: [3, 1, 2, 0], cp: [2, 1, 0, 3], weight: 4, sides: 'BBFLRRFLBRFL', arrows: [[0, 8], [1, 3]] },
];

/** A pattern of twists, and the edges that tell its cases apart. */
const cornerPatterns = [
  ['S', [2, 0, 2, 2], 'FRBL'],
  ['A', [0, 1, 1, 1], 'FRBL'],
  ['T', [0, 0, 1, 2], 'FRBL'],
  ['L', [0, 1, 0, 2], 'FRBL'],
  ['U', [0, 0, 2, 1], 'FRBL'],
  ['Pi', [2, 2, 1, 1], 'FRBL'],
  ['H', [2, 1, 2, 1], 'FR'],
  ['O', [0, 0, 0, 0], 'F'],
] as const;

/** Three edges are oriented, or one; the name ends with the edge that is unlike the others. */
export const poll_map = ['3E', '1E'].flatMap((group) =>
  cornerPatterns.flatMap(([pattern, co, labels]) =>
    [...labels].map((label) => ({
      name: `${group}-${pattern}-${label}`,
      weight: 4,
      co,
      eo: [...'FLBR'].map((edge) => Number((edge === label) === (group === '3E'))),
    })),
  ),
);
