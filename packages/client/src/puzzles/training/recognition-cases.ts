/** The OLL and PLL cases with the further algorithms that an analysis offers beside what the solver did. */
import { OLL_CASES, PLL_CASES } from './oll-pll-cases.ts';

/**
 * What is known of one OLL case: all but `alg2` is copied from `OLL_CASES`, and `alg2` comes from
 * the list below.
 */
export interface OllRecognitionCase {
  readonly name: string;
  /**
   * The algorithm whose inverse gives the recognizer its signature, so it fits the cube once the
   * `auf` turns that `recognizeOllCase` reports are made.
   */
  readonly alg: string;
  /** Empty where the case has one algorithm only. */
  readonly alg2: string;
  readonly group: string;
}

/** What solves the case as it is registered, and after each turn of U. */
export type PllSolutions = Readonly<Record<'noAuf' | 'U' | 'U2' | "U'", string>>;

/**
 * By case id. An id without an entry gets an empty `alg2`, and an entry whose id `OLL_CASES` lacks
 * is passed over in silence. Rotations and wide turns are allowed, but an algorithm must keep the
 * first two layers, and its inverse must show the case it is filed under; the recognition tests
 * check both.
 */
const secondOllAlgs: Readonly<Record<string, string>> = {
  'OLL 2': "y r U r' U2 R U2' R' U2 r U' r'",
  'OLL 8': "y2 l' U' L U' L' U2 l",
  'OLL 9': "R' U' R y r U' r' U r U r'",
  'OLL 10': "R U R' y R' F R U' R' F' R",
  'OLL 12': "y F R U R' U' F' U F R U R' U' F'",
  'OLL 13': "F U R U' R2' F' R U R U' R'",
  'OLL 18': "r U R' U R U2 r' r' U' R U' R' U2 r",
  'OLL 20': "r U R' U' M2' U R U' R' U' M'",
  'OLL 21': "y R U R' U R U' R' U R U2' R'",
  'OLL 23': "y2 R2' D' R U2 R' D R U2 R",
  'OLL 24': "y R U R D R' U' R D' R2'",
  'OLL 25': "x R' U R D' R' U' R D x'",
  'OLL 26': "y' R' U' R U' R' U2 R",
  'OLL 27': "y' R' U2' R U R' U R",
  'OLL 29': "M U R U R' U' R' F R F' M'",
  'OLL 30': "y' F R' F R2 U' R' U' R U R' F2",
  'OLL 32': "S R U R' U' R' F R f'",
  'OLL 36': "y2 R U R' F' R U R' U' R' F R U' R' F R F'",
  'OLL 39': "F R U R' U' F' R' U' R U' R' U2 R",
  'OLL 42': "y R' F R F' R' F R F' R U R' U' R U R'",
  'OLL 43': "f' L' U' L U f",
  'OLL 44': "y2 F U R U' R' F'",
  'OLL 47': "R' U' R' F R F' R' F R F' U R",
  'OLL 50': "y' R U2 R' U' R U' R' F R U R' U' F'",
  'OLL 51': "y2 F U R U' R' U R U' R' F'",
  'OLL 52': "R U R' U R U' y R U' R' F'",
  'OLL 53': "y r' U2' R U R' U' R U R' U r",
  'OLL 54': "y' r U2 R' U' R U R' U' R U' r'",
};

// biome-ignore format: one case a row
const turnedPllAlgs: Readonly<Record<string, readonly [afterU: string, afterU2: string, afterUPrime: string]>> = {
  Aa: ["R2 B2 U' R2 U B2 U' R2 D B2 D'", "L' U R D B2 D' R2 U2 L U' R", "R2 B2 U' F2 D L2 U2 D B2 D F2 D"],
  Ab: ["R2 D' F2 U R2 U D2 B2 U L2 B2 D'", "L' U R' U2 L2 D F2 D' L' U' R", "R2 U' B2 U B2 R2 U R2 D' R2 D"],
  E: ["R2 U R2 U2 F2 U' F2 D' F2 L2 U2 L2 U' F2 D", "F2 U F2 U2 L2 U' L2 U' F2 L2 U2 L2 U' F2", "R U R D' B' D R' U' D' R' U R B D R'"],
  F: ["F B' R2 B' D F' R2 B U' F2 B L2 F2", "R L' B R2 D2 R2 L B' L U2 R' F L'", "R2 F2 R2 L' U L' B2 R D' L B2 R' L"],
  Ga: ["R2 B2 L2 D L B2 D' R' B2 L U B2 R'", "R L U2 R' L' B2 U F2 U' F2 D R2 D' B2", "F B U2 F' B' U L' U R' U2 L U' R"],
  Gb: ["F2 B' D' B R2 F' U F B2 D F2 L2 B2", "F2 D B2 D L2 B D F' D2 B D' F'", "R2 U' F2 R2 F2 B U' F U2 B' U F' R2"],
  Gc: ["R2 F2 L2 D R2 L U L' B2 R D' R' L2", "F' B' U2 F B R U' L U2 R' U L'", "F2 R' U L' U2 R U' R2 L F2 R2 U' F2"],
  Gd: ["L2 U F2 L2 F2 B' U F' U2 B U' F L2", "R U' L U2 R' U L' F' B' U2 F B", "F U' B U2 F' U B' U R' L' U2 R L"],
  H: ["R2 U D B2 U2 B2 R2 U2 R2 U2 R2 D'", "R L U2 R' L' U2 F' B' U2 F B", "R F2 R2 L2 B2 R' D F2 R2 L2 B2"],
  Ja: ["R' L' U2 L U L' U2 R U' L", "R2 F2 U' F2 D R2 U D2 F2 U F2 D", "F2 L2 U' L2 U L2 D' L2 D F2"],
  Jb: ["F U' R B U B' R2 F R F2", "D B2 U B2 U D2 R2 D B2 U' B2 R2", "R L U2 R' U' R U2 L' U R'"],
  Na: ["F U' F2 R2 D' B L2 B' D R2 F2 U F'", "R U2 D2 F' R' F D2 B' L B' L' B2 U2 R'", "R U' R2 B2 D' L F2 L' D B2 R2 U R'"],
  Nb: ["R U' R2 F2 U' R F2 R' U F2 R2 U R'", "R2 U2 R U2 F2 R2 F2 R' F2 U2 R2 U2 R' F2", "F U' F2 L2 U' F L2 F' U L2 F2 U F'"],
  Ra: ["L U2 R L' U R' F' L U2 L2 U' L F", "F R2 B2 D B' D' B' R2 F' U2 B' U B", "R' F' U F2 U2 F' R B U' F B' U2 F'"],
  Rb: ["R U' F U R2 D2 L B L' D2 R U' F'", "F U F' U2 B' R2 F' D' F' D F2 R2 B", "R U B' D2 F L' F' D2 B2 U' R' U B'"],
  T: ["F2 U' F2 D R2 B2 U B2 D' R2", "D L2 U L2 U D2 R2 F2 U' F2 D R2", "B2 U B2 D' R2 F2 U' F2 D R2"],
  Ua: ["R B L' B L D B D' B R2 U R", "R L U2 R L D' R2 F2 R2 D R2 L2", "R F B U2 B' U B U B' U F' R'"],
  Ub: ["F L U' R U' R' U' R U2 R' L' F'", "R L U2 R L D R2 F2 R2 D' R2 L2", "R2 U2 D R2 D' F2 U' R2 U' R2 U' F2"],
  V: ["F2 U F2 U2 R2 D' L2 D' B2 L2 D2 R2 U' F2", "L U2 L2 B' U' B L2 F U F2 L' F2 U' F'", "R2 U F2 D2 L2 U' L2 D F2 L2 U2 L2 D R2"],
  Y: ["R2 U R2 U R2 U2 B L B' R2 B L' B'", "R2 U R2 F2 U B U' F U2 B' U F U' R2", "F2 U' F2 U' F2 U2 L' B' L F2 L' B L"],
  Z: ["R L' F U2 D2 F' U2 D2 F R' L D2", 'R2 F2 R2 L2 B2 L2 U R2 L2 D R2 L2', "U R L' U2 D2 R L' D R2 L2 U' F2 B2"],
};

/**
 * Keyed by the ids that `recognizeOllCase` returns. Its `skip` is made by the recognizer and not
 * taken from `OLL_CASES`, so handle it before looking here. Only the outer object is frozen; the
 * records in it are read-only by type alone.
 */
export const OLL_RECOGNITION_CASES: Readonly<Record<string, OllRecognitionCase>> = Object.freeze(
  Object.fromEntries(
    OLL_CASES.map(({ id, name, group, solutionAlg }) => [
      id,
      { name, alg: solutionAlg, alg2: secondOllAlgs[id] ?? '', group },
    ]),
  ),
);

/**
 * Solutions, despite the name: invert `noAuf` to set a case up. A key names the turn of U already
 * made after that set-up, while `auf` from `recognizePllCase` counts the turns still to make, so
 * the two run in opposite directions: `auf` 3 goes with `U`, 2 with `U2`, 1 with `U'` and 0 with
 * `noAuf`. Each solution may leave a last turn of U to do.
 */
export const PLL_RECOGNITION_SCRAMBLES: Readonly<Record<string, PllSolutions>> = Object.freeze(
  Object.fromEntries(
    PLL_CASES.map(({ id, solutionAlg }) => {
      // Each id in `PLL_CASES` needs a row in `turnedPllAlgs`. There is no fallback as for the
      // second OLL algorithms: without the row this line throws while the module loads. The order
      // within a row is U, U2, U'.
      const [U, U2, back] = turnedPllAlgs[id]!;
      // The locals `U` and `U2` give their names to the keys; U' can't be a variable name, hence
      // `back`.
      return [id, { noAuf: solutionAlg, U, U2, "U'": back }];
    }),
  ),
);
